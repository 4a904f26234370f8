/*
 * Shows the latest chat message in a strip and opens the chat on that message's room. New messages
 * arrive as events, and resetUI draws those meant for this player and remembers them in shown.
 * When guild membership changes, a message the player may no longer see gives way to the latest of
 * the world room. Texts too wide for their label are cut and end in an ellipsis.
 */
#include <utility>

#include "data/DataManager.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "features/chat/ChatManager.h"
#include "features/chat/ChatTexts.h"
#include "foundation/utils/Localize.h"
#include "ui/UIContext.h"

namespace {

// Shows as much of a text as fits on one line of that width.
void ShowShortened(Text& label, float room, std::string text) {
  // The text has to fit on one line, so line breaks become spaces before it is measured.
  std::ranges::replace(text, '\n', ' ');
  auto tryToShow = [&](const std::string& shown) {
    label.SetText(shown);
    return label.PreferredSize().x <= room;
  };
  if (tryToShow(text)) return;

  // Collects the byte offsets where a cut splits no letter. They come from the label's layout, so
  // this must run while the label still holds the full text, before the first cut is tried.
  std::vector<size_t> cuts;
  for (size_t at = 0; at < text.size(); at = label.Laid().NextLetter(at)) cuts.push_back(at);
  auto tryToCutAt = [&](size_t cut) {
    std::string_view kept = Utf8::Trim(std::string_view(text).substr(0, cut));
    return tryToShow(std::string(kept) + Localize("Common/ellipsis"));
  };
  // A binary search, which relies on shorter cuts fitting whenever longer ones do. The cut at 0,
  // the ellipsis alone, is not tested but serves as the fallback. With cuts 0, 1, 2, 3 of which 1
  // and 2 fit, tooLong points at 3 and the cut at 2 is used.
  auto tooLong = std::partition_point(cuts.begin() + 1, cuts.end(), tryToCutAt);
  // The search may have ended on a try that was too long, so the chosen cut is set once more.
  tryToCutAt(*(tooLong - 1));
}

// Gives an empty text for other message types and when the table has no entry. A Privilege of 2
// looks up "2_purchased".
std::string AnnouncementOf(const ChatMessageItem& item) {
  if (ChatMessageType(item.MsgType) != ChatMessageType::CardBought) return "";
  return Texts::Find("Chat", Format("{0}_purchased", item.Privilege)).value_or("");
}

// The strip on the main screen: shows the latest message of the world or the guild, and opens the
// chat screen on its room.
class ChatEnterView : public UIView {
  COMPONENT(ChatEnterView, UIView)
 protected:
  void OnStart() override {
    if (!DataManager::Instance().ShowPurchaseEntrance) node->SetActive(false);
    chatBtn->OnClick([this] { chatBtnClick(); });
    AddGlobalEvent(GameEventDef::EVENT_CHAT_ADD,
                   [this](const Ptr<ChatMessageItem>& item) { resetUI(item); });

    auto& chat = ChatManager::Instance();
    // Sorted first, so that the last item is the latest one.
    chat.SortAllItems();
    if (!chat.AllItems().empty()) shown = chat.AllItems().back();
    Shows(GameEventDef::EVENT_UNION_EXIST, [this] { RefreshUIWhenUnionExist(); });
  }

 private:
  // With no message shown, the chat opens on the world room.
  void chatBtnClick() {
    ChatManager::Instance().openChatMainUI(shown ? ChatManager::GetRoomIndex(shown->RoomId)
                                                 : ChatTypeWrold);
  }

  void RefreshUIWhenUnionExist() {
    auto& world = ChatManager::Instance().MessagesOf(ChatTypeWrold);
    // The shown message can come from a guild the player has left.
    if (shown && !ChatManager::IsForPlayer(*shown)) shown = world.empty() ? nullptr : world.back();
    shown ? resetUI(shown) : clearUI();
  }

  void resetUI(const Ptr<ChatMessageItem>& item) {
    // A message for others leaves the strip as it is, with the previous one still shown.
    if (!ChatManager::IsForPlayer(*item)) return;
    shown = item;
    size_t room = size_t(ChatManager::GetRoomIndex(item->RoomId));
    channelText->SetText(
        Localize("Common/as_tag", Texts::Get("Common", ChatManager::chatNames[room])));

    Chat::Look look = Chat::LookOf(*item);
    EmojiMessageObject->SetActive(look == Chat::Look::Emoji);
    contentlText->node->SetActive(look != Chat::Look::Emoji);
    std::string sender = Texts::Literal(item->SenderName);
    if (look == Chat::Look::Emoji) {
      constexpr float kGap = 8;
      // The name gets what the emoji and the gap leave: of a width of 300 with an emoji of 40,
      // that is 300 - 40 - 8 = 252.
      float room = EmojiMessageObject->Size().x - EmojiImg->node->Size().x - kGap;
      ShowShortened(*RoleText.Get(), room, Localize("Common/labelled", sender, ""));
      EmojiImg->SetSprite(item->MsgContent);
    } else if (look == Chat::Look::SystemText) {
      // System texts appear without a sender.
      ShowContent(Chat::GetSystemString(*item));
    } else {
      std::string said =
          look == Chat::Look::Text ? Texts::Literal(item->MsgContent) : AnnouncementOf(*item);
      ShowContent(Localize("Common/labelled", sender, said));
    }
  }

  void ShowContent(std::string text) {
    ShowShortened(*contentlText.Get(), contentlText->node->Size().x, std::move(text));
  }

  // Forgetting the message also makes the next click open the world room.
  void clearUI() {
    shown = nullptr;
    channelText->SetText("");
    contentlText->SetText("");
    EmojiMessageObject->SetActive(false);
  }

  Ptr<ChatMessageItem> shown;

  Element<Button> chatBtn{this, "chatBtn"};
  Element<Text> channelText{this, "channelText"}, contentlText{this, "contentlText"},
      RoleText{this, "RoleText"};
  Element<Node> EmojiMessageObject{this, "EmojiMessageObject"};
  Element<Image> EmojiImg{this, "EmojiImg"};
};
COMPONENT_SOURCE(ChatEnterView)

}  // namespace
