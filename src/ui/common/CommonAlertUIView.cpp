/*
 * Asks the player to confirm something, with or without a price, and runs the callback that fits
 * the answer. AskUnlessSilenced either confirms on the spot or opens one of three screens, whose
 * views build on each other: the plain question, the price, and the video. The confirm button
 * starts Confirm, which looks for a risen price, and Agree then closes the dialog and checks the
 * funds before it acts. They all work on the `alert` stored by OnShow, so a raised cost is also
 * the one that is shown, checked and silenced.
 */
#include "ui/common/CommonAlertUIView.h"

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Acting.h"
#include "engine/base/Format.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"
#include "ui/common/NetLoadingUI.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"
#include "ui/widgets/OwnedText.h"

SCREEN_SOURCE(CommonAlertUI)
SCREEN_SOURCE(CommonBuyAlertUI)
SCREEN_SOURCE(WatchAdConfirmDialogUI)

namespace {

// A `costId` of 0 means that there is nothing to pay.
bool CanPay(const AlertArguments& question) {
  return question.costId == 0 || GetPropsCountIsMeet(question.costId, question.cost, true);
}

// A busy key or finger would pay at once for what has just come below it.
bool PaysBlindly(const AlertArguments& question) {
  return Acting::Now().isBlind && Props::IsPrecious(question.costId);
}

}  // namespace

UIContext* AskUnlessSilenced(const AlertArguments& question) {
  bool isSilenced = SettingDataManager::Instance().IsSilenced(question.saveKey, question.cost);
  if (isSilenced && !PaysBlindly(question)) {
    // Null is returned even if the player has too few, and then onConfirm isn't called.
    if (CanPay(question) && question.onConfirm) question.onConfirm();
    return nullptr;
  }
  auto& screens = UIManager::Instance();
  // This comes before the test of the price, as the video dialog shows a price too and would
  // otherwise never open for a question that has both.
  if (question.onVideo && WatchAdConfirmDialogUIView::HasVideos())
    return screens.Open<WatchAdConfirmDialogUIContext>(question);
  if (question.costId != 0) return screens.Open<CommonBuyAlertUIContext>(question);
  return screens.Open<CommonAlertUIContext>(question);
}

void CommonAlertUIView::OnShow(AlertArguments question) {
  alert = std::move(question);
  // Decided once, when the dialog opens. The button then checks each press anew, so one that isn't
  // blind still confirms.
  refusesKeys = PaysBlindly(alert);
  ShowContent();
  auto replace = [](Text* label, const std::string& text) {
    if (!text.empty()) label->SetText(text);
  };
  replace(txtTitle, alert.title);
  replace(txtCancel, alert.cancel);
  replace(txtConfirm, alert.confirm);
  replace(txtNoTips, alert.box);
  tglNoTips->node->SetActive(!alert.saveKey.empty() || alert.onBox);
  tglNoTips->SetOnSilently(alert.isBoxTicked);
}

void CommonAlertUIView::ShowContent() {
  txtContent->SetText(alert.contentNow ? alert.contentNow() : alert.content);
}

void CommonAlertUIView::DoUpdate() {
  // Leaves before `contentNow` is called, as that may rely on the asker.
  if (alert.asker.Expired()) return Close();
  if (alert.contentNow) ShowContent();
}

void CommonAlertUIView::OnStart() {
  if (btnCancel) btnCancel->OnClick([this] { CloseThen(alert.onCancel); });
  btnConfirm->OnClick([this] {
    if (!refusesKeys || !Acting::Now().isBlind) Start(Confirm());
  });
}

// A reply that is still under way may raise the price.
Routine CommonAlertUIView::Confirm() {
  if (alert.costNow) {
    btnConfirm->BeginWait();
    while (NetLoadingUI::IsWaiting()) co_await NextFrame();
    btnConfirm->EndWait();
    // With a shown cost of 100 and 150 from costNow, the dialog stays open with 150 and needs
    // another confirmation. A price that is equal or lower goes on to Agree, and `alert.cost`
    // stays as it was.
    if (int64_t cost = alert.costNow(); cost > alert.cost) {
      alert.cost = cost;
      ShowCost();
      Toast::Show("Common/price_risen");
      co_return;
    }
  }
  Agree();
}

void CommonAlertUIView::Agree() {
  // The alert and the tick are copied, so that the callback doesn't depend on the view that is
  // closing.
  CloseThen([alert = alert, isTicked = tglNoTips->IsOn()] {
    // With too few, the box isn't reported, the question isn't silenced and nothing is confirmed.
    if (!CanPay(alert)) return;
    if (alert.onBox) alert.onBox(isTicked);
    if (!alert.saveKey.empty() && isTicked)
      SettingDataManager::Instance().Silence(alert.saveKey, alert.cost);
    if (alert.onConfirm) alert.onConfirm();
  });
}

bool CommonAlertUIView::OnCloseTap() {
  CloseThen(alert.onClose);
  return true;
}

// The base must run first: it moves the question into `alert`, from which everything below reads.
void CommonBuyAlertUIView::OnShow(AlertArguments question) {
  CommonAlertUIView::OnShow(std::move(question));
  if (auto& price = Lookup<PropsConfig>(alert.costId)) imgCost->SetSprite(price->Icon);
  imgReplace->node->SetActive(alert.targetId != 0);
  if (alert.targetId != 0) imgReplace->SetSprite(Lookup<PropsConfig>(alert.targetId)->Icon);
  // The count may change while the dialog is open, and the colour and the button must follow.
  AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, alert.costId), [this] { ShowCost(); });
  ShowCost();
  ShowYouHave(txtOwned, alert.costId);
}

void CommonBuyAlertUIView::ShowCost() {
  txtCost->SetText(Utils::PriceToString(alert.cost));
  bool isPayable = DataManager::Instance().GetPropsCount(alert.costId) >= alert.cost;
  txtCost->SetColor(GetValue<Color>(isPayable ? "payable" : "tooDear"));
  btnConfirm->node->Get<ButtonLook>()->ShowPayable(isPayable);
}

void WatchAdConfirmDialogUIView::OnStart() {
  CommonBuyAlertUIView::OnStart();
  btnVideo->OnClick([this] {
    // The video outlasts the tap, so its reward goes through WhileOpen in case the dialog closes
    // in the meantime.
    auto reward = WhileOpen([this] { CloseThen(alert.onVideo); });
    if (!ShowVideo(reward)) Toast::Show("Common/ads_not_available");
  });
}
