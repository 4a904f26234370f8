#include <algorithm>

#include "data/DataManager.h"
#include "data/FieldState.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Text.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "ui/UIContext.h"
#include "ui/common/CurrencyCollect.h"
#include "ui/common/PowerToast.h"
#include "ui/widgets/Countdown.h"

using namespace GameEventDef;

namespace {

constexpr float kCountSeconds = Toast::kPowerCountSeconds;

// A number that runs to its new value. Its text swells for a moment when it grows.
class RunningNumber {
 public:
  void RunTo(Text* text, int64_t value) {
    if (value == target) return;
    auto show = [this, text](int64_t now) {
      shown = now;
      text->SetText(Utils::NumberToString(now));
    };
    running.Stop();
    if (std::exchange(target, value) < 0) return show(value);
    running = Tween::To(text, [this] { return shown; }, show, value, kCountSeconds);
    if (value > shown && !swelling.Running())
      swelling = Tween::Scale(text->node, 1.1f, 0.12f).Loops(2, Loop::Yoyo);
  }

 private:
  int64_t shown = 0, target = -1;
  Tween running, swelling;
};

// The numbers of the main screen: currencies, power, the forge's level and the hunt for the devil.
class HudCounters : public UIView {
  COMPONENT(HudCounters, UIView)
 protected:
  void OnStart() override {
    for (int32_t prop : {Props::Gold, Props::Gems, Props::Stamina})
      AddGlobalEvent(EventOf(EVNET_UPDATE_PROPS, prop), [this] { ShowProps(); });
    AddGlobalEvent(EVENT_CHEST_LEVEL_UP, [this] { ShowForgeLevel(); });
    AddGlobalEvent(EVENT_POWER_COUNTS,
                   [this](int64_t, int64_t now) { power.RunTo(powerText, now); });
    AddGlobalEvent(EVENT_BOSS_UPDATE, [this] { ShowPursuit(); });
    AddGlobalEvent(EventOf(EVENT_SYSTEM_UNLOCK, Feature::DevilHunt), [this] { StartPursuit(); });
    AddGlobalEvent(EVENT_TEMP_EQUIPMENT_REMOVAL,
                   [this](const List<Ptr<SellEquipmentData>>& sold) { ShowSale(sold); });
    ShowProps();
    ShowForgeLevel();
    power.RunTo(powerText, Player().AttributeInfo->BattleValue);
    StartPursuit();
  }
  void OnFrame() override {
    if (forgeEnd != Player().GetBuildingDeviceUpgradeEnd()) ShowForgeLevel();
  }

 private:
  void ShowProps() {
    gold.RunTo(goldText, Player().GetPropsCount(Props::Gold));
    gems.RunTo(gemText, Player().GetPropsCount(Props::Gems));
    // With a sign, or it would read as the price of a strike.
    staminaText->SetText(Localize("Common/total_count",
                                  Utils::NumberToString(Player().GetPropsCount(Props::Stamina))));
  }

  void ShowForgeLevel() {
    chestLevelText->SetText(Utils::LevelText(Player().GameData->BuildingDeviceLevel));
    forgeEnd = Player().GetBuildingDeviceUpgradeEnd();
    chestLevelText->node->SetActive(forgeEnd == 0);
    forgeTime->node->SetActive(forgeEnd > 0);
    forgeTime->format = Utils::TimeToString;
    forgeTime->RunUntil(forgeEnd);
  }

  void StartPursuit() {
    if (DataManager::Instance().IsUnlock(Feature::DevilHunt)) StoreBossProgress();
    ShowPursuit();
  }

  void ShowPursuit() {
    auto& player = Player();
    bool isOpen = DataManager::Instance().IsUnlock(Feature::DevilHunt);
    bossProgress->node->Parent()->SetActive(isOpen);
    bossProgress->SetFillAmount(float(player.BossCurProgress) /
                                float(std::max(1, player.BossMaxProgress)));
    bossCount->SetText(player.BossStorageCurCount);
    bossBadge->SetActive(isOpen && player.BossStorageCurCount > 0);
  }

  // The amounts rise while the coins fly to their counters.
  void ShowSale(const List<Ptr<SellEquipmentData>>& sold) {
    int32_t earned = 0, exp = 0;
    for (auto& each : sold) {
      earned += each->Gold;
      exp += each->Exp;
    }
    Utils::DelayInvoke(this, 1, [=, this] {
      goldCount->Play(earned);
      expCount->Play(exp);
    });
  }

  Element<Text> goldText{this, "goldText"}, gemText{this, "gemText"}, powerText{this, "powerText"},
      chestLevelText{this, "chestLevelText"}, staminaText{this, "staminaText"},
      bossCount{this, "bossCount"};
  Element<Countdown> forgeTime{this, "forgeTime"};
  int64_t forgeEnd = 0;  // of the upgrade that is shown, 0 when none runs
  Element<Node> bossBadge{this, "bossBadge"};
  Element<Image> bossProgress{this, "bossProgress"};
  Element<CurrencyFloatCount> goldCount{this, "goldCount"}, expCount{this, "expCount"};
  RunningNumber gold, gems, power;
};
COMPONENT_SOURCE(HudCounters)

}  // namespace
