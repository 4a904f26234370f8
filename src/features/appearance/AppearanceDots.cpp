/*
 * Sets the red dots of the appearance pages. DoUpdate acts at most once every two seconds of game
 * time: it asks for the player's looks until a list with entries has come, and from then on Count
 * goes through the configured looks. A page gets its dot if HasLookDot accepts at least one look
 * of its type and group.
 */
#include "features/appearance/AppearanceDots.h"

#include <algorithm>

#include "data/AppearanceHandler.h"
#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "net/commands/Profile.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "progress/redpoints/SpendingDots.h"
#include "records/Appearance.h"
#include "records/Player.h"

namespace {

constexpr int32_t kAnyLookGroup = -1;
constexpr double kLooksPollSeconds = 2;

// One type can feed several pages: the titles of groups 1, 2 and 3 each have their own dot.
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

// Looks that can be unlocked or upgraded, some of them only once a week. It polls, and asks for the
// player's looks until it has them.
class AppearanceLogic : public RedPointLogicBase {
  void Init() override {}
  void InitEvents() override {}
  void DoUpdate() override;
  void Reset() override;
  void Ask();
  static void Count();

  bool isInit = false;
  double startTime = 0;
};

void AppearanceLogic::DoUpdate() {
  if (Time::Game() - startTime < kLooksPollSeconds) return;
  // Stored before the player is checked, so that a pass without a player also waits out the full
  // two seconds.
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
  // Makes the next pass ask again instead of counting with looks loaded before the reset.
  isInit = false;
}

void AppearanceLogic::Ask() {
  Commands::GetAppearanceData(ForThisPlayer<List<Ptr<AppearanceUnlockData>>>([this](auto& looks) {
    // An empty reply leaves isInit false, so the request is repeated at a later pass.
    if (looks.IsNone()) return;
    isInit = true;
    Count();
  }));
}

void AppearanceLogic::Count() {
  // No row of kLookPages leads to this dot, so it is cleared here.
  SetRedPointNum(RedPointConst::RoleInfo_Talent_APPEARANCE_SKIN_REALM, 0);
  auto& rows = ConfigManager::Instance().GetList<AppearanceConfig>();
  for (auto& page : kLookPages) {
    auto hasDot = [&](auto& row) {
      return row->Type == page.type &&
             (page.group == kAnyLookGroup || row->AppearanceType == page.group) && HasLookDot(*row);
    };
    // The result becomes 1 or 0, and the 0 takes the dot away once nothing on the page is left to
    // unlock or upgrade.
    SetRedPointNum(page.point, std::ranges::any_of(rows, hasDot));
  }
}

RED_POINTS(AppearanceLogic)

}  // namespace

// A look that calls once a week is silent while the appearance dot is resting. For other looks
// only the first test counts.
bool HasLookDot(const AppearanceConfig& row) {
  return AppearanceHandler::CheckIsHasNeedToUnLockOrUpgrade(row) &&
         (!AppearanceHandler::CallsOnceAWeek(row) ||
          !SpendingDots::IsResting(RedPointConst::RoleInfo_Talent_APPEARANCE));
}
