#include "field/hud/HudPopups.h"

#include <algorithm>
#include <utility>

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Acting.h"
#include "engine/base/Calendar.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "features/events/CheckInDots.h"
#include "features/events/SevenDaysCheckinUIView.h"
#include "features/kingdom/hub/IntroPopups.h"
#include "features/packs/BuisinessLimitPack2UIView.h"
#include "features/packs/BusinessFirstRechargeUIView.h"
#include "features/packs/BusinessPageViewUIView.h"
#include "features/packs/PackContents.h"
#include "field/battlefield/BuildEquipment.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "net/commands/Activities.h"
#include "net/commands/GuildWar.h"
#include "progress/RedPointConst.h"
#include "progress/guide/GuideManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "records/Shop.h"
#include "records/guild/GuildWarEvent.h"
#include "records/guild/GuildWarMap.h"
#include "ui/LostCommands.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/common/RewardUIView.h"

COMPONENT_SOURCE(Hud::HudPopups)

using namespace GameEventDef;

namespace Hud {
namespace {

constexpr int32_t kFirstPackLevel = 4;

}  // namespace

void HudPopups::OnStart() {
  AddGlobalEvent(EVENT_BUILD_EQUIPMENT_DROP,
                 [this](int32_t itemId, int64_t count) { receivedDropItem(itemId, count); });
  AddGlobalEvent(EVENT_ASSERT_GET,
                 [this](const List<Ptr<AssertUpdate>>& grants) { assertGet(grants); });
  // The server may push either offer while it carries out what the player has tapped, but he hasn't
  // asked for it.
  AddGlobalEvent(EVENT_GIFTPACKS_CHANGE, [this] {
    Acting byItself{Cause()};
    if (!limitedOffer.Running()) limitedOffer = Start(ShowLimitPack());
  });
  // A purchase in the open window may raise this, too.
  AddGlobalEvent(EVENT_UPGRADE_LIMIT_GIFTPACKS_UPDATE, [this] {
    Acting byItself{Cause()};
    if (!upgradeOffer.Running() && !UIManager::Instance().Has<BuisinessLimitPack2UIContext>())
      upgradeOffer = Start(OfferUpgradePack());
  });
  for (auto deed : {EVENT_EGG_SELL, EVENT_TASK_UPDATE, EVENT_PVP_END_FAILURE})
    AddGlobalEvent(deed, [this] { hasPlayed = true; });
  Start(ShowPopupDialog());
}

Routine HudPopups::ShowPopupDialog() {
  int32_t today = Calendar::Now().Day();
  co_await Seconds(0.5);
  co_await AwaitTurn(this, Turn::News);
  AskForCheckIn(today);
  while (showSignin == CheckIn::Undecided) co_await NextFrame();
  if (showSignin == CheckIn::Due) co_await AwaitTurn(this, Turn::News);
  // The player may have checked in from the list of events meanwhile.
  if (showSignin == CheckIn::Due && Settings().SevenDaySigninDay != Calendar::Now().Day()) {
    DataManager::Instance().Reminded(int32_t(RedPointConst::OpenServer_7DayCheckIn));
    UIManager::Instance().Open<SevenDaysCheckinUIContext>();
    while (UIManager::Instance().Has<SevenDaysCheckinUIContext>()) co_await NextFrame();
    hasPlayed = false;
  }
  co_await AwaitOffer();
  co_await OfferFirstPack(today);
}

Routine HudPopups::AwaitOffer() {
  while (!hasPlayed) co_await NextFrame();
  auto* field = UIManager::Instance().MainUI->Get<BuildEquipment>();
  do {
    co_await AwaitTurn(this, Turn::Offer);
  } while (field->FacesBoss());
}

Routine HudPopups::OfferUpgradePack() {
  co_await AwaitOffer();
  auto isRunning = [](auto& entry) { return entry.second->EndTime > Time::UnixSeconds(); };
  if (std::ranges::any_of(Player().UpgradeLimitGiftPacks, isRunning))
    UIManager::Instance().Open<BuisinessLimitPack2UIContext>();
}

void HudPopups::AskForCheckIn(int32_t today) {
  // While the schedule hasn't come, the server alone knows whether there is a check-in.
  auto& schedule = ActivityManager::Instance();
  bool isOver = !schedule.ActivityList().empty() && !schedule.HasCheckIn();
  if (Settings().SevenDaySigninDay == today || isOver) {
    showSignin = CheckIn::NotDue;
    return;
  }
  auto onStatus = [this](const List<std::string>& status) {
    showSignin = IsCheckInDue(status) ? CheckIn::Due : CheckIn::NotDue;
  };
  auto onError = [this](int32_t, const std::string&) {
    showSignin = CheckIn::NotDue;
    Log::Info("Close the entrance");
  };
  Commands::Get7thStatus(WhileOpen(onStatus), WhileOpen(onError));
}

// Once a day. The guild war is introduced when the pack's screen has closed.
Routine HudPopups::OfferFirstPack(int32_t today) {
  if (Settings().FirstPackDay == today || Player().GameData->Level < kFirstPackLevel ||
      Player().FirstPackId <= 0)
    co_return;
  if (ShouldOfferFirstPack()) UIManager::Instance().Open<BusinessFirstRechargeUIContext>();
  SettingDataManager::Change([&](GameSettingData& settings) { settings.FirstPackDay = today; });
  while (UIManager::Instance().Has<BusinessFirstRechargeUIContext>()) co_await NextFrame();
  IntroduceGuildWar();
}

void HudPopups::IntroduceGuildWar() {
  if (Settings().SkipsWarIntroduction) return;
  Commands::DKGetScheduleDetails(
      WhileOpen([this](const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule) {
        if (!schedule || !schedule->RegisterTime || !schedule->DistributeTime) return;
        if (Time::UnixSeconds() >= schedule->RegisterTime->StartTimestamp)
          Start(OpenWarIntroduction(schedule->DistributeTime->EndTimestamp));
      }));
}

Routine HudPopups::OpenWarIntroduction(int64_t end) {
  co_await AwaitTurn(this, Turn::Offer);
  if (Time::UnixSeconds() <= end) UIManager::Instance().Open<DKPopupActivityIntroUIContext>();
}

void HudPopups::receivedDropItem(int32_t itemId, int64_t count) {
  if (!Lookup<PropsConfig>(itemId)) return;
  LostCommands::NoteShown(itemId, count);
  drops[itemId] += count;
  if (!dropNotice.Running()) dropNotice = Start(ShowDrops());
}

// The automatic mode finds something every minute, and the player is busy elsewhere. All of it is
// shown at once when the mode has ended.
Routine HudPopups::ShowDrops() {
  co_await Seconds(1);
  auto* field = node->Get<BuildEquipment>();
  do {
    co_await Until([field] { return !field->isAutoOpen(); });
    co_await AwaitTurn(this, Turn::Gain);
  } while (field->isAutoOpen());  // a tutorial had only interrupted it
  RewardList rewards;
  for (auto& [itemId, count] : std::exchange(drops, {})) rewards.Add(itemId, count);
  UIManager::Instance().Open<RewardDropUIContext>(
      RewardNotice{.rewards = rewards, .autoClose = true});
}

Routine HudPopups::ShowGrants(RewardList rewards, Cause cause) {
  co_await Seconds(0.1f);
  auto& screens = UIManager::Instance();
  if (GuideManager::IsGuiding()) {
    Ref<UIContext> place = screens.TopScreen();
    co_await GuideManager::UntilIdle();
    // A tutorial that has led elsewhere has made it old news.
    UIContext* top = screens.TopScreen();
    if (top && top != place) co_return;
  }
  Acting acting(cause);
  ShowRewardsBriefly(rewards);
}

void HudPopups::assertGet(const List<Ptr<AssertUpdate>>& grants) {
  RewardList rewards;
  for (auto& grant : grants) {
    if (!grant || !Lookup<PropsConfig>(grant->Id)) continue;
    LostCommands::NoteShown(grant->Id, grant->Count);
    rewards.Add(grant->Id, grant->Count);
  }
  if (!rewards.empty()) Start(ShowGrants(rewards, Acting::Now()));
}

Routine HudPopups::ShowLimitPack() {
  co_await Seconds(1);
  co_await AwaitOffer();
  auto isRunning = [](auto& pack) { return pack->GetNewTime() > 0; };
  if (std::ranges::any_of(Player().GiftPacks, isRunning))
    UIManager::Instance().Open<BusinessPageViewUIContext>();
}

}  // namespace Hud
