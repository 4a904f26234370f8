#include "features/mine/MinecavesAutoUIView.h"

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "features/mine/Mine.h"
#include "features/mine/MinecavesAutoDigManager.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/TreasureMine.h"
#include "records/Player.h"
#include "records/Privileges.h"
#include "records/Settings.h"
#include "ui/common/KeepFilter.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(MinecavesAutoUI)

using namespace GameEventDef;

void MinecavesAutoUIView::OnStart() {
  accelerationRow->SetActive(DataManager::Instance().ShowPurchaseEntrance);
  btnAutoCommit->OnClick([this] { Commit(); });

  FillOptions();
  using Setting = TreasureAutoSetting;
  auto bind = [](Dropdown* list, int32_t Setting::* choice, Toggle* box = nullptr,
                 bool Setting::* enabled = nullptr) {
    KeepFilter::BindList(list, &GameSettingData::treasureAutoSetting, choice, box, enabled);
  };
  bind(qualityList, &Setting::quality);
  bind(rateList, &Setting::secondaryAttribute1, attributeBox, &Setting::isEnable1);
  bind(resistanceList, &Setting::tertiaryAttribute1, attributeBox, &Setting::isEnable1);
  bind(skillList, &Setting::skillIndex, skillBox, &Setting::isEnableCombination);

  RestoreBoxes();
  accelerationBox->OnChange([this](bool) { RequireCard(); });
  KeepFilter::OnAnyChange(node, [this] { ShowSummary(); });
  Shows(EVENT_PURCHASE_RIGHT_CARD_FOREVER_BUY, [this] { ShowCardTexts(); });
  ShowSummary();
}

void MinecavesAutoUIView::FillOptions() {
  qualityList->SetOptions(KeepFilter::QualityOptions(1, TreasureData::kQualities));
  rateList->SetOptions(KeepFilter::RateOptions());
  resistanceList->SetOptions(KeepFilter::ResistanceOptions());

  // A skill's place in the list is its id.
  std::vector<std::string> skills{Localize("CharacterAttributes/any")};
  for (auto& skill : ConfigManager::Instance().GetList<TreasureSkillConfig>())
    skills.push_back(Mine::SkillName(skill->Id));
  skillList->SetOptions(std::move(skills));
}

void MinecavesAutoUIView::RestoreBoxes() {
  auto& setting = Mine::AutoSetting();
  attributeBox->SetOnSilently(setting.isEnable1);
  skillBox->SetOnSilently(setting.isEnableCombination);
  powerBox->SetOnSilently(setting.isPowerUpChecked);
  accelerationBox->SetOnSilently(setting.isAccerlationChecked && Player().GotLifelongCard);
  orBox->SetOnSilently(setting.isPowerUpCheckedOr);
}

void MinecavesAutoUIView::ShowSummary() {
  KeepFilter::UpdateAndOr(powerBox->IsOn() && attributeBox->IsOn(), andBox, orBox);
  std::string kept =
      KeepFilter::Describe({.quality = qualityList,
                            .power = powerBox,
                            .either = orBox,
                            .wish = KeepFilter::WishOf(attributeBox, rateList, resistanceList),
                            .skillBox = skillBox,
                            .skill = skillList});
  summary->SetText(
      Localize(accelerationBox->IsOn() ? "Mine/auto_summary_fast" : "Mine/auto_summary", kept));
}

void MinecavesAutoUIView::RequireCard() {
  if (Player().GotLifelongCard) return;
  accelerationBox->SetOnSilently(false);
  StoreBoxes();
  Close();
  BackpackPropsGuideUIView::OpenPrivileges("Lifetime Card");
  Toast::Show("Mine/please_buy", Cards::NameOf(Cards::kFirstLifelong));
}

void MinecavesAutoUIView::ShowCardTexts() {
  bool hasCard = Player().GotLifelongCard;
  KeepFilter::ShowNeed(
      accelerationBox, txtRight,
      hasCard ? "" : Localize("Common/feature_open_require", Cards::NameOf(Cards::kFirstLifelong)));
  txtMultiple->node->SetActive(hasCard);
  int32_t digs = TreasureData::DigsAtOnce(Player().LifelongCardLevel);
  txtMultiple->SetText(Localize(digs > 1 ? Format("Common/treasure_{0}_multi_consume_des", digs)
                                         : "Common/treasure_multi_consume_des"));
}

void MinecavesAutoUIView::StoreBoxes() {
  SettingDataManager::Change([this](GameSettingData& all) {
    auto& setting = *all.treasureAutoSetting;
    setting.isEnable1 = attributeBox->IsOn();
    setting.isEnableCombination = skillBox->IsOn();
    setting.isPowerUpChecked = powerBox->IsOn();
    setting.isAccerlationChecked = accelerationBox->IsOn();
    setting.isPowerUpCheckedAnd = andBox->IsOn();
    setting.isPowerUpCheckedOr = orBox->IsOn();
  });
}

void MinecavesAutoUIView::Commit() {
  StoreBoxes();
  Events.Raise(EVENT_MINECAVES_MAP_AUTO_DIG);
  Close();
}
