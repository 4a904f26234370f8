#include "features/mail/EmailDetailUIView.h"

#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Times.h"
#include "net/commands/Bag.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Mail.h"

COMPONENT_SOURCE(MailAttachment)
SCREEN_SOURCE(EmailDetailUI)

std::vector<MailAttachment::Content> MailAttachment::AllOf(const EmailData& mail) {
  std::vector<Content> all;
  for (auto& item : mail.Props) all.push_back({item->Id, item->Count, Mail::IsClaimed(mail)});
  return all;
}

void MailAttachment::Show(const Content& content) {
  goods->SetGoods(Lookup<PropsConfig>(content.itemId), content.count,
                  {.isShowMask = content.isClaimed});
}

void EmailDetailUIView::OnStart() {
  if (!data) return;
  ReceiveBtn->OnClick([this] { ReceiveBtnClick(); });
  DeleteBtn->OnClick([this] { DeleteBtnClick(); });
  ReadRequest();
  updateUI();
}

void EmailDetailUIView::ReadRequest() {
  if (Mail::IsRead(*data)) return;
  Commands::ReadMail(data->Id, [action = ReadAction](const Ptr<EmailData>& mail) {
    if (action) action(mail);
  });
}

void EmailDetailUIView::updateUI() {
  TitleText->SetText(Texts::Literal(data->Title));
  ContentText->SetText(Texts::Literal(data->Content));
  SenderText->SetText(Localize("Common/labelled", Localize("Common/sender"),
                               Texts::Literal(data->FromManagerName)));
  SendTimeText->SetText(Utils::GetTimeStringWithFormat(data->CreatedTime, "yyyy/MM/dd"));
  attachmentArea->SetActive(!data->Props.empty());
  attachments.Show(MailAttachment::AllOf(*data));
  bool canClaim = Mail::CanClaim(*data);
  ReceiveBtn->node->SetActive(canClaim);
  DeleteBtn->node->SetActive(!canClaim);
}

void EmailDetailUIView::ReceiveBtnClick() {
  auto onClaimed = [view = Ref(this), action = ReceiveAction](const Ptr<EmailData>& mail) {
    if (view && mail) {
      view->data = mail;
      view->updateUI();
    }
    if (action) action(mail);
  };
  Commands::ReceiveMail(data->Id, onClaimed);
}

void EmailDetailUIView::DeleteBtnClick() {
  Commands::DelMail(data->Id, [view = Ref(this), action = DeleteAction, mail = data] {
    if (action) action(mail);
    if (view) view->Close();
  });
}
