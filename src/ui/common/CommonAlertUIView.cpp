#include "ui/common/CommonAlertUIView.h"

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Format.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"
#include "ui/common/NetLoadingUI.h"

SCREEN_SOURCE(CommonAlertUI)
SCREEN_SOURCE(CommonBuyAlertUI)

namespace {

// Who can't pay the price is led to where the item is found.
void Confirm(const AlertArguments& question) {
  bool canPay = question.costId == 0 || GetPropsCountIsMeet(question.costId, question.cost, true);
  if (canPay && question.onConfirm) question.onConfirm();
}

}  // namespace

void AskUnlessSilenced(const AlertArguments& question) {
  if (SettingDataManager::Instance().IsSilenced(question.saveKey)) return Confirm(question);
  if (question.costId != 0) {
    UIManager::Instance().Open<CommonBuyAlertUIContext>(question);
  } else {
    UIManager::Instance().Open<CommonAlertUIContext>(question);
  }
}

void CommonAlertUIView::OnShow(AlertArguments question) {
  alert = std::move(question);
  txtContent->SetSprites(alert.sprites);
  txtContent->SetText(alert.content);
  auto replace = [](Text* label, const std::string& text) {
    if (!text.empty()) label->SetText(text);
  };
  replace(txtTitle, alert.title);
  replace(txtCancel, alert.cancel);
  replace(txtConfirm, alert.confirm);
  tglNoTips->node->SetActive(!alert.saveKey.empty());
}

void CommonAlertUIView::OnStart() {
  btnCancel->OnClick([this] { Answer(alert.onCancel); });
  btnConfirm->OnClick([this] {
    if (!alert.saveKey.empty() && tglNoTips->IsOn())
      SettingDataManager::Instance().Silence(alert.saveKey);
    Answer([this] { Confirm(alert); });
  });
}

void CommonAlertUIView::Answer(const std::function<void()>& action) {
  if (action) NetLoadingUI::RunFor(Context->Opener(), action);
  Close();
}

bool CommonAlertUIView::OnCloseTap() {
  Answer(alert.onClose);
  return true;
}

void CommonBuyAlertUIView::OnShow(AlertArguments question) {
  CommonAlertUIView::OnShow(std::move(question));
  int64_t owned = DataManager::Instance().GetPropsCount(alert.costId);
  txtCost->SetText(Format("{0}/{1}", Utils::NumberToString(owned), alert.cost));
  if (owned < alert.cost) txtCost->SetColor(GetValue<Color>("tooDear"));
  if (auto& price = Lookup<PropsConfig>(alert.costId)) imgCost->SetSprite(price->Icon);
  if (auto& bought = Lookup<PropsConfig>(alert.targetId)) imgReplace->SetSprite(bought->Icon);
}
