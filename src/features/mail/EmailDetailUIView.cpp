#include "features/mail/EmailDetailUIView.h"

#include <utility>

#include "data/DataManager.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "net/Asker.h"
#include "net/commands/Bag.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Mail.h"
#include "records/Player.h"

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
  ReceiveBtn->OnClick([this] { ReceiveBtnClick(); });
  DeleteBtn->OnClick([this] { DeleteBtnClick(); });
  // The list has loaded the mails already.
  if (auto known = FirstWith(&EmailData::Id, id, Player().EmailData)) Show(known);
  Asks(AsPoll([this] { Load(); }));
}

void EmailDetailUIView::Load() {
  Commands::ReadMyMailBox(WhileOpen([this](const List<Ptr<EmailData>>& mails) {
    if (auto mail = FirstWith(&EmailData::Id, id, mails)) return Show(mail);
    CloseAsGone();
  }));
}

void EmailDetailUIView::Show(const Ptr<EmailData>& mail) {
  bool isFirst = !std::exchange(data, mail);
  updateUI();
  if (isFirst) ReadRequest();
}

void EmailDetailUIView::ReadRequest() {
  if (Mail::IsRead(*data)) return;
  Commands::ReadMail(id, [onChange = OnChange] {
    if (onChange) onChange();
  });
}

void EmailDetailUIView::updateUI() {
  TitleText->SetText(Texts::Literal(data->Title));
  ContentText->SetText(Texts::Literal(data->Content));
  SenderText->SetText(Localize("Common/labelled", Localize("Common/sender"),
                               Texts::Literal(data->FromManagerName)));
  SendTimeText->SetText(Utils::DateText(Utils::ConvertToDateTime(data->CreatedTime)));
  attachmentArea->SetActive(!data->Props.empty());
  attachments.Show(MailAttachment::AllOf(*data));
  bool canClaim = Mail::CanClaim(*data);
  ReceiveBtn->node->SetActive(canClaim);
  DeleteBtn->node->SetActive(!canClaim);
}

void EmailDetailUIView::ReceiveBtnClick() {
  auto show = WhileOpen([this](const Ptr<EmailData>& mail) {
    if (mail) Show(mail);
  });
  Commands::ReceiveMail(id, [show, onChange = OnChange](const Ptr<EmailData>& mail) mutable {
    show(mail);
    if (onChange) onChange();
  });
}

void EmailDetailUIView::DeleteBtnClick() {
  auto close = WhileOpen([this] { Close(); });
  Commands::DelMail(id, [close, onChange = OnChange]() mutable {
    close();
    if (onChange) onChange();
  });
}
