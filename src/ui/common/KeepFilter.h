#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "data/SettingDataManager.h"
#include "engine/base/Log.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Toggle.h"
#include "records/Settings.h"
#include "records/growth/DragonSoul.h"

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

// Shows a list's stored choice, and stores each new one at once. Where the list belongs to a
// condition, a wish also ticks its `box`. The list shows its choice also while that is off, since
// ticking the box applies it.
template <class Setting>
void BindList(Dropdown* list, Own<Setting> GameSettingData::* record, int32_t Setting::* choice,
              Toggle* box = nullptr, bool Setting::* enabled = nullptr) {
  list->SetIndexSilently((*(Settings().*record)).*choice);
  list->OnChange([=](int32_t index) {
    if (box && index > 0) box->SetOn(true);
    SettingDataManager::Change([&](GameSettingData& all) {
      Setting& setting = *(all.*record);
      setting.*choice = index;
      if (enabled) setting.*enabled = index > 0;
    });
  });
}

// Calls the function when a control below the node has changed, and after the handlers that it has.
void OnAnyChange(Node* screen, const std::function<void()>& call);

// Lets the player choose between the two tabs while there are two conditions to combine. Otherwise
// neither is on, and they are hidden.
void UpdateAndOr(bool hasTwoConditions, Toggle* andTab, Toggle* orTab);

// Names the attributes that a ticked condition asks for. Empty while it is off.
std::string WishOf(const Toggle* box, const Dropdown* first, const Dropdown* second);

// The controls that say what is kept.
struct Rules {
  const Dropdown* quality;
  const Toggle *power, *either;
  std::string wish;
  const Toggle* skillBox = nullptr;
  const Dropdown* skill = nullptr;
};
// "I keep Rare and above with Combo, if it makes me stronger", without a full stop.
std::string Describe(const Rules& rules);

// Makes an option grey as long as it needs something, and says what that is.
void ShowNeed(Toggle* box, Text* note, const std::string& need);

}  // namespace KeepFilter
