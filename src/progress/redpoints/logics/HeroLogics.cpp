/*
 * Keeps the red points for looks, monster cards and talents that the player can pay to unlock or
 * upgrade. Cards and talents are recounted on prop and upgrade events, while looks are polled.
 * That poll first asks for the looks until a filled reply arrives, then counts from local data.
 */
#include "progress/redpoints/logics/HeroLogics.h"

#include <algorithm>

#include "data/AppearanceHandler.h"
#include "data/TalentData.h"
#include "engine/base/Time.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/Profile.h"
#include "records/Appearance.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/GiftedTalents.h"
#include "records/growth/MonsterCards.h"

namespace {

constexpr int32_t kAnyLookGroup = -1;
constexpr double kLooksPollSeconds = 2;

// Ties each dot to the config rows it covers. A group of kAnyLookGroup takes in all rows of the
// type.
constexpr struct LookPage {
  RedPointConst point;
  int32_t type, group;
} kLookPages[] = {
    {RedPointConst::RoleInfo_Talent_APPEARANCE_SKIN_ACTIVITY, Looks::kOutfit, 2},
    {RedPointConst::RoleInfo_Talent_APPEARANCE_SKIN_WEAPON, Looks::kWeapon, 1},
    {RedPointConst::RoleInfo_Talent_APPEARANCE_AVATAR_AVATAR, Looks::kAvatar, kAnyLookGroup},
    {RedPointConst::RoleInfo_Talent_APPEARANCE_AVATAR_FRAME, Looks::kFrame, kAnyLookGroup},
    {RedPointConst::RoleInfo_Talent_APPEARANCE_TITLE_ACTIVITY, Looks::kTitle, 1},
    {RedPointConst::RoleInfo_Talent_APPEARANCE_TITLE_SPECIAL, Looks::kTitle, 2},
    {RedPointConst::RoleInfo_Talent_APPEARANCE_TITLE_MEDAL, Looks::kTitle, 3},
};

}  // namespace

void AppearanceLogic::DoUpdate() {
  if (Time::Game() - startTime < kLooksPollSeconds) return;
  // The time is noted before the player test, so a missing player is also looked for only once per
  // interval.
  startTime = Time::Game();
  auto& player = DataManager::Instance().ServerData;
  if (!player || player->RoleId.empty()) return;
  if (isInit) {
    Count();
  } else {
    Ask();
  }
}

void AppearanceLogic::Reset() {
  RedPointLogicBase::Reset();
  // Sends the poll back to asking, so that counting waits for a new reply.
  isInit = false;
}

void AppearanceLogic::Ask() {
  Commands::GetAppearanceData(ForThisPlayer<List<Ptr<AppearanceUnlockData>>>([this](auto& looks) {
    // An empty reply leaves isInit false, and the next poll asks again.
    if (looks.IsNone()) return;
    isInit = true;
    Count();
  }));
}

void AppearanceLogic::Count() {
  // No page in the table covers this dot, so it is put out here.
  SetRedPointNum(RedPointConst::RoleInfo_Talent_APPEARANCE_SKIN_REALM, 0);
  auto& rows = ConfigManager::Instance().GetList<AppearanceConfig>();
  for (auto& page : kLookPages) {
    auto canPay = [&page](auto& row) {
      // An avatar row passes whatever its AppearanceType, while an outfit row must also have group
      // 2. The costlier check for payment comes last.
      return row->Type == page.type &&
             (page.group == kAnyLookGroup || row->AppearanceType == page.group) &&
             AppearanceHandler::CheckIsHasNeedToUnLockOrUpgrade(*row);
    };
    SetRedPointNum(page.point, std::ranges::any_of(rows, canPay));
  }
}

void MonsterManualLogic::Count() {
  SetRedPointNum(RedPointConst::Monster_Collection_Card,
                 MonsterCardsAllData::CanUpgradeAny(Player(), CardType::Monster));
  SetRedPointNum(RedPointConst::Monster_Collection_Theme,
                 MonsterCardsAllData::CanUpgradeAny(Player(), CardType::Collection));
}

void MonsterManualLogic::InitEvents() {
  // Each card has its own fragment, and a change in any of them can make an upgrade possible.
  for (auto& row : ConfigManager::Instance().GetList<CardConfig>())
    AddPropsEvent(row->FragmentId, Recount());
}

bool RoleTalentLogic::GetIsShowRedpoint() {
  // Player data may not have arrived yet, and this test comes before the first use of Player().
  if (!DataManager::Instance().ServerData) return false;
  int64_t pages = Player().GetPropsCount(Props::TalentPage);
  return std::ranges::any_of(ConfigManager::Instance().GetList<GiftedConfig>(), [=](auto& row) {
    // Both conditions must hold for the same row: 5 pages pay for a cost of 5, but only where the
    // talent is at the frontier.
    return pages >= row->UpgradeCost && GetGiftedTalents().IsAtFrontier(*row);
  });
}

void RoleTalentLogic::Init() {
  SetRedPointNum(RedPointConst::RoleInfo_Talent_Upgrade,
                 IsUnlock(Feature::GiftedTalents) && GetIsShowRedpoint());
}

void RoleTalentLogic::InitEvents() {
  AddPropsEvent(Props::TalentPage, Recount());
  AddGlobalEvent(GameEventDef::EVENT_ROLE_TALENT_RESET, Recount());
  // The upgrade event is separate for each talent id, so each row needs its own subscription.
  for (auto& row : ConfigManager::Instance().GetList<GiftedConfig>())
    AddGlobalEvent(EventOf(GameEventDef::EVENT_ROLE_TALENT_UPGRADE, row->Id), Recount());
}
