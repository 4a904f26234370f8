#include "features/backpack/RanameDialogUIView.h"

#include "data/DataManager.h"
#include "engine/base/Utf8.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "foundation/utils/BadWords.h"
#include "foundation/utils/Words.h"
#include "net/commands/Bag.h"
#include "records/Player.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"
#include "ui/widgets/OwnedText.h"

SCREEN_SOURCE(RanameDialogUI)

void RanameDialogUIView::OnShow(std::string cards) {
  if (!Utf8::ParseNumber(cards, count)) count = 0;
}

void RanameDialogUIView::OnStart() {
  ConfirmBtn->OnClick([this] { Confirm(); });
  // At 0 none may be left, or none has been done yet. Only the server knows.
  TimesLimitText->node->SetActive(Player().ModifyNameTimes > 0);
  TimesLimitText->SetText(Localize("Common/change_name_count_des", Player().ModifyNameTimes));
  ShowYouHave(txtOwned, Props::RenameCard);
  ShowCards(count > 0 ? count : Player().GetPropsCount(Props::RenameCard));
  AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, Props::RenameCard),
                 [this] { ShowCards(Player().GetPropsCount(Props::RenameCard)); });
}

void RanameDialogUIView::ShowCards(int64_t owned) {
  count = owned;
  RenameCardCountText->SetText(1);
  RenameCardCountText->SetColor(GetValue<Color>(count < 1 ? "colorShort" : "colorEnough"));
  ConfirmBtn->node->Get<ButtonLook>()->ShowPayable(count > 0);
}

void RanameDialogUIView::showMsg(const std::string& msg) {
  msgText->SetText(msg);
  msgText->node->SetActive(true);
}

std::string RanameDialogUIView::FindProblem(const std::string& typed) const {
  if (count == 0) return Localize("Common/rename_card_miss");
  if (typed.empty()) return Localize("Common/enter_name_des");
  if (Utf8::Length16(Utf8::Trim(typed)) > Utils::kLongestName)
    return Localize("Common/character_limit_des", Utils::kLongestName);
  if (!Utils::CheckCharacters(typed)) return Localize("Login/name_characters");
  return "";
}

void RanameDialogUIView::Confirm() {
  auto& typed = InputText->GetText();
  if (auto problem = FindProblem(typed); !problem.empty()) return Toast::ShowToast(problem);
  CheckBadWords(std::string(Utf8::Trim(typed)));
}

void RanameDialogUIView::CheckBadWords(const std::string& name) {
  ConfirmBtn->BeginWait();
  Start(BadWords::CheckName(name, [this, name](bool isAllowed) {
    ConfirmBtn->EndWait();
    isAllowed ? SaveNewName(name) : Toast::Show("Common/name_invalid_des");
  }));
}

void RanameDialogUIView::SaveNewName(const std::string& newName) {
  auto onRenamed = [view = Ref(this), action = NameChangedConfirm, newName] {
    if (action) action(newName);
    Toast::Show("Common/name_change_des");
    if (view) view->Close();
  };
  // The word check may have taken a while.
  Acting acting(Acting::Now().HoldingButton(ConfirmBtn.Get()));
  Commands::UseNameProps(Props::RenameCard, newName, onRenamed);
}
