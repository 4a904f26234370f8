#include "field/hud/HudPopups.h"

#include <utility>

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Calendar.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "features/events/CheckInDots.h"
#include "features/events/SevenDaysCheckinUIView.h"
#include "features/kingdom/hub/IntroPopups.h"
#include "features/packs/BuisinessLimitPack2UIView.h"
#include "features/packs/BusinessFirstRechargeUIView.h"
#include "features/packs/BusinessPageViewUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "net/commands/Activities.h"
#include "net/commands/GuildWar.h"
#include "progress/RedPointConst.h"
#include "progress/guide/GuideManager.h"
#include "progress/quests/TaskManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "records/guild/GuildWarEvent.h"
#include "records/guild/GuildWarMap.h"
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
  AddGlobalEvent(EVENT_GIFTPACKS_CHANGE, [this] {
    if (!limitedOffer.Running()) limitedOffer = Start(ShowLimitPack());
  });
  AddGlobalEvent(EVENT_PVP_END_FAILURE, [this] { checkLimitedPack(); });
  // A purchase in the open window may raise this, too.
  AddGlobalEvent(EVENT_UPGRADE_LIMIT_GIFTPACKS_UPDATE, [this] {
    if (!upgradeOffer.Running() && !UIManager::Instance().Has<BuisinessLimitPack2UIContext>())
      upgradeOffer = Start(OfferUpgradePack());
  });
  AddGlobalEvent(EVENT_EGG_SELL, [this] { hasPlayed = true; });
  AddGlobalEvent(EVENT_TASK_UPDATE, [this] { hasPlayed = true; });
  Start(ShowPopupDialog());
}

Routine HudPopups::ShowPopupDialog() {
  int32_t today = Calendar::Now().Day();
  co_await Seconds(0.5);
  co_await GuideManager::UntilIdle();
  AskForCheckIn(today);
  while (showSignin == CheckIn::Undecided) co_await NextFrame();
  if (showSignin == CheckIn::Due) {
    co_await GuideManager::UntilIdle();
    DataManager::Instance().Reminded(int32_t(RedPointConst::OpenServer_7DayCheckIn));
    UIManager::Instance().Open<SevenDaysCheckinUIContext>();
    while (UIManager::Instance().Has<SevenDaysCheckinUIContext>()) co_await NextFrame();
    hasPlayed = false;
  }
  co_await UntilPlayed();
  co_await OfferFirstPack(today);
}

Routine HudPopups::UntilPlayed() {
  auto isFree = [this] {
    return hasPlayed && !UIManager::Instance().hasUIOpen() && !GuideManager::IsGuiding();
  };
  // A quest moves on before the screen opens that shows what the blow or the quest has brought.
  constexpr double kSecondsForRewards = 2;
  do {
    co_await Until(isFree);
    co_await Seconds(kSecondsForRewards);
  } while (!isFree());
}

Routine HudPopups::OfferUpgradePack() {
  co_await UntilPlayed();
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

// Ends when the pack's screen has closed.
Routine HudPopups::OfferFirstPack(int32_t today) {
  if (Settings().FirstPackDay == today || Player().GameData->Level < kFirstPackLevel ||
      Player().FirstPackId <= 0)
    co_return;
  UIManager::Instance().Open<BusinessFirstRechargeUIContext>();
  SettingDataManager::Change([&](GameSettingData& settings) { settings.FirstPackDay = today; });
  while (UIManager::Instance().Has<BusinessFirstRechargeUIContext>()) co_await NextFrame();
  IntroduceGuildWar();
}

void HudPopups::IntroduceGuildWar() {
  if (DKPopupActivityIntroUIView::DontShowActivityIntro) return;
  Commands::DKGetScheduleDetails(
      WhileOpen([this](const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule) {
        if (!schedule || !schedule->RegisterTime || !schedule->DistributeTime) return;
        int64_t now = Time::UnixSeconds();
        if (now >= schedule->RegisterTime->StartTimestamp &&
            now <= schedule->DistributeTime->EndTimestamp)
          Start(OpenWarIntroduction());
      }));
}

// The player may have gone on while the schedule was on its way.
Routine HudPopups::OpenWarIntroduction() {
  co_await UntilPlayed();
  UIManager::Instance().Open<DKPopupActivityIntroUIContext>();
}

void HudPopups::receivedDropItem(int32_t itemId, int64_t count) {
  if (!Lookup<PropsConfig>(itemId)) return;
  drops[itemId] += count;
  if (!dropNotice.Running()) dropNotice = Start(ShowDrops());
}

// The automatic mode goes on behind other screens. What drops meanwhile is shown all at once when
// the player is back.
Routine HudPopups::ShowDrops() {
  co_await Seconds(1);
  auto isFree = [] {
    return !UIManager::Instance().hasUIOpen() && !GuideManager::IsGuiding() &&
           !TaskManager::Instance().IsGuiding();
  };
  co_await Until(isFree);
  RewardList rewards;
  for (auto& [itemId, count] : std::exchange(drops, {})) rewards.Add(itemId, count);
  UIManager::Instance().Open<RewardDropUIContext>(
      RewardNotice{.rewards = rewards, .autoClose = true});
}

Routine HudPopups::ShowGrants(RewardList rewards) {
  co_await Seconds(0.1f);
  co_await GuideManager::UntilIdle();
  ShowRewardsBriefly(rewards);
}

void HudPopups::assertGet(const List<Ptr<AssertUpdate>>& grants) {
  RewardList rewards;
  for (auto& grant : grants)
    if (grant && Lookup<PropsConfig>(grant->Id)) rewards.Add(grant->Id, grant->Count);
  if (!rewards.empty()) Start(ShowGrants(rewards));
}

Routine HudPopups::ShowLimitPack() {
  co_await Seconds(1);
  co_await UntilPlayed();
  auto& battle = UIManager::Instance().BattleContainer;
  if (battle && battle->ChildCount() > 0) {
    Log::Info("A limited pack was offered during a battle");
    ShowBattlePack = true;
  } else {
    UIManager::Instance().Open<BusinessPageViewUIContext>();
  }
}

void HudPopups::checkLimitedPack() {
  if (std::exchange(ShowBattlePack, false)) UIManager::Instance().Open<BusinessPageViewUIContext>();
}

}  // namespace Hud
