/*
 * Builds the option texts of the filter's dropdowns and puts the state of its controls into words.
 * The texts serve twice: a list shows them, and ChoiceOf reads the chosen one back for WishOf and
 * Describe. Nothing is stored here, so a sentence is only as fresh as the last call, and
 * OnAnyChange is the means to repeat it.
 */
#include "ui/common/KeepFilter.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Enums.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"

namespace KeepFilter {
namespace {

using Attribute = DragonSoulAttributeData;

// The end type is left out. Since "any" takes place 0, place 1 is firstType and place 3 is
// firstType + 2, which is how Passes reads a stored choice. Another order here would change what
// saved filters mean.
std::vector<std::string> AnyOrAttributes(int32_t firstType, int32_t endType) {
  std::vector<std::string> options{Localize("CharacterAttributes/any")};
  for (int32_t type = firstType; type < endType; ++type)
    options.push_back(Utils::GetAttributeName2(BonusTypeEnum(type)));
  return options;
}

// A negative index becomes a huge unsigned number, so this one comparison covers both a missing
// choice and an empty list.
std::string ChoiceOf(const Dropdown* list) {
  size_t index = size_t(list->Index());
  return index < list->Options().size() ? list->Options()[index] : "";
}

}  // namespace

std::vector<std::string> QualityOptions(int32_t lowest, int32_t highest) {
  std::vector<std::string> options;
  for (int32_t quality = lowest; quality <= highest; ++quality) {
    auto look = Utils::GetQualityConfig(quality);
    options.push_back(Localize("ChestAuto/item_filter_des", look->ColorStr,
                               Utils::TextOf("DragonQuality", look->Id, "_dragon_quality_name")));
  }
  return options;
}

std::vector<std::string> RateOptions() {
  return AnyOrAttributes(Attribute::kFirstRate, Attribute::kFirstResistance);
}

std::vector<std::string> ResistanceOptions() {
  return AnyOrAttributes(Attribute::kFirstResistance, Attribute::kTypeCount);
}

void OnAnyChange(Node* screen, const std::function<void()>& call) {
  // The generic parameter lets one handler serve toggles and dropdowns. The node is checked at the
  // time of the call, so nothing runs once it is gone.
  auto callWhileOpen = [screen = Ref<Node>(screen), call](auto) {
    if (screen) call();
  };
  screen->EachInChildren<Toggle>([&](Toggle* each) { each->OnChange(callWhileOpen); });
  screen->EachInChildren<Dropdown>([&](Dropdown* each) { each->OnChange(callWhileOpen); });
}

void UpdateAndOr(bool hasTwoConditions, Toggle* andTab, Toggle* orTab) {
  andTab->node->Parent()->SetActive(hasTwoConditions);
  if (!hasTwoConditions) orTab->SetOnSilently(false);
  // orTab holds the player's choice and andTab takes the opposite, so that exactly one is on while
  // there are two conditions.
  andTab->SetOnSilently(hasTwoConditions && !orTab->IsOn());
}

std::string WishOf(const Toggle* box, const Dropdown* first, const Dropdown* second) {
  if (!box->IsOn()) return "";
  std::string wish;
  // Lists at "any" add nothing. If just the second has a choice, the wish is that choice alone; if
  // both have one, they are joined.
  for (auto* list : {first, second})
    if (list->Index() > 0)
      wish = wish.empty() ? ChoiceOf(list) : Localize("ChestAuto/wish_and", wish, ChoiceOf(list));
  return wish.empty() ? Localize("ChestAuto/any_attribute") : wish;
}

std::string Describe(const Rules& rules) {
  bool hasSkill = rules.skillBox && rules.skillBox->IsOn();
  std::string quality = ChoiceOf(rules.quality);
  // Any skill will do, and so the conditions don't matter.
  if (hasSkill && rules.skill->Index() == 0) return Localize("ChestAuto/keeps", quality);

  bool isStronger = rules.power->IsOn();
  std::string kept;
  if (rules.wish.empty()) {
    kept = Localize(isStronger ? "ChestAuto/keeps_stronger" : "ChestAuto/keeps", quality);
  } else {
    // The choice between either and both counts only here, where a wish and the demand for more
    // power meet.
    kept = Localize(!isStronger            ? "ChestAuto/keeps_wish"
                    : rules.either->IsOn() ? "ChestAuto/keeps_either"
                                           : "ChestAuto/keeps_both",
                    quality, rules.wish);
  }
  // A particular skill is an addition to the sentence, not a further condition: in Passes it lets
  // a part through before the attributes and the power are looked at.
  return hasSkill ? Localize("ChestAuto/keeps_always", kept, ChoiceOf(rules.skill)) : kept;
}

void ShowNeed(Toggle* box, Text* note, const std::string& need) {
  constexpr float kLocked = 0.5f;
  box->node->GetOrAdd<CanvasGroup>()->SetAlpha(need.empty() ? 1 : kLocked);
  note->SetText(need);
}

}  // namespace KeepFilter
