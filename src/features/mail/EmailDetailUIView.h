#pragma once

#include "features/backpack/ItemCells.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

struct EmailData;

// The cell of one attachment.
class MailAttachment : public ElementHost {
  COMPONENT(MailAttachment, ElementHost)
 public:
  struct Content {
    int32_t itemId;
    int64_t count;
    bool isClaimed;
  };
  static std::vector<Content> AllOf(const EmailData& mail);

  void Show(const Content& content);

 private:
  Element<BackpackGoodsItem> goods{this, "goods"};
};

// One mail, to be read, claimed and deleted. It closes when the server no longer has it.
class EmailDetailUIView : public UIView {
  COMPONENT(EmailDetailUIView, UIView)
 public:
  // Runs when the mailbox has changed, even if the screen has closed by then.
  std::function<void()> OnChange;

 protected:
  void OnShow(std::string mailId) { id = std::move(mailId); }
  void OnStart() override;

 private:
  void Load();
  void Show(const Ptr<EmailData>& mail);
  void ReadRequest();
  void updateUI();
  void ReceiveBtnClick();
  void DeleteBtnClick();

  std::string id;
  Ptr<EmailData> data;

  Element<Text> TitleText{this, "TitleText"}, ContentText{this, "ContentText"},
      SenderText{this, "SenderText"}, SendTimeText{this, "SendTimeText"};
  Element<Node> attachmentArea{this, "PropsUI"};
  ListOf<MailAttachment> attachments{this, "attachments"};
  Element<Button> ReceiveBtn{this, "ReceiveBtn"}, DeleteBtn{this, "DeleteBtn"};
};
SCREEN(EmailDetailUI)
