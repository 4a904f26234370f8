#include "field/battlefield/BuildEquipment.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/SettingDataManager.h"
#include "engine/anim/Particles.h"
#include "engine/base/EventBus.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/base/Texts.h"
#include "engine/platform/Platform.h"
#include "field/forge/DragonEggUpgradeUIView.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Delays.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

using namespace GameEventDef;

namespace {

constexpr int32_t kBossSound = 10022;
constexpr float kBuffSpeed = 0.8f, kBossBarHeight = 330;

}  // namespace

void BuildEquipment::OnStart() {
  StartDay();
  trail.Load();
  Subscribe();
  hero->onHit.Add([this] { OnHit(); });
  hero->SetSpeed(speed);
  drops->onTap = [this](const std::string& id) {
    for (auto& piece : Pending())
      if (piece->Id == id) return OpenQuestion(piece);
  };
  UIManager::Instance().DragonGridGroup = drops->node->Get<CanvasGroup>();
  Platform::KeepAwake(true);
  UpdateSpeedBuff();
  Start(Fight());
  Start(Receive(Player().GameData->TempEquipments.Copy(), nullptr));
}

// What is offered once a day is offered again.
void BuildEquipment::StartDay() {
  int32_t today = Player().ServerOpenDay;
  if (Preferences::GetInt("NewSernerOpenDay") < today) {
    Preferences::SetInt("IsClaimShareReward", 0);
    Preferences::SetInt("IsNewSernerOpenDay", 1);
  }
  Preferences::SetInt("NewSernerOpenDay", today);
}

void BuildEquipment::Subscribe() {
  using Sold = Ptr<SellEquipmentData>;
  AddGlobalEvent(EVENT_TEMP_EQUIPMENT_REMOVAL, [this](const List<Sold>& sold) {
    for (auto& each : sold) drops->Sell(each->Id);
    drops->Sweep();
  });
  AddGlobalEvent(EVENT_TEMP_EQUIPMENT_CHANGE_REMOVAL,
                 [this](const Sold& worn) { drops->Remove(worn->Id); });
  AddGlobalEvent(EVENT_SETUP_EQUIPMENT, [this](const Ptr<EquipmentData>& piece) {
    drops->Sweep();
    if (size_t(piece->Index) < slots.size()) drops->Wear(piece, slots[piece->Index].Get());
  });
  AddGlobalEvent(EVENT_PURCHASE_EQUIPMENT_CHECK, [this](const Ptr<EquipmentData>& piece) {
    StopAuto();
    if (!piece || Player().GameData->RewardEquipments.empty()) return;
    if (question) UIManager::Instance().Close(question.Get());
    AskAboutPending();
  });
  AddGlobalEvent(EVNET_USE_STRIKE_FLY, [this] {
    Command(0, Challenge::None, 1, [this](const List<Ptr<EquipmentData>>& drawn) {
      Start(Receive(drawn, "FlyBattleRewardUIContext"));
    });
  });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_ON_ENTER, [this](bool on) { isDezariDozeror = on; });
  AddGlobalEvent(EVENT_CHEST_AUTO_OPEN_START, [this] { StartAuto(); });
  AddGlobalEvent(EVENT_NET_RECONNECT, [this] {
    if (!IsAutoOpen()) Strike();
  });
  AddGlobalEvent(EVENT_BOSS_CHALLENGE, [this] { Summon(Challenge::Devil); });
  AddGlobalEvent(EVENT_SPECIAL_BOSS_CHALLENGE, [this] { Summon(Challenge::SpecialBoss); });
}

bool BuildEquipment::Invoke(std::string_view operation, std::string_view argument) {
  if (operation == "boxClick") {
    Tap();
  } else if (operation == "ChestAutoOpenBtnClick") {
    PressAutoButton();
  } else if (operation == "EggLevelUpgradeBtnClick") {
    UIManager::Instance().Open<DragonEggUpgradeUIContext>();
    EventManager::PushEvent("click_lucky_ring",
                            {{"level_ring", Player().GameData->BuildingDeviceLevel}});
  } else {
    return UIView::Invoke(operation, argument);
  }
  return true;
}

// The fight

Routine BuildEquipment::Fight() {
  while (true) {
    fought = summoned.empty() ? Challenge::None : summoned.front();
    if (!summoned.empty()) summoned.erase(summoned.begin());
    co_await landscapes->Travel(trail.Kind()->ChapterNumber);
    if (fought != Challenge::None) AudioManager::Instance().PlaySound(kBossSound, true);
    warning->SetActive(fought != Challenge::None);
    int64_t kills = Player().MonsterIndex;
    int64_t health = fought == Challenge::None ? MonsterStrength::Health(kills)
                                               : MonsterStrength::BossHealth(kills);
    co_await monster->Enter(Newcomer(), health);
    co_await Until([this] { return !monster->Stands() || IsBossDue(); });
    if (monster->Stands()) continue;
    co_await Draw();
    trail.Advance();
    warning->SetActive(false);
    co_await monster->Fall();
  }
}

FieldMonster::Look BuildEquipment::Newcomer() const {
  if (fought == Challenge::None)
    return {.name = trail.Name(),
            .figure = trail.Kind()->MonsterSkeleton,
            .tint = trail.Tint(),
            .scale = trail.Scale(),
            .barHeight = trail.BarHeight()};
  bool isDevil = fought == Challenge::Devil;
  return {.name = Texts::Get("Field", isDevil ? "demon_king" : "dragon_king"),
          .figure = isDevil ? "demonking" : "dragonking",
          .idle = "idle2",
          .barHeight = kBossBarHeight,
          .isBoss = true};
}

void BuildEquipment::OnHit() {
  if (!monster->Stands()) return;
  monster->Hit(Damage());
  drops->ThrowCoin();
  if (!monster->Stands()) hero->Finish();
}

int64_t BuildEquipment::Damage() {
  auto& player = Player();
  if (fought == Challenge::None && player.UseSpecialBuff()) return monster->MaxHealth();
  return int64_t(float(player.AttributeInfo->Attack) * Random::Range(0.99f, 1.01f));
}

void BuildEquipment::Summon(Challenge boss) {
  if (boss == Challenge::Devil && fought == boss)
    return Toast::ShowToast(Texts::Get("Field", "demon_king_first"));
  if (std::ranges::find(summoned, boss) == summoned.end()) summoned.push_back(boss);
}

// The automatic mode first finishes what it has begun.
bool BuildEquipment::IsBossDue() const {
  return !summoned.empty() && fought == Challenge::None && !IsAutoOpen();
}

// The hero's side

void BuildEquipment::Tap() {
  if (DataManager::Instance().IsFlyIntoSpace) return Log::Warning("IsFlyIntoSpace");
  Events.Raise(EVENT_EGG_BOX_CLICK);
  EventManager::PushEventClickDrumpStick();
  if (!IsAutoOpen()) return Strike();
  if (monster->Stands() && !hero->Resting()) return hero->Strike(Pace());
  // The automatic mode waits for pieces that were put off.
  if (receiving == 0 && drops->Landed() && !question) AskAboutPending();
}

void BuildEquipment::Strike() {
  if (!Pending().empty()) return AskAboutPending();
  if (HasStrength()) hero->Strike(Pace());
}

bool BuildEquipment::HasStrength() const {
  return fought != Challenge::None || GetPropsCountIsMeet(Props::Stamina, 1, true);
}

float BuildEquipment::Pace() const {
  auto& settings = SettingDataManager::Instance().SettingData;
  return settings->ChestAutoSetting->isAccerlationChecked ? 2 * speed : speed;
}

void BuildEquipment::UpdateSpeedBuff() {
  int32_t seconds = Player().SpecialBuffAccRemainTime;
  if (seconds < 1) return;
  Events.Raise(EVENT_MAINUI_MAN_TEXT_SHOW, Texts::Get("Field", "speed_buff"));
  speedBuff->node->SetActive(true);
  buff.Stop();
  speed = 1 + kBuffSpeed;
  buff = Utils::DelayInvoke(this, float(seconds), [this] {
    speedBuff->node->SetActive(false);
    speed = 1;
    if (IsAutoOpen()) hero->SetSpeed(Pace());
  });
}
