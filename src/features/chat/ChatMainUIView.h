#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "features/chat/ChatManager.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/Tabs.h"

class EmojiItem : public ElementHost {
  COMPONENT(EmojiItem, ElementHost)
 public:
  struct Emoji {
    std::string name;
    const std::string& RowId() const { return name; }
  };
  void Show(const Emoji& emoji) { node->Get<Image>()->SetSprite(emoji.name); }
};

// Shows one room at a time, with the box to write in and the emojis.
class ChatMainUIView : public UIView {
  COMPONENT(ChatMainUIView, UIView)
 public:
  void SwitchTab(ChatTypeEnum index) { tabs->SetSelectedIndex(index); }
  void ScrollToBottom();
  void ScrollToTop();
  bool OnCloseTap() override;

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  void LeaveGuildRoom();
  void BuildEmojiPanel();
  void TabBtnClick(ChatTypeEnum index);
  void ShowItems();
  void DrawItems();
  void ShowNewItems(const ChatMessages& filed);
  // Draws those of the messages that belong to the room that is shown.
  void AddRows(const ChatMessages& messages);
  Routine ScrollToBottomAnim();
  void SendBtnClick();
  void oneEmojiBtnClick(const std::string& name);

  ChatTypeEnum room = ChatTypeWrold;
  int64_t preMsgTime = 0;  // of the last message that was drawn
  int32_t shownCooldown = 0;
  bool hasSubmitted = false;  // the field is about to lose the focus by Enter

  Element<TabBarGroup> tabs{this, "tabs"};
  Element<Node> GuildBtn{this, "GuildBtn"}, SendBox{this, "SendBox"}, silence{this, "silence"};
  Element<Text> ChatName{this, "ChatName"}, sendLabel{this, "sendLabel"};
  Element<ScrollView> page{this, "ChatScrollView"};
  Element<TextInput> ChatInputField{this, "ChatInputField"};
  Element<Button> SendBtn{this, "SendBtn"}, EmojiBtn{this, "EmojiBtn"};
  Element<Button> emojiPanel{this, "ChatEmojiView"};
  ListOf<EmojiItem> emojis{this, "ChatEmojiScrollView"};
};
SCREEN(ChatMainUI)
