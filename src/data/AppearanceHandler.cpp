#include "data/AppearanceHandler.h"

#include "data/DataManager.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Markup.h"
#include "foundation/utils/TableTexts.h"
#include "records/Appearance.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/Talent.h"

namespace {

// The lead-in and the name of a dragon or a talent in its colour; empty without such a row.
template <class Row>
std::string DescribeCompanionNeeded(const char* leadIn, int32_t id, const char* table,
                                    const char* ending) {
  auto& row = Lookup<Row>(id);
  if (!row) return "";
  std::string name = Format(Utils::TextOf(table, id, ending), row->TextColor);
  return Localize(leadIn) + Colored(row->TextColor, name);
}

}  // namespace

AppearanceStatusData AppearanceStatusData::SetData(bool isLocking, int32_t unlockNeeds,
                                                   std::string limit) {
  return {isLocking, unlockNeeds, std::move(limit)};
}

bool AppearanceHandler::CheckIsUnLock(const AppearanceConfig& row) {
  auto& player = DataManager::Instance().ServerData;
  return player && Looks::IsOwned(*player, row);
}

bool AppearanceHandler::CheckIsHasNeedToUnLockOrUpgrade(const AppearanceConfig& row) {
  if (!DataManager::Instance().ServerData) return false;
  bool isOwned = CheckIsUnLock(row);
  if (!isOwned && row.UnlockNeeds != Looks::kItems) return false;
  auto cost = Looks::ParseCost(isOwned ? row.LevelupCost : row.UnlockParameter);
  if (!cost || (cost->Id == Props::Gems && row.Type == Looks::kWeapon)) return false;
  return Player().GetPropsCount(cost->Id) >= cost->Count;
}

bool AppearanceHandler::CallsOnceAWeek(const AppearanceConfig& row) {
  if (!CheckIsHasNeedToUnLockOrUpgrade(row)) return false;
  if (CheckIsUnLock(row)) return true;
  int32_t currency = Looks::ParseCost(row.UnlockParameter)->Id;
  return Props::IsPrecious(currency);
}

AppearanceStatusData AppearanceHandler::HandleAppearanceData(const AppearanceConfig& row) {
  auto status = [&row](bool isMet, std::string limit = "") {
    return AppearanceStatusData::SetData(!isMet, row.UnlockNeeds, std::move(limit));
  };
  auto& player = Player();
  int32_t needed = Looks::NeededNumber(row);
  switch (row.UnlockNeeds) {
    case Looks::kNothing: return status(true);
    case Looks::kItems: {
      auto cost = Looks::ParseCost(row.UnlockParameter);
      if (!cost) return AppearanceStatusData::SetData(false, 0, "");
      return status(player.GetPropsCount(cost->Id) >= cost->Count);
    }
    case Looks::kLevel:
      return status(player.GameData->Level >= needed,
                    Localize("Appearance/needs_level") + row.UnlockParameter);
    case Looks::kDragon:
      return status(player.DragonData &&
                        FirstWith(&DragonDetail::ConfigId, needed, player.DragonData->Dragons),
                    DescribeCompanionNeeded<DragonGenieConfig>(
                        "Appearance/needs_dragon", needed, "DragonGenie", "_dragon_genie_name"));
    case Looks::kTalent:
      return status(player.Talent && player.Talent->AllTalents.contains(needed),
                    DescribeCompanionNeeded<TalentConfig>("Appearance/needs_talent", needed,
                                                          "TalentConfig", "_talent_name"));
    case Looks::kOtherLook: {
      auto& other = Lookup<AppearanceConfig>(needed);
      if (!other) return status(false);
      return status(CheckIsUnLock(*other), Localize("Appearance/needs_look") + GetName(*other));
    }
    default: return status(false);
  }
}

std::string AppearanceHandler::GetName(const AppearanceConfig& row) {
  return TranslateCell(TextAt(row.Name, 1));
}
