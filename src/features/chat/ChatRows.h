#pragma once

#include "features/avatars/RoleDetailManager.h"
#include "features/chat/ChatTexts.h"

struct HttpReply;

// The time above a message, or a mere gap.
class ChatTimeView : public ElementHost {
  COMPONENT(ChatTimeView, ElementHost)
 public:
  void SetTimeText(int64_t preTimestamp, int64_t inputTimestamp);
  void hideTime();

 private:
  Element<Text> TimeText{this, "TimeText"};
};

// The row of a message. Its view file lays it out, so it is as high as its content.
class ChatRow : public ElementHost {
  COMPONENT_BASE(ChatRow, ElementHost)
 public:
  // Adds the row that suits the message to a page.
  static void Add(const ChatMessageItem& item, Node* page);

 protected:
  virtual void setContent(const ChatMessageItem& item) = 0;

 private:
  void ShowSender(const ChatMessageItem& item);

  // A system text has no sender.
  Element<Text> RoleNameText{this, "RoleNameText", true}, TitleText{this, "TitleText", true};
  Element<RoleDetailManager> Avatar{this, "Avatar", true};
  Element<WornTitle> wornTitle{this, "wornTitle", true};
};

// As wide as its longest line.
class BubbleText : public Text {
  COMPONENT(BubbleText, Text, widest)
 protected:
  float OnMeasure(int axis) override;

 private:
  float widest = 560;  // before it wraps
};

// A text in a bubble. What another player wrote can be translated.
class ChatTextView : public ChatRow {
  COMPONENT(ChatTextView, ChatRow)
 protected:
  void setContent(const ChatMessageItem& item) override;

 private:
  void TranslateText();
  void ApplyTranslation(const HttpReply& reply);
  void ShowTranslation(bool shown);

  std::string written;
  bool isTranslated = false;

  Element<Text> ContentText{this, "ContentText"}, translateText{this, "translateText", true};
  Element<Button> translateBtn{this, "translateBtn", true},
      translateBtnBack{this, "translateBtnBack", true};
};

class ChatEmojiItemView : public ChatRow {
  COMPONENT(ChatEmojiItemView, ChatRow)
 protected:
  void setContent(const ChatMessageItem& item) override { EmojiImg->SetSprite(item.MsgContent); }

 private:
  Element<Image> EmojiImg{this, "EmojiImg"};
};

// A privilege card that somebody has bought, with the way to the shop's cards.
class ChatRightCardView : public ChatRow {
  COMPONENT(ChatRightCardView, ChatRow)
 protected:
  void setContent(const ChatMessageItem& item) override;

 private:
  Element<Image> card{this, "card"};
  Element<Text> cardName{this, "cardName"};
  Element<Button> GoBtn{this, "GoBtn", true};
};
