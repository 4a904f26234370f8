#pragma once

#include "engine/base/Time.h"
#include "features/mail/EmailDetailUIView.h"

class EmailListItem : public ElementHost {
  COMPONENT(EmailListItem, ElementHost)
 public:
  void Show(const Ptr<EmailData>& mail);

 private:
  Element<Text> TitleText{this, "TitleText"}, TimeText{this, "TimeText"};
  Element<Node> UnReadIcon{this, "UnReadIcon"}, HasReadIcon{this, "HasReadIcon"},
      UnRead{this, "UnRead"}, Got{this, "Got"}, TipsMask{this, "TipsMask"},
      timeLeft{this, "timeLeft"};
  ListOf<MailAttachment> Group{this, "Group"};
};

// The mailbox. The server owns the mails, so every change is followed by loading them again.
class EmailListUIView : public UIView {
  COMPONENT(EmailListUIView, UIView)
 public:
  // Loads the mails and counts the red point, even if the view has closed meanwhile.
  static void OnReceiveChange(Ref<EmailListUIView> view);
  // These replace or remove the shown mail of the same id, without asking the server.
  void refreshUI(const Ptr<EmailData>& newData);
  void DeleteUI(const Ptr<EmailData>& deleteData);

 protected:
  void OnStart() override;

 private:
  void Draw(const std::vector<Ptr<EmailData>>& mails);
  void ShowTime();
  void OpenMail(const Ptr<EmailData>& mail);

  int32_t latestLoad = 0;
  int64_t timeShown = Time::UnixSeconds();

  ListOf<EmailListItem> list{this, "ScrollView"};
  Element<Node> NoEmail{this, "NoEmail"};
  Element<Text> CurEmailText{this, "CurEmailText"};
  Element<Button> ReceiveAllBtn{this, "ReceiveAllBtn"}, DeleteReadBtn{this, "DeleteReadBtn"};
};
SCREEN(EmailListUI)
