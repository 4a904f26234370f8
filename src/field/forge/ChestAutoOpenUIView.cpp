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

constexpr int32_t kFewTickets = 2;
constexpr int32_t kMostDraws = 6;
constexpr int32_t kSilverCard = 712, kGoldenCard = 713;

bool HasMonthlyCard() { return Player().MonthlyCardEndTime > 0; }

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
  box->OnChange([box, mayTurnOn](bool on) {
    if (on && !mayTurnOn()) box->SetOnSilently(false);
  });
}

}  // namespace

void ChestAutoOpenUIView::OnStart() {
  CheckBoxAccelrate->node->SetActive(DataManager::Instance().ShowPurchaseEntrance);
  Shows(GameEventDef::EVENT_CHEST_LEVEL_UP, [this] { ShowLimits(); });
  QualityDropdown->OnChange([this](int32_t index) {
    SettingDataManager::Change(
        [&](GameSettingData& all) { all.ChestAutoSetting->quality = index + lowestQuality - 1; });
  });
  for (Dropdown* list : {secondary1.Get(), secondary2.Get()})
    list->SetOptions(AttributeOptions<SecondaryAttributeConfig>("_2"));
  for (Dropdown* list : {tertiary1.Get(), tertiary2.Get()})
    list->SetOptions(AttributeOptions<TertiaryAttributeConfig>("_1"));
  using Setting = ChestAutoSetting;
  BindAttributeList(secondary1, CheckBoxAttr1, &Setting::secondaryAttribute1, &Setting::isEnable1);
  BindAttributeList(tertiary1, CheckBoxAttr1, &Setting::tertiaryAttribute1, &Setting::isEnable1);
  BindAttributeList(secondary2, CheckBoxAttr2, &Setting::secondaryAttribute2, &Setting::isEnable2);
  BindAttributeList(tertiary2, CheckBoxAttr2, &Setting::tertiaryAttribute2, &Setting::isEnable2);
  RestoreBoxes();

  for (Toggle* each : {CheckBoxPower.Get(), CheckBoxAttr1.Get(), CheckBoxAttr2.Get()})
    each->OnChange([this](bool) { UpdateAndOr(); });
  for (Toggle* each : {CheckAND.Get(), CheckOR.Get()})
    each->OnChange([this, each](bool) { UpdateAndOr(each); });
  lessBtn->OnClick([this] { ChangeAmount(-1); });
  moreBtn->OnClick([this] { ChangeAmount(1); });
  beginBtn->OnClick([this] {
    EventManager::PushEventWithCommon("automatic_on");
    SaveSettings();
    Close();
    Events.Raise(GameEventDef::EVENT_CHEST_AUTO_OPEN_START);
  });
  GuardTicking(CheckBoxTicket, [this] { return CheckTicketStop(); });
  GuardTicking(CheckBoxAccelrate, [this] { return CheckMonthlyCard(); });
}

// The forge's level limits the draws for each kill, which a card multiplies, and decides which
// qualities are on the list. Choosing one keeps pieces of that quality and above, and sells the
// others.
void ChestAutoOpenUIView::ShowLimits() {
  int32_t card = Player().LifelongCardLevel;
  MultipleTipText->SetText(Localize(card == kGoldenCard ? "ChestAuto/consumption_multiplier_3_des"
                                    : card == kSilverCard
                                        ? "ChestAuto/consumption_multiplier_2_des"
                                        : "ChestAuto/consumption_multiplier_1_des"));
  int32_t level = Player().GameData->BuildingDeviceLevel;
  if (auto& row = LookupLevel<DragonChestLevelConfig>(level))
    maxConsumeCount = row->CostEnergyLimit;
  MaxConsumeAmountText->SetText(Localize("ChestAuto/max_consumption") +
                                std::to_string(maxConsumeCount));
  auto& odds = LookupLevel<OpenQualityConfig>(level);
  if (!odds) return;
  lowestQuality = odds->MinShowQuality;
  QualityDropdown->SetOptions(KeepFilter::QualityOptions(lowestQuality, odds->MaxShowQuality));
  QualityDropdown->SetIndexSilently(Settings().ChestAutoSetting->quality - lowestQuality + 1);
}

// The list shows its stored choice also while the filter is off, since ticking the box applies it.
void ChestAutoOpenUIView::BindAttributeList(Dropdown* list, Toggle* filter,
                                            int32_t ChestAutoSetting::* wanted,
                                            bool ChestAutoSetting::* enabled) {
  list->SetIndexSilently(*Settings().ChestAutoSetting.*wanted);
  list->OnChange([=](int32_t index) {
    if (index > 0) filter->SetOn(true);
    SettingDataManager::Change([&](GameSettingData& all) {
      auto& settings = *all.ChestAutoSetting;
      settings.*wanted = index;
      settings.*enabled = index > 0;
    });
  });
}

void ChestAutoOpenUIView::RestoreBoxes() {
  auto& settings = *Settings().ChestAutoSetting;
  CheckBoxAttr1->SetOnSilently(settings.isEnable1);
  CheckBoxAttr2->SetOnSilently(settings.isEnable2);
  CheckBoxPower->SetOnSilently(settings.isPowerUpChecked);
  CheckAND->SetOnSilently(settings.isPowerUpCheckedAnd);
  CheckOR->SetOnSilently(settings.isPowerUpCheckedOr);
  CheckBoxTicket->SetOnSilently(settings.isTicketFullChecked &&
                                Player().GetPropsCount(Props::ArenaTicket) <= kFewTickets);
  CheckBoxAccelrate->SetOnSilently(settings.isAccerlationChecked && HasMonthlyCard());
  speedNeeds->SetText(
      HasMonthlyCard() ? ""
                       : Localize("Common/feature_open_require", Cards::NameOf(Cards::kMonthly)));
  CheckBoxAttrConsume->SetOnSilently(settings.isConsumeMultipleChecked);
  UpdateAndOr();
  amount = std::max(1, settings.consumeAmountValue);
  ShowAmount();
}

void ChestAutoOpenUIView::ShowAmount() {
  ConsumeAmountText->SetText(amount);
  lessBtn->SetInteractable(amount > 1);
}

void ChestAutoOpenUIView::UpdateAndOr(Toggle* tapped) {
  bool both = CheckBoxPower->IsOn() && (CheckBoxAttr1->IsOn() || CheckBoxAttr2->IsOn());
  KeepFilter::UpdateAndOr(both, CheckAND, CheckOR, tapped);
}

bool ChestAutoOpenUIView::CheckTicketStop() const {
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
  BackpackPropsGuideUIView::OpenPrivileges("Monthly Card");
  Toast::Show("ChestAuto/please_buy", Cards::NameOf(Cards::kMonthly));
  return false;
}

void ChestAutoOpenUIView::ChangeAmount(int32_t step) {
  if (amount + step <= maxConsumeCount) {
    amount += step;
    return ShowAmount();
  }
  auto& levels = ConfigManager::Instance().GetList<DragonChestLevelConfig>();
  auto next = std::ranges::find_if(
      levels, [this](auto& level) { return level->CostEnergyLimit > maxConsumeCount; });
  bool most = maxConsumeCount >= kMostDraws || next == levels.end();
  Toast::ShowToast(most ? Localize("ChestAuto/upgrade_chest_max_des")
                        : Localize("ChestAuto/upgrade_chest_des", (*next)->Level));
}

bool ChestAutoOpenUIView::OnCloseTap() {
  SaveSettings();
  Close();
  return true;
}

void ChestAutoOpenUIView::SaveSettings() {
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
