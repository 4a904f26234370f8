#include "field/hud/MainFrame.h"

#include <fmt/format.h>

#include "data/DataManager.h"
#include "engine/base/Texts.h"
#include "field/battlefield/BuildEquipment.h"
#include "field/bosses/CallDevilsUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Numbers.h"
#include "progress/UnlockManager.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"

using namespace GameEventDef;

namespace {

constexpr int32_t kDevil = 10033;  // the feature
constexpr float kCountSeconds = 0.6f;

}  // namespace

void MainFrame::OnStart() {
  field = node->GetInParents<BuildEquipment>();
  UIManager::Instance().MainUI = node->GetInParents<Canvas>()->node;
  playerName->SetText(Texts::Literal(Player().Name));
  callDevil->OnClick([] { UIManager::Instance().Open<CallDevilsUIContext>(); });

  for (int32_t prop : {Props::Gold, Props::Gems, Props::Stamina})
    AddGlobalEvent(EventOf(EVNET_UPDATE_PROPS, prop), [this] { ShowProps(); });
  for (auto event : {EVENT_GAME_LEVEL, EVENT_CHEST_LEVEL_UP})
    AddGlobalEvent(event, [this] { ShowLevel(); });
  AddGlobalEvent(EVENT_ATTRIBUTE_INFO_UPDATE, [this] { ShowStrength(); });
  AddGlobalEvent(EVENT_BOSS_UPDATE, [this] { ShowBosses(); });
  AddGlobalEvent(EventOf(EVENT_SYSTEM_UNLOCK, kDevil), [this] { StartPursuit(); });
  AddGlobalEvent(EVENT_TEMP_EQUIPMENT_REMOVAL,
                 [this](const List<Ptr<SellEquipmentData>>& sold) { ShowGain(sold); });

  ShowProps();
  ShowLevel();
  ShowStrength();
  StartPursuit();
  Utils::RepeatInvoke(
      this, [this] { UpdateForgeRedPoint(); }, 1);
}

void MainFrame::OnFrame() {
  autoBadge->SetSprite(field->isAutoOpen() ? "toggle_on" : "toggle_off");
}

void MainFrame::CountUpTo(Counter& counter, Text* text, int64_t value) {
  auto show = [&counter, text](double now) {
    counter.shown = int64_t(now);
    text->SetText(Utils::NumberToString(counter.shown));
  };
  counter.running.Stop();
  if (counter.shown < 0) return show(double(value));
  int64_t from = counter.shown;
  counter.running =
      Tween::To(
          text, [] { return 0.f; },
          [=](float part) { show(double(from) + double(value - from) * part); }, 1, kCountSeconds)
          .OnComplete([=] { show(double(value)); });
}

void MainFrame::ShowProps() {
  CountUpTo(gold, goldText, Player().GetPropsCount(Props::Gold));
  CountUpTo(gems, gemText, Player().GetPropsCount(Props::Gems));
  staminaText->SetText(Player().GetPropsCount(Props::Stamina));
}

void MainFrame::ShowLevel() {
  auto& game = *Player().GameData;
  levelText->SetText(fmt::format("Lv.{}", game.Level));
  chestLevelText->SetText(fmt::format("Lv{}", game.BuildingDeviceLevel));
}

void MainFrame::UpdateForgeRedPoint() {
  auto& cost = Lookup<DragonChestLevelConfig>(10000 + Player().GameData->BuildingDeviceLevel);
  forgeNews->SetActive(cost && Player().GetBuildingDeviceUpgradeEnd() == 0 &&
                       Player().GetPropsCount(Props::Gold) >= cost->CostGoldCount);
}

void MainFrame::ShowStrength() { CountUpTo(power, powerText, Player().AttributeInfo->BattleValue); }

void MainFrame::StartPursuit() {
  bool unlocked = UnlockManager::Instance().IsUnlock(kDevil);
  bossCard->SetActive(unlocked);
  if (unlocked) Player().StoreBossProgress();
  ShowBosses();
}

void MainFrame::ShowBosses() {
  auto& player = Player();
  bossProgress->SetValueSilently(float(player.BossCurProgress) /
                                 float(std::max(1, player.BossMaxProgress)));
  bossText->SetText(fmt::format("{} / {}", player.BossCurProgress, player.BossMaxProgress));
  bossCount->SetText(player.BossStorageCurCount);
  bossBadge->SetActive(player.BossStorageCurCount > 0);
}

void MainFrame::ShowGain(const List<Ptr<SellEquipmentData>>& sold) {
  int32_t gold = 0, exp = 0;
  for (auto& each : sold) {
    gold += each->Gold;
    exp += each->Exp;
  }
  Utils::DelayInvoke(this, 1, [=, this] {
    goldCount->Play(gold);
    expCount->Play(exp);
  });
}
