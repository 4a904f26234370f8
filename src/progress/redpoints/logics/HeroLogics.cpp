#include "progress/redpoints/logics/HeroLogics.h"

#include <algorithm>

#include "data/TalentData.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Props.h"
#include "net/commands/Profile.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/GiftedTalents.h"

namespace {

constexpr int32_t kLookForItems = 2, kLookWithAnother = 6;  // ways to unlock a look
constexpr int32_t kWeaponLook = 6, kAnyLookGroup = -1;
constexpr double kLooksPollSeconds = 2;

constexpr struct LookPage {
  RedPointConst point;
  int32_t type, group;
} kLookPages[] = {
    {RedPointConst::RoleInfo_Talent_APPEARANCE_SKIN_ACTIVITY, 1, 2},
    {RedPointConst::RoleInfo_Talent_APPEARANCE_SKIN_WEAPON, kWeaponLook, 1},
    {RedPointConst::RoleInfo_Talent_APPEARANCE_AVATAR_AVATAR, 2, kAnyLookGroup},
    {RedPointConst::RoleInfo_Talent_APPEARANCE_AVATAR_FRAME, 3, kAnyLookGroup},
    {RedPointConst::RoleInfo_Talent_APPEARANCE_TITLE_ACTIVITY, 5, 1},
    {RedPointConst::RoleInfo_Talent_APPEARANCE_TITLE_SPECIAL, 5, 2},
    {RedPointConst::RoleInfo_Talent_APPEARANCE_TITLE_MEDAL, 5, 3},
};

}  // namespace

bool AppearanceHandler::CheckIsUnLock(const AppearanceConfig& row) {
  auto& player = DataManager::Instance().ServerData;
  if (!player) return false;
  int32_t other = 0;
  return player->AppearanceUnlockDict.contains(row.Id) ||
         (row.UnlockNeeds == kLookWithAnother && Utf8::ParseNumber(row.UnlockParameter, other) &&
          player->AppearanceUnlockDict.contains(other));
}

bool AppearanceHandler::CheckIsHasNeedToUnLockOrUpgrade(const AppearanceConfig& row) {
  if (!DataManager::Instance().ServerData) return false;
  bool isOwned = CheckIsUnLock(row);
  if (!isOwned && row.UnlockNeeds != kLookForItems) return false;
  std::string_view cost = isOwned ? row.LevelupCost : row.UnlockParameter;
  size_t comma = cost.find(',');
  int32_t item = 0;
  int64_t count = 0;
  if (comma == cost.npos || !Utf8::ParseNumber(cost.substr(0, comma), item) ||
      !Utf8::ParseNumber(cost.substr(comma + 1), count))
    return false;
  if (item == Props::Gems && row.Type == kWeaponLook) return false;
  return Player().GetPropsCount(item) >= count;
}

void AppearanceLogic::DoUpdate() {
  if (Time::Game() - startTime < kLooksPollSeconds) return;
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
  isInit = false;
}

void AppearanceLogic::Ask() {
  Commands::GetAppearanceData(ForThisPlayer<List<Ptr<AppearanceUnlockData>>>([this](auto& looks) {
    if (looks.IsNone()) return;
    auto& owned = Player().AppearanceUnlockDict = kEmpty;
    for (auto& look : looks) owned[look->Id] = look;
    isInit = true;
    Count();
  }));
}

void AppearanceLogic::Count() {
  SetRedPointNum(RedPointConst::RoleInfo_Talent_APPEARANCE_SKIN_REALM, 0);
  auto& rows = ConfigManager::Instance().GetList<AppearanceConfig>();
  for (auto& page : kLookPages) {
    auto canPay = [&page](auto& row) {
      return row->Type == page.type &&
             (page.group == kAnyLookGroup || row->AppearanceType == page.group) &&
             AppearanceHandler::CheckIsHasNeedToUnLockOrUpgrade(*row);
    };
    SetRedPointNum(page.point, std::ranges::any_of(rows, canPay));
  }
}

bool RoleTalentLogic::GetIsShowRedpoint() {
  if (!DataManager::Instance().ServerData) return false;
  int64_t pages = Player().GetPropsCount(Props::TalentPage);
  return std::ranges::any_of(ConfigManager::Instance().GetList<GiftedConfig>(), [=](auto& row) {
    return pages >= row->UpgradeCost && GetGiftedTalents().IsAtFrontier(*row);
  });
}

void RoleTalentLogic::Init() {
  constexpr int32_t kGiftedTalents = 10039;
  SetRedPointNum(RedPointConst::RoleInfo_Talent_Upgrade,
                 IsUnlock(kGiftedTalents) && GetIsShowRedpoint());
}

void RoleTalentLogic::InitEvents() {
  AddPropsEvent(Props::TalentPage, Recount());
  AddGlobalEvent(GameEventDef::EVENT_ROLE_TALENT_RESET, Recount());
  for (auto& row : ConfigManager::Instance().GetList<GiftedConfig>())
    AddGlobalEvent(EventOf(GameEventDef::EVENT_ROLE_TALENT_UPGRADE, row->Id), Recount());
}
