/*
 * Lets the player set up the automatic forge: which pieces to keep, how many to draw at once and
 * when to stop. ShowLimits fills in what the forge's level and the player's cards allow, and
 * ShowSummary puts the current choices into a sentence. Most choices live in the controls until
 * SaveSettings stores them, on starting as well as on closing, but the quality is stored as soon
 * as it is picked. The start itself is only an event, raised after the settings are saved.
 */
#include "field/forge/ChestAutoOpenUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/EventBus.h"
#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "field/FieldEvents.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "progress/UnlockManager.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Privileges.h"
#include "records/Settings.h"
#include "records/growth/Levels.h"
#include "ui/common/KeepFilter.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(ChestAutoOpenUI)

namespace {

// RestoreBoxes brings back the ticket box only with this many tickets or fewer.
constexpr int32_t kFewTickets = 2;
constexpr int32_t kMostDraws = 6;

bool HasMonthlyCard() { return Player().MonthlyCardEndTime > 0; }

int32_t PiecesOfADraw() {
  // At least one, so that a multiplier of zero doesn't make the product in the summary zero.
  return std::max(1, Cards::HeldValueOf(Player(), Cards::kForgeMultiplier));
}

// "Any", then the attributes of a table: option k is the attribute with index k - 1. `family` is
// the part of the text keys that tells secondary from tertiary attributes.
template <class Table>
std::vector<std::string> AttributeOptions(const char* family) {
  std::vector<std::string> options{Texts::Get("CharacterAttributes", "any")};
  for (auto& row : ConfigManager::Instance().GetList<Table>())
    options.push_back(
        Texts::Get("CharacterAttributes", std::to_string(row->Id) + family + "_name"));
  return options;
}

// Unticks the box again when the player ticks it and the check fails.
void GuardTicking(Toggle* box, std::function<bool()> mayTurnOn) {
  // The box is captured by pointer and the check runs only on ticking, so unticking is always
  // allowed.
  box->OnChange([box, mayTurnOn](bool on) {
    if (on && !mayTurnOn()) box->SetOnSilently(false);
  });
}

}  // namespace

void ChestAutoOpenUIView::OnStart() {
  accelerationRow->SetActive(DataManager::Instance().ShowPurchaseEntrance);
  for (Dropdown* list : {secondary1.Get(), secondary2.Get()})
    list->SetOptions(AttributeOptions<SecondaryAttributeConfig>("_2"));
  for (Dropdown* list : {tertiary1.Get(), tertiary2.Get()})
    list->SetOptions(AttributeOptions<TertiaryAttributeConfig>("_1"));
  QualityDropdown->OnChange([this](int32_t index) {
    // The stored quality is the highest one to sell. With a lowest quality of 3, option 0 stores 0
    // + 3 - 1 = 2, and IsWanted then passes 3 and above.
    SettingDataManager::Change(
        [&](GameSettingData& all) { all.ChestAutoSetting->quality = index + lowestQuality - 1; });
  });
  using Setting = ChestAutoSetting;
  // Member pointers let one lambda serve all four lists. The two lists of a set share a box, as
  // both attributes belong to one wish.
  auto bind = [](Dropdown* list, int32_t Setting::* wanted, Toggle* box, bool Setting::* enabled) {
    KeepFilter::BindList(list, &GameSettingData::ChestAutoSetting, wanted, box, enabled);
  };
  bind(secondary1, &Setting::secondaryAttribute1, CheckBoxAttr1, &Setting::isEnable1);
  bind(tertiary1, &Setting::tertiaryAttribute1, CheckBoxAttr1, &Setting::isEnable1);
  bind(secondary2, &Setting::secondaryAttribute2, CheckBoxAttr2, &Setting::isEnable2);
  bind(tertiary2, &Setting::tertiaryAttribute2, CheckBoxAttr2, &Setting::isEnable2);
  // This also sets `amount`, which the summary and the buttons below work with.
  RestoreBoxes();

  lessBtn->OnClick([this] { ChangeAmount(-1); });
  moreBtn->OnClick([this] { ChangeAmount(1); });
  beginBtn->OnClick([this] {
    EventManager::PushEventWithCommon("automatic_on");
    // Saved before the event is raised, so that whoever starts the forge on it can read the new
    // choices.
    SaveSettings();
    Close();
    Events.Raise(GameEventDef::EVENT_CHEST_AUTO_OPEN_START);
  });
  GuardTicking(CheckBoxTicket, [this] { return CheckTicketStop(); });
  GuardTicking(CheckBoxAccelrate, [this] { return CheckMonthlyCard(); });
  KeepFilter::OnAnyChange(node, [this] { ShowSummary(); });
  Shows(GameEventDef::EVENT_CHEST_LEVEL_UP, [this] { ShowLimits(); });
}

// What doesn't depend on the player's choices. The forge's level limits the draws for each kill,
// which a card multiplies, and decides which qualities are on the list. Choosing one keeps pieces
// of that quality and above, and sells the others.
void ChestAutoOpenUIView::ShowLimits() {
  bool isArenaOpen = UnlockManager::Instance().IsUnlock(Feature::Arena);
  KeepFilter::ShowNeed(CheckBoxTicket, ticketNeeds,
                       isArenaOpen ? "" : Localize("Common/pvp_open_des"));
  KeepFilter::ShowNeed(
      CheckBoxAccelrate, speedNeeds,
      HasMonthlyCard() ? ""
                       : Localize("Common/feature_open_require", Cards::NameOf(Cards::kMonthly)));
  int32_t pieces = PiecesOfADraw();
  MultipleTipText->SetText(
      pieces > 1 ? Localize(Format("ChestAuto/consumption_multiplier_{0}_des", pieces)) : "");
  int32_t level = Player().GameData->BuildingDeviceLevel;
  // A level without a row keeps the limit from before.
  if (auto& row = LookupLevel<DragonChestLevelConfig>(level))
    maxConsumeCount = row->CostEnergyLimit;
  MaxConsumeAmountText->SetText(Localize("ChestAuto/max_consumption", maxConsumeCount));
  if (auto& odds = LookupLevel<OpenQualityConfig>(level)) {
    // Set before the index below is worked out, and used again by the dropdown's handler to turn
    // an option back into a quality.
    lowestQuality = odds->MinShowQuality;
    QualityDropdown->SetOptions(KeepFilter::QualityOptions(lowestQuality, odds->MaxShowQuality));
    // The reverse of the handler's sum: a stored 2 with a lowest quality of 3 gives 2 - 3 + 1 = 0,
    // the first option.
    QualityDropdown->SetIndexSilently(Settings().ChestAutoSetting->quality - lowestQuality + 1);
  }
  ShowSummary();
}

void ChestAutoOpenUIView::RestoreBoxes() {
  auto& settings = *Settings().ChestAutoSetting;
  CheckBoxAttr1->SetOnSilently(settings.isEnable1);
  CheckBoxAttr2->SetOnSilently(settings.isEnable2);
  CheckBoxPower->SetOnSilently(settings.isPowerUpChecked);
  CheckOR->SetOnSilently(settings.isPowerUpCheckedOr);
  // With more than two tickets the stored tick is dropped. The player can still set it by hand, as
  // CheckTicketStop only asks for fewer than the maximum.
  CheckBoxTicket->SetOnSilently(settings.isTicketFullChecked &&
                                Player().GetPropsCount(Props::ArenaTicket) <= kFewTickets);
  // A stored tick doesn't outlast the card that it needs.
  CheckBoxAccelrate->SetOnSilently(settings.isAccerlationChecked && HasMonthlyCard());
  CheckBoxAttrConsume->SetOnSilently(settings.isConsumeMultipleChecked);
  // A stored amount below one would mean no draw at all, so it is raised to one.
  amount = std::max(1, settings.consumeAmountValue);
  ShowAmount();
}

void ChestAutoOpenUIView::ShowAmount() {
  ConsumeAmountText->SetText(amount);
  // This is what keeps the amount from falling below one, since ChangeAmount itself checks only
  // the upper limit.
  lessBtn->SetInteractable(amount > 1);
}

void ChestAutoOpenUIView::ShowSummary() {
  std::string wish = KeepFilter::WishOf(CheckBoxAttr1, secondary1, tertiary1);
  std::string other = KeepFilter::WishOf(CheckBoxAttr2, secondary2, tertiary2);
  // Two wishes are joined by an "or" text. Otherwise at least one is empty, and appending leaves
  // the other one, or nothing.
  if (!wish.empty() && !other.empty())
    wish = Localize("ChestAuto/wish_or", wish, other);
  else
    wish += other;
  // "And" or "or" has a meaning only when strength is ticked and there is an attribute wish to
  // combine it with.
  KeepFilter::UpdateAndOr(CheckBoxPower->IsOn() && !wish.empty(), CheckAND, CheckOR);

  // An amount of 3 with a card multiplier of 2 gives 6 pieces. With the box unticked the amount
  // counts as 1, which leaves 2.
  int32_t pieces = (CheckBoxAttrConsume->IsOn() ? amount : 1) * PiecesOfADraw();
  summary->SetText(Localize(
      "Forge/auto_summary",
      KeepFilter::Describe(
          {.quality = QualityDropdown, .power = CheckBoxPower, .either = CheckOR, .wish = wish}),
      Localize(CheckBoxAccelrate->IsOn() ? "Forge/strikes_fast" : "Forge/strikes"),
      Localize(pieces == 1 ? "Forge/one_piece" : "Forge/pieces", pieces),
      Localize(CheckBoxTicket->IsOn() ? "Forge/no_stamina_or_tickets" : "Forge/no_stamina")));
}

bool ChestAutoOpenUIView::CheckTicketStop() const {
  // The feature is checked before the tickets, so a player without the arena is told about that
  // and not about the ticket count.
  if (!UnlockManager::Instance().IsUnlock(Feature::Arena)) {
    Toast::Show("Common/pvp_open_des");
  } else if (Player().GetPropsCount(Props::ArenaTicket) >= Player().PvPTicketMaxCount) {
    Toast::Show("ChestAuto/challenge_ticket_des");
  } else {
    return true;
  }
  return false;
}

bool ChestAutoOpenUIView::CheckMonthlyCard() const {
  if (HasMonthlyCard()) return true;
  // A refusal also opens the place where the card is offered, and GuardTicking then takes the tick
  // back.
  BackpackPropsGuideUIView::OpenPrivileges("Monthly Card");
  Toast::Show("ChestAuto/please_buy", Cards::NameOf(Cards::kMonthly));
  return false;
}

void ChestAutoOpenUIView::ChangeAmount(int32_t step) {
  // With a limit of 4, a step from 3 to 4 is taken, while one from 4 to 5 falls through to the
  // message below.
  if (amount + step <= maxConsumeCount) {
    amount += step;
    ShowAmount();
    // Choosing an amount implies wanting it used, so the box is ticked as well. That happens
    // silently, which is why the summary is refreshed by hand.
    CheckBoxAttrConsume->SetOnSilently(true);
    return ShowSummary();
  }
  auto& levels = ConfigManager::Instance().GetList<DragonChestLevelConfig>();
  // Takes the first row in table order with a higher limit, so the level named is the nearest one
  // only while the table is sorted by level.
  auto next = std::ranges::find_if(
      levels, [this](auto& level) { return level->CostEnergyLimit > maxConsumeCount; });
  // From six draws on, the limit is presented as the highest, whatever the table still holds.
  // `next` is read only when this is false, and so never at the end of the list.
  bool most = maxConsumeCount >= kMostDraws || next == levels.end();
  Toast::ShowToast(most ? Localize("ChestAuto/upgrade_chest_max_des")
                        : Localize("ChestAuto/upgrade_chest_des", (*next)->Level));
}

bool ChestAutoOpenUIView::OnCloseTap() {
  // Closing keeps the choices too. It differs from the begin button in that no start is raised.
  SaveSettings();
  Close();
  return true;
}

void ChestAutoOpenUIView::SaveSettings() {
  // The quality is missing here because its dropdown has stored it already. The amount is kept
  // even with its box unticked, so it is there again next time.
  SettingDataManager::Change([this](GameSettingData& all) {
    auto& settings = *all.ChestAutoSetting;
    settings.isEnable1 = CheckBoxAttr1->IsOn();
    settings.isEnable2 = CheckBoxAttr2->IsOn();
    settings.isPowerUpChecked = CheckBoxPower->IsOn();
    settings.isPowerUpCheckedAnd = CheckAND->IsOn();
    settings.isPowerUpCheckedOr = CheckOR->IsOn();
    settings.isTicketFullChecked = CheckBoxTicket->IsOn();
    settings.isAccerlationChecked = CheckBoxAccelrate->IsOn();
    settings.isConsumeMultipleChecked = CheckBoxAttrConsume->IsOn();
    settings.consumeAmountValue = amount;
  });
}
