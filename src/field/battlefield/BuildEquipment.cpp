#include "field/battlefield/BuildEquipment.h"

#include <algorithm>
#include <limits>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/FieldState.h"
#include "data/SettingDataManager.h"
#include "engine/anim/Particles.h"
#include "engine/base/EventBus.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/base/Texts.h"
#include "engine/scene/Scene.h"
#include "field/FieldEvents.h"
#include "field/flight/FlyIntoSpaceBattleUIView.h"
#include "field/forge/DragonEggUpgradeUIView.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Delays.h"
#include "progress/guide/GuideManager.h"
#include "progress/quests/TaskManager.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/common/Rating.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(BuildEquipment)

using namespace GameEventDef;

namespace {

constexpr float kBuffSpeed = 0.8f, kBossDelay = 0.5f;

BuildEquipment* FindBattlefield() {
  Node* field = Scene::Find("MainUI");
  return field ? field->Get<BuildEquipment>() : nullptr;
}

const OnHook isAutoForging(QuestHooks::IsAutoForging, [] {
  BuildEquipment* field = FindBattlefield();
  return field && field->isAutoOpen();
});

const OnHook switchAutoForging(GuideHooks::SwitchAutoForging, [](bool on) {
  BuildEquipment* field = FindBattlefield();
  if (!field) return;
  if (on) {
    field->ChestAutoAutoOpen();
  } else {
    field->eggAutoStop();
  }
});

}  // namespace

void BuildEquipment::OnStart() {
  trail.Load();
  SubscribeToEvents();
  ConnectButtons();
  hero->onHit.Add([this] { OnHit(); });
  hero->SetSpeed(defaultFightSpeed);
  drops->onTap = [this](const std::string& id) { OpenCompareDialog(id); };
  wakeLock.emplace();
  StartSpeedBuff();
  if (Player().MonsterIndex < Settings().SpecialBossStaysUntilKill)
    SummonBoss(Challenge::SpecialBoss);
  Start(FightMonsters());
  lastSale = Start(SortLastPieces());
  if (Settings().AwaitsFlightSpoils) Start(DrawForFlight());
}

// The ground shows the pending pieces, whatever has changed them: a draw, a push, a refused request
// or a new login.
void BuildEquipment::OnLateFrame() {
  auto& player = DataManager::Instance().ServerData;
  if (!player) return;
  drops->ShowPieces(PendingPieces());
  ShowPiecesToWearToo();
  bool isElsewhere = !compareDialog && UIManager::Instance().TopScreen();
  if (isElsewhere || !isAutoOpen()) isPlayerBusy = false;
  if (!question.Running() && FindPieceToAskAbout()) question = Start(AskEquipOrSell());
  if (std::exchange(openDay, player->ServerOpenDay) != player->ServerOpenDay) ResetDailyOffers();
}

// On a new server day the reward for sharing and the request for a rating are offered again.
void BuildEquipment::ResetDailyOffers() {
  int32_t today = Player().ServerOpenDay;
  if (Preferences::GetInt("NewSernerOpenDay") < today) {
    Preferences::SetInt("IsClaimShareReward", 0);
    Preferences::SetInt(IsNewServerOpenDay, 1);
  }
  Preferences::SetInt("NewSernerOpenDay", today);
}

void BuildEquipment::SubscribeToEvents() {
  using Sold = Ptr<SellEquipmentData>;
  AddGlobalEvent(EVENT_TEMP_EQUIPMENT_REMOVAL, [this](const List<Sold>& sold) {
    for (auto& each : sold) drops->BurstPiece(each->Id);
    drops->SweepCoins();
  });
  AddGlobalEvent(EVENT_TEMP_EQUIPMENT_CHANGE_REMOVAL,
                 [this](const Sold& worn) { drops->RemovePiece(worn->Id); });
  AddGlobalEvent(EVENT_SETUP_EQUIPMENT, [this](const Ptr<EquipmentData>& piece) {
    drops->SweepCoins();
    if (size_t(piece->Index) < slots.size()) drops->FlyToSlot(*piece, slots[piece->Index].Get());
  });
  AddGlobalEvent(EVNET_USE_STRIKE_FLY, [this] { Start(DrawForFlight()); });

  AddGlobalEvent(EVENT_CHEST_AUTO_OPEN_START, [this] {
    putOff.clear();  // the player has time for his finds again
    ChestAutoAutoOpen();
  });
  AddGlobalEvent(EVENT_NET_RECONNECT, [this] {
    if (!isAutoOpen() && !UIManager::Instance().hasUIOpen()) StrikeOnce();
  });
  AddGlobalEvent(EVENT_PLAYERDATA_INIT, [this] { StartSpeedBuff(); });
  AddGlobalEvent(EVENT_EGG_FINISH, [this] { PutOffPendingPieces(); });

  AddGlobalEvent(EVENT_BOSS_CHALLENGE, [this] { SummonBoss(Challenge::Devil); });
  AddGlobalEvent(EVENT_SPECIAL_BOSS_CHALLENGE, [this] { SummonBoss(Challenge::SpecialBoss); });
}

void BuildEquipment::ConnectButtons() {
  for (Button* each : {strikeBtn.Get(), fieldArea.Get()}) each->OnClick([this] { OnTap(); });
  autoBtn->OnClick([this] { OnAutoButton(); });
  forgeBtn->OnClick([] {
    UIManager::Instance().Open<DragonEggUpgradeUIContext>();
    EventManager::PushEvent("click_lucky_ring",
                            {{"level_ring", Player().GameData->BuildingDeviceLevel}});
  });
}

// The fight

Routine BuildEquipment::FightMonsters() {
  while (true) {
    if (!summoned.empty()) {
      challenge = summoned.front();
      summoned.erase(summoned.begin());
    }
    co_await landscapes->Follow();
    bool isBoss = challenge != Challenge::None;
    if (isBoss) co_await AnnounceBoss();
    int64_t kills = Player().MonsterIndex;
    int64_t health = isBoss ? MonsterStrength::BossHealth(kills) : MonsterStrength::Health(kills);
    co_await monster->Enter(NextMonsterLook(), health);
    co_await Until([this] { return !monster->Stands() || IsBossDue(); });
    if (monster->Stands()) continue;

    auto isPaid = [this] { return !draw.Running(); };
    co_await Until(isPaid);
    draw = Start(challenge == Challenge::SpecialBoss ? DrawForSpecialBoss() : DrawForKill());
    if (!FightsBeforePieces()) co_await Until(isPaid);
    trail.Advance();
    challenge = Challenge::None;
    warning->SetActive(false);
    bossComing->node->SetActive(false);
    co_await monster->Fall();
  }
}

// In the automatic mode nobody waits for the pieces, and on a slow line the next fight begins
// before they come. What a draw has cost is known only then, so the last stamina goes one draw at a
// time.
bool BuildEquipment::FightsBeforePieces() const {
  constexpr int64_t kMoreThanADrawCosts = 100;
  return isAutoOpen() && challenge == Challenge::None &&
         Player().GetPropsCount(Props::Stamina) > kMoreThanADrawCosts;
}

Routine BuildEquipment::AnnounceBoss() {
  monster->Hide();
  AudioManager::Instance().PlaySound(Sound::Boss, true);
  bossComing->node->SetActive(true);
  bossComing->State().Play(0, "animation", false);
  co_await Seconds(kBossDelay);
  warning->SetActive(true);
}

FieldMonster::Look BuildEquipment::NextMonsterLook() const {
  if (challenge == Challenge::None)
    return {.name = trail.Name(),
            .figure = trail.Kind()->MonsterSkeleton,
            .tint = trail.Tint(),
            .scale = trail.Scale(),
            .barHeight = trail.BarHeight()};
  bool isDevil = challenge == Challenge::Devil;
  return {.name = Texts::Get("Field", isDevil ? "demon_king" : "dragon_king"),
          .figure = isDevil ? "demonking" : "dragonking",
          .idle = "idle2",
          .isBoss = true};
}

void BuildEquipment::OnHit() {
  if (!monster->Stands()) return;
  monster->TakeHit(RollDamage());
  drops->ThrowCoin();
  if (monster->Stands()) return;
  hero->DropQueuedSwings();
}

int64_t BuildEquipment::RollDamage() {
  int32_t buff = Player().SpecialBuffType;
  if (challenge == Challenge::None && UseSpecialBuff()) {
    buffOfKill = buff;
    return monster->MaxHealth();
  }
  return int64_t(float(Player().AttributeInfo->Attack) * Random::Range(0.99f, 1.01f));
}

// A boss that is being fought, or is waiting already, isn't summoned a second time. The special
// boss comes back at the next start if the game ends before he falls, because his visit may be over
// then.
void BuildEquipment::SummonBoss(Challenge boss) {
  if (boss == challenge) {
    if (boss == Challenge::Devil) Toast::Show("Field/demon_king_first");
  } else if (std::ranges::find(summoned, boss) == summoned.end()) {
    summoned.push_back(boss);
    if (boss == Challenge::SpecialBoss) KeepSpecialBossUntil(std::numeric_limits<int64_t>::max());
  }
}

// A summoned boss replaces an ordinary monster at once, but the automatic mode first kills it.
bool BuildEquipment::IsBossDue() const {
  bool killsFirst = isAutoOpen() && !IsAutoModeResting();
  return !summoned.empty() && challenge == Challenge::None && !killsFirst;
}

// The hero

void BuildEquipment::OnTap() {
  if (UIManager::Instance().Has<FlyIntoSpaceBattleUIContext>())
    return Log::Warning("IsFlyIntoSpace");
  Events.Raise(EVENT_EGG_BOX_CLICK);
  EventManager::PushEventClickDrumpStick();
  if (isAutoOpen() && !IsAutoModeResting()) {
    if (monster->Stands() && !hero->Resting()) hero->Strike(AutoSpeed());
    return;
  }
  UIManager::Instance().LeaveMainSceneRequests();
  SellUnwantedPieces();
  lastSale.Stop();  // what the hero strikes now is asked about
  // Without stamina the player is shown where to get more.
  if (MustDecideFirst() || HasStamina() || GetPropsCountIsMeet(Props::Stamina, 1, true)) Strike();
}

// Where the next kill could cost the player his finds, he is asked about them instead.
void BuildEquipment::Strike() {
  if (MustDecideFirst()) {
    AskAboutAllPieces();
  } else if (!landscapes->IsHeroWalking()) {
    hero->Strike(AutoSpeed());
  }
}

// A boss is fought without stamina.
bool BuildEquipment::HasStamina() const {
  return challenge != Challenge::None || Player().GetPropsCount(Props::Stamina) > 0;
}

float BuildEquipment::AutoSpeed() const {
  // The setting outlasts the monthly card that allows it.
  bool isFast =
      Settings().ChestAutoSetting->isAccerlationChecked && Player().MonthlyCardEndTime > 0;
  return (isFast ? 2.f : 1.f) * defaultFightSpeed;
}

// The buff comes with the player's state, at the login and after a lost connection.
void BuildEquipment::StartSpeedBuff() {
  int32_t seconds = Player().SpecialBuffAccRemainTime;
  if (seconds < 1) return;
  Events.Raise(EVENT_MAINUI_MAN_TEXT_SHOW, Texts::Get("Field", "speed_buff"));
  speedBuff->node->SetActive(true);
  defaultFightSpeed = 1 + kBuffSpeed;
  if (isAutoOpen()) hero->SetSpeed(AutoSpeed());
  speedBuffEnd.Stop();
  speedBuffEnd = Utils::DelayInvoke(this, float(seconds), [this] {
    speedBuff->node->SetActive(false);
    defaultFightSpeed = 1;
    if (isAutoOpen()) hero->SetSpeed(AutoSpeed());
  });
}
