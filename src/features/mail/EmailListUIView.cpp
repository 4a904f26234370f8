#include "features/mail/EmailListUIView.h"

#include <algorithm>
#include <utility>

#include "features/mail/MailDots.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Times.h"
#include "net/Asker.h"
#include "net/commands/Bag.h"
#include "records/Mail.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(EmailListItem)
SCREEN_SOURCE(EmailListUI)

void EmailListItem::Show(const Ptr<EmailData>& mail) {
  TitleText->SetText(Texts::Literal(mail->Title));
  // A mail may have no end, and by the device's clock one that is still there may have expired.
  int64_t left = mail->ExpirationTime - Time::UnixSeconds();
  timeLeft->SetActive(left > 0);
  TimeText->SetText(Localize("Common/usage_remain", Utils::GetTimeFormat(left)));
  bool isRead = Mail::IsRead(*mail);
  UnReadIcon->SetActive(!isRead);
  UnRead->SetActive(!isRead);
  HasReadIcon->SetActive(isRead);
  Got->SetActive(Mail::IsClaimed(*mail));
  TipsMask->SetActive(Mail::NeedsAttention(*mail));
  Group->node->SetActive(!mail->Props.empty());
  Group.Show(MailAttachment::AllOf(*mail));
}

void EmailListUIView::OnStart() {
  auto reload = [view = Ref(this)] { OnReceiveChange(view); };
  AddGlobalEvent(GameEventDef::EVENT_EMAIL_RECEIVE_CHANGE, reload);
  ReceiveAllBtn->OnClick([reload] { Commands::ReceiveMailAll(reload); });
  DeleteReadBtn->OnClick([reload] { Commands::DelReadMail(reload); });
  list.OnTap([this](const Ptr<EmailData>& mail) { OpenMail(mail); });
  Asks(reload);
  Utils::RepeatInvoke(this, [this] { ShowTime(); }, 1);
}

// The times left run on. Whether a mail goes at the end of its time is for the server to say.
void EmailListUIView::ShowTime() {
  list.Refresh();
  int64_t now = Time::UnixSeconds(), before = std::exchange(timeShown, now);
  bool hasOneEnded = std::ranges::any_of(list.Records(), [=](auto& mail) {
    return mail->ExpirationTime > before && mail->ExpirationTime <= now;
  });
  if (!hasOneEnded) return;
  AskedBy poll(Asker::Poll);
  OnReceiveChange(this);
}

void EmailListUIView::OnReceiveChange(Ref<EmailListUIView> view) {
  int32_t load = view ? ++view->latestLoad : 0;
  Commands::ReadMyMailBox([view, load](const List<Ptr<EmailData>>& mails) {
    if (view && view->latestLoad != load) return;
    if (view) view->Draw({mails.begin(), mails.end()});
    if (!mails.IsNone()) MailLogic::Count();
  });
}

void EmailListUIView::Draw(const std::vector<Ptr<EmailData>>& mails) {
  NoEmail->SetActive(mails.empty());
  list->node->SetActive(!mails.empty());
  ReceiveAllBtn->SetInteractable(
      std::ranges::any_of(mails, [](auto& mail) { return Mail::CanClaim(*mail); }));
  DeleteReadBtn->SetInteractable(
      std::ranges::any_of(mails, [](auto& mail) { return Mail::IsDone(*mail); }));
  CurEmailText->SetText(Localize("Common/current_email", mails.size()));
  list.Show(mails);
}

void EmailListUIView::OpenMail(const Ptr<EmailData>& mail) {
  UIManager::Instance().Open<EmailDetailUIContext>(mail->Id)->OnViewCreated(
      this, [this](EmailDetailUIView* detail) {
        detail->OnChange = [view = Ref(this)] { OnReceiveChange(view); };
      });
}

void EmailListUIView::refreshUI(const Ptr<EmailData>& newData) {
  auto mails = list.Records();
  std::ranges::replace_if(mails, [&](auto& mail) { return mail->Id == newData->Id; }, newData);
  Draw(mails);
}

void EmailListUIView::DeleteUI(const Ptr<EmailData>& deleteData) {
  auto mails = list.Records();
  std::erase_if(mails, [&](auto& mail) { return mail->Id == deleteData->Id; });
  Draw(mails);
}
