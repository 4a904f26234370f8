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
  AddGlobalEvent(EVENT_PURCHASE_RIGHT_CARD, [this](int32_t card) { updateRightText(card); });
  AddGlobalEvent(EVENT_PURCHASE_RIGHT_CARD_FOREVER_BUY,
                 [this] { updateRightText(Souls::kLifelongCard); });
  updateRightText(Souls::kLifelongCard);
  CheckerAccelerationRow->SetActive(DataManager::Instance().ShowPurchaseEntrance);
  CommitBtn->OnClick([this] { StartBtnClick(); });

  FillOptions();
  QualityDropdown->SetIndexSilently(Souls::AutoSetting().quality);
  QualityDropdown->OnChange([](int32_t index) {
    SettingDataManager::Change(
        [&](GameSettingData& all) { all.DragonSoulAutoSetting->quality = index; });
  });
  using Setting = DragonSoulAutoSetting;
  BindFilterList(rateList, CheckBoxAttr1, &Setting::secondaryAttribute1, &Setting::isEnable1);
  BindFilterList(resistanceList, CheckBoxAttr1, &Setting::tertiaryAttribute1, &Setting::isEnable1);
  BindFilterList(skillList, CheckBoxAttr2, &Setting::MainSoulSkillIndex,
                 &Setting::isEnableCombination);

  RestoreBoxes();
  for (Toggle* each : {CheckBoxPower.Get(), CheckBoxAttr1.Get()})
    each->OnChange([this](bool) { UpdateAndOr(); });
  for (Toggle* each : {CheckAND.Get(), CheckOR.Get()})
    each->OnChange([this, each](bool) { UpdateAndOr(each); });
  CheckBoxAccelrate->OnChange([this](bool) { RequireCard(); });
}

void DragonSoulAutoOpenUIView::FillOptions() {
  QualityDropdown->SetOptions(KeepFilter::QualityOptions(1, int32_t(QualityChances().size())));
  rateList->SetOptions(KeepFilter::RateOptions());
  resistanceList->SetOptions(KeepFilter::ResistanceOptions());

  // A skill's place in the list is its id.
  std::vector<std::string> skills{Localize("CharacterAttributes/any")};
  for (auto& skill : ConfigManager::Instance().GetList<DragonSoulSkillConfig>())
    skills.push_back(Souls::SkillName(skill->Id));
  skillList->SetOptions(std::move(skills));
}

void DragonSoulAutoOpenUIView::BindFilterList(Dropdown* list, Toggle* box,
                                              int32_t DragonSoulAutoSetting::* choice,
                                              bool DragonSoulAutoSetting::* enabled) {
  if (Souls::AutoSetting().*enabled) list->SetIndexSilently(Souls::AutoSetting().*choice);
  list->OnChange([=](int32_t index) {
    if (index > 0) box->SetOn(true);
    SettingDataManager::Change([&](GameSettingData& all) {
      auto& setting = *all.DragonSoulAutoSetting;
      setting.*choice = index;
      setting.*enabled = index > 0;
    });
  });
}

void DragonSoulAutoOpenUIView::RestoreBoxes() {
  auto& setting = Souls::AutoSetting();
  CheckBoxAttr1->SetOnSilently(setting.isEnable1);
  CheckBoxAttr2->SetOnSilently(setting.isEnableCombination);
  CheckBoxPower->SetOnSilently(setting.isPowerUpChecked);
  CheckBoxAccelrate->SetOnSilently(setting.isAccerlationChecked);
  CheckOR->SetOnSilently(setting.isPowerUpCheckedOr);
  UpdateAndOr();
}

void DragonSoulAutoOpenUIView::UpdateAndOr(Toggle* tapped) {
  bool both = CheckBoxPower->IsOn() && CheckBoxAttr1->IsOn();
  KeepFilter::UpdateAndOr(both, CheckAND, CheckOR, tapped);
}

void DragonSoulAutoOpenUIView::RequireCard() {
  if (Player().GotLifelongCard) return;
  CheckBoxAccelrate->SetOnSilently(false);
  BackpackPropsGuideUIView::OpenPrivileges();
  Toast::Show("Souls/please_buy", Cards::NameOf(Cards::kFirstLifelong));
}

void DragonSoulAutoOpenUIView::updateRightText(int32_t card) {
  if (card != Souls::kLifelongCard) return;
  CheckBoxAccelrateRightText->SetText(
      Player().GotLifelongCard
          ? Localize("Souls/card_opened")
          : Localize("Common/feature_open_require", Cards::NameOf(Cards::kFirstLifelong)));
}

// The dropdowns are saved too, because a stored choice isn't shown while its filter is off.
void DragonSoulAutoOpenUIView::StartBtnClick() {
  SettingDataManager::Change([this](GameSettingData& all) {
    auto& setting = *all.DragonSoulAutoSetting;
    setting.quality = QualityDropdown->Index();
    setting.secondaryAttribute1 = rateList->Index();
    setting.tertiaryAttribute1 = resistanceList->Index();
    setting.MainSoulSkillIndex = skillList->Index();
    setting.isEnable1 = CheckBoxAttr1->IsOn();
    setting.isEnableCombination = CheckBoxAttr2->IsOn();
    setting.isPowerUpChecked = CheckBoxPower->IsOn();
    setting.isPowerUpCheckedAnd = CheckAND->IsOn();
    setting.isPowerUpCheckedOr = CheckOR->IsOn();
    setting.isAccerlationChecked = CheckBoxAccelrate->IsOn();
  });
  Close();
  Events.Raise(EVENT_DRAGON_SOUL_EVENT_AUTO_ACTION);
}
