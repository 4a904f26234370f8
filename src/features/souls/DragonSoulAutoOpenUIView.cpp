/*
 * Lets the player set the filter of the automatic build and start it. The dropdowns are bound
 * directly to the saved setting, while the check boxes are restored from it and written back by
 * the start button. Any change in between renews the summary, which is read from the controls.
 * Starting saves first and then raises an event, since the screen itself sends no build.
 */
#include "features/souls/DragonSoulAutoOpenUIView.h"

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "features/souls/Souls.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "records/Player.h"
#include "records/Privileges.h"
#include "records/Settings.h"
#include "ui/common/KeepFilter.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(DragonSoulAutoOpenUI)

using namespace GameEventDef;

void DragonSoulAutoOpenUIView::OnStart() {
  CheckerAccelerationRow->SetActive(DataManager::Instance().ShowPurchaseEntrance);
  CommitBtn->OnClick([this] { StartBtnClick(); });

  // The lists are filled before they are bound, because a saved choice is a place among the
  // options.
  FillOptions();
  using Setting = DragonSoulAutoSetting;
  auto bind = [](Dropdown* list, int32_t Setting::* choice, Toggle* box = nullptr,
                 bool Setting::* enabled = nullptr) {
    KeepFilter::BindList(list, &GameSettingData::DragonSoulAutoSetting, choice, box, enabled);
  };
  bind(QualityDropdown, &Setting::quality);
  // The rate and the resistance share one check box and one flag, so they are switched on and off
  // together.
  bind(rateList, &Setting::secondaryAttribute1, CheckBoxAttr1, &Setting::isEnable1);
  bind(resistanceList, &Setting::tertiaryAttribute1, CheckBoxAttr1, &Setting::isEnable1);
  bind(skillList, &Setting::MainSoulSkillIndex, CheckBoxAttr2, &Setting::isEnableCombination);

  RestoreBoxes();
  // Attached after RestoreBoxes, so that only changes made on the open screen ask for the card.
  CheckBoxAccelrate->OnChange([this](bool) { RequireCard(); });
  KeepFilter::OnAnyChange(node, [this] { ShowSummary(); });
  Shows(EVENT_PURCHASE_RIGHT_CARD_FOREVER_BUY, [this] { ShowCard(); });
  ShowSummary();
}

void DragonSoulAutoOpenUIView::FillOptions() {
  QualityDropdown->SetOptions(KeepFilter::QualityOptions(1, int32_t(QualityChances().size())));
  rateList->SetOptions(KeepFilter::RateOptions());
  resistanceList->SetOptions(KeepFilter::ResistanceOptions());

  // A skill's place in the list is its id.
  std::vector<std::string> skills{Localize("CharacterAttributes/any")};
  // "Any" takes place 0, so the first row lands at 1 and the second at 2. The rows must therefore
  // be in the order of their ids, starting at 1 and without gaps, or a choice would name the wrong
  // skill.
  for (auto& skill : ConfigManager::Instance().GetList<DragonSoulSkillConfig>())
    skills.push_back(Souls::SkillName(skill->Id));
  skillList->SetOptions(std::move(skills));
}

void DragonSoulAutoOpenUIView::RestoreBoxes() {
  // Restored silently, so that filling in the saved values doesn't count as a change by the
  // player.
  auto& setting = Souls::AutoSetting();
  CheckBoxAttr1->SetOnSilently(setting.isEnable1);
  CheckBoxAttr2->SetOnSilently(setting.isEnableCombination);
  CheckBoxPower->SetOnSilently(setting.isPowerUpChecked);
  CheckBoxAccelrate->SetOnSilently(setting.isAccerlationChecked);
  CheckOR->SetOnSilently(setting.isPowerUpCheckedOr);
}

void DragonSoulAutoOpenUIView::ShowSummary() {
  // The choice between "and" and "or" has a meaning only when both the power and the attribute
  // condition are on.
  KeepFilter::UpdateAndOr(CheckBoxPower->IsOn() && CheckBoxAttr1->IsOn(), CheckAND, CheckOR);
  // Takes the controls and not the saved setting, because the check boxes aren't saved yet and the
  // text would lag behind them.
  std::string kept =
      KeepFilter::Describe({.quality = QualityDropdown,
                            .power = CheckBoxPower,
                            .either = CheckOR,
                            .wish = KeepFilter::WishOf(CheckBoxAttr1, rateList, resistanceList),
                            .skillBox = CheckBoxAttr2,
                            .skill = skillList});
  summary->SetText(
      Localize(CheckBoxAccelrate->IsOn() ? "Souls/auto_summary_fast" : "Souls/auto_summary", kept));
}

void DragonSoulAutoOpenUIView::RequireCard() {
  if (Player().GotLifelongCard) return;
  // Without the card the box can't stay ticked. It is cleared silently, because an ordinary change
  // would call this handler again.
  CheckBoxAccelrate->SetOnSilently(false);
  BackpackPropsGuideUIView::OpenPrivileges();
  Toast::Show("Souls/please_buy", Cards::NameOf(Cards::kFirstLifelong));
}

void DragonSoulAutoOpenUIView::ShowCard() {
  KeepFilter::ShowNeed(CheckBoxAccelrate, CheckBoxAccelrateRightText,
                       Player().GotLifelongCard ? ""
                                                : Localize("Common/feature_open_require",
                                                           Cards::NameOf(Cards::kFirstLifelong)));
}

void DragonSoulAutoOpenUIView::StartBtnClick() {
  // The dropdowns are missing here because their choices are already saved.
  SettingDataManager::Change([this](GameSettingData& all) {
    auto& setting = *all.DragonSoulAutoSetting;
    setting.isEnable1 = CheckBoxAttr1->IsOn();
    setting.isEnableCombination = CheckBoxAttr2->IsOn();
    setting.isPowerUpChecked = CheckBoxPower->IsOn();
    setting.isPowerUpCheckedAnd = CheckAND->IsOn();
    setting.isPowerUpCheckedOr = CheckOR->IsOn();
    setting.isAccerlationChecked = CheckBoxAccelrate->IsOn();
  });
  Close();
  // Raised after saving, so that whoever starts the build on this event finds the new filter.
  Events.Raise(EVENT_DRAGON_SOUL_EVENT_AUTO_ACTION);
}
