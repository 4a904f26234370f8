#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "records/growth/DragonSoul.h"

class Toggle;

// The filter with which an automatic mode decides what is shown to the player, and its controls.
namespace KeepFilter {

// For the parts of the dragon soul and of the mine. `skill` is the wanted one; 0 is any.
template <class Part, class Setting>
bool Passes(const Part& part, const Setting& filter, int32_t skill) {
  if (part.Quality <= filter.quality) return false;
  if (filter.isEnableCombination && (skill == 0 || (part.SkillId > 0 && part.SkillId == skill)))
    return true;

  // `choice` is a place in a dropdown, where 0 is any attribute and 1 the type `firstType`.
  auto ContainAttribute = [&](int32_t choice, int32_t firstType) {
    return choice == 0 || std::ranges::any_of(part.Attribute, [&](auto& each) {
             return each->AType == firstType + choice - 1;
           });
  };
  using Attribute = DragonSoulAttributeData;
  bool matches = !filter.isEnable1 ||
                 (ContainAttribute(filter.secondaryAttribute1, Attribute::kFirstRate) &&
                  ContainAttribute(filter.tertiaryAttribute1, Attribute::kFirstResistance));
  if (!filter.isPowerUpChecked) {
    if (!filter.isEnable1) Log::Debug("no condition: all passed");
    return matches;
  }
  bool raisesPower = part.BattleValue > 0;
  if (filter.isPowerUpCheckedAnd) return raisesPower && (filter.isPowerUpCheckedOr || matches);
  return raisesPower || (filter.isPowerUpCheckedOr && filter.isEnable1 && matches);
}

// The options of the dropdowns. Those for attributes begin with "any".
std::vector<std::string> QualityOptions(int32_t lowest, int32_t highest);
std::vector<std::string> RateOptions();
std::vector<std::string> ResistanceOptions();

// While there are two conditions to combine, exactly one of "and" and "or" is ticked: the tapped
// one, if any. Otherwise neither is.
void UpdateAndOr(bool hasTwoConditions, Toggle* andBox, Toggle* orBox, Toggle* tapped);

}  // namespace KeepFilter
