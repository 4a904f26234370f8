/*
 * Runs the chat screen, which shows one room at a time. Choosing a tab redraws the room from
 * ChatManager's messages, while newly filed messages are only appended. Both go through AddRows,
 * which filters by room and carries the time of the last drawn message from one call to the next.
 * Sending goes through ChatManager, whose outcome decides whether the input field is cleared.
 * OnFrame keeps the text length, the send button and the cooldown label up to date.
 */
#include "features/chat/ChatMainUIView.h"

#include "data/DataManager.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Views.h"
#include "features/chat/ChatRows.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(EmojiItem)
SCREEN_SOURCE(ChatMainUI)

namespace {

// Each message has two rows. While the player reads further up, more of them are kept, because
// removing the first ones would move what is being read.
constexpr int kMostRows = 60, kMostRowsWhileReading = 400;
// In scroll position, where 0 is the bottom and 1 the top.
constexpr float kNearBottom = 0.05f;

}  // namespace

void ChatMainUIView::OnStart() {
  SendBtn->OnClick([this] { SendBtnClick(); });
  ChatInputField->OnSubmit([this](const std::string&) {
    SendBtnClick();
    hasSubmitted = true;
  });
  // Enter takes the focus from the field, but the player may write on.
  ChatInputField->OnEndEdit([this](const std::string&) {
    // The flag is cleared as it is read, so the focus returns only after Enter and not when the
    // player leaves the field in another way.
    if (std::exchange(hasSubmitted, false)) ChatInputField->Focus();
  });
  tabs->OnChange([this](int32_t index) { TabBtnClick(ChatTypeEnum(index)); });
  AddGlobalEvent(GameEventDef::EVENT_CHAT_FILED,
                 [this](const ChatMessages& filed) { ShowNewItems(filed); });
  AddGlobalEvent(GameEventDef::EVENT_CHAT_NOT_SENT, [this](const std::string& typed) {
    // A text that could not be sent comes back, unless the player has already begun a new one.
    if (ChatInputField->GetText().empty()) ChatInputField->SetText(typed);
  });
  AddGlobalEvent(GameEventDef::EVENT_UNION_EXIST, [this] { LeaveGuildRoom(); });
  AddGlobalEvent(GameEventDef::EVENT_UNION_JOIN_SUCCESS, [this] { GuildBtn->SetActive(true); });
  BuildEmojiPanel();

  bool hasGuild = !Player().UnionId.empty();
  GuildBtn->SetActive(hasGuild);
  ChatTypeEnum first = ChatManager::Instance().selectedIndexFromEnterView;
  // The chat may have been asked to open on the guild room, which a player without a guild cannot
  // use.
  SwitchTab(first == ChatTypeGuild && !hasGuild ? ChatTypeSystem : first);
  // The times tell how many days ago a message came.
  AddGlobalEvent(GameEventDef::EVENT_NEW_DAY, [this] { DrawItems(); });
}

void ChatMainUIView::LeaveGuildRoom() {
  GuildBtn->SetActive(false);
  // A player reading another room stays there.
  if (room == ChatTypeGuild) SwitchTab(ChatTypeWrold);
}

void ChatMainUIView::BuildEmojiPanel() {
  EmojiBtn->OnClick([this] { emojiPanel->node->SetActive(!emojiPanel->node->ActiveSelf()); });
  emojiPanel->OnClick([this] { emojiPanel->node->SetActive(false); });
  std::vector<EmojiItem::Emoji> all;
  for (int i = 0; i < Chat::kEmojiCount; ++i) all.push_back({Chat::EmojiName(i)});
  emojis.OnTap([this](const EmojiItem::Emoji& emoji) { oneEmojiBtnClick(emoji.name); });
  emojis.Show(all);
}

// The emojis lie above the window, so going back leaves them first.
bool ChatMainUIView::OnCloseTap() {
  if (!emojiPanel->node->ActiveSelf()) return UIView::OnCloseTap();
  emojiPanel->node->SetActive(false);
  return true;
}

void ChatMainUIView::OnFrame() {
  auto& typed = ChatInputField->GetText();
  // The limit counts UTF-16 units, not bytes, so the cut is made in the same unit.
  if (Utf8::Length16(typed) > kLongestChatText) {
    ChatInputField->SetText(std::string(Utf8::Head16(typed, kLongestChatText)));
    Toast::Show("Common/character_limit", kLongestChatText);
  }
  int32_t cooldown = ChatManager::Instance().CDCount();
  SendBtn->node->Get<ButtonLook>()->ShowChosen(cooldown < 1 && !typed.empty());
  // The label changes only with the number: 3 after 3 returns here, 2 after 3 goes on. As
  // shownCooldown starts at 0, a first frame without a cooldown leaves the label alone.
  if (std::exchange(shownCooldown, cooldown) == cooldown) return;
  sendLabel->SetText(cooldown < 1 ? Localize("Common/send")
                                  : Localize("Common/cool_down", cooldown));
}

void ChatMainUIView::TabBtnClick(ChatTypeEnum index) {
  SendBox->SetActive(index != ChatTypeSystem);
  // Choosing the current tab again keeps the emojis open.
  if (index != room) emojiPanel->node->SetActive(false);
  room = index;
  ChatName->SetText(Texts::Get("Common", ChatManager::chatNames.at(size_t(room))));
  ShowItems();
}

void ChatMainUIView::DrawItems() {
  // The rows start anew, so the first time must not be compared with a message that is no longer
  // drawn.
  preMsgTime = 0;
  page->Content()->DestroyChildren();
  AddRows(ChatManager::Instance().MessagesOf(room));
}

void ChatMainUIView::ShowItems() {
  DrawItems();
  ScrollToBottom();
  Start(ScrollToBottomAnim());
}

void ChatMainUIView::ShowNewItems(const ChatMessages& filed) {
  Node* rows = page->Content();
  // Has to be measured before rows are added, as they change the height. Content shorter than the
  // window counts as being at the bottom.
  bool isAtBottom = page->Position().y <= kNearBottom || rows->Size().y <= page->node->Size().y;
  int before = rows->ChildCount();
  AddRows(filed);
  // Nothing was for this room, so neither trim nor scroll.
  if (rows->ChildCount() == before) return;
  // The oldest rows go first: 60 rows hold 30 messages, 400 hold 200. The loop ends only because
  // Destroy lowers ChildCount at once.
  while (rows->ChildCount() > (isAtBottom ? kMostRows : kMostRowsWhileReading))
    rows->Child(0)->Destroy();
  if (!isAtBottom) return;
  ScrollToBottom();
  Start(ScrollToBottomAnim());
}

void ChatMainUIView::AddRows(const ChatMessages& messages) {
  ChatMessages shown;
  for (auto& message : messages)
    if (ChatManager::GetRoomIndex(message->RoomId) == room && ChatManager::IsForPlayer(*message))
      shown.push_back(message);

  Node* rows = page->Content();
  for (auto& message : shown) {
    // Skipped before its time row is made, so no time stands without a message and preMsgTime
    // keeps to what was drawn.
    if (Chat::IsBlank(*message)) continue;
    auto* time = Views::Make("ChatTimeView", rows)->Get<ChatTimeView>();
    time->SetTimeText(preMsgTime, message->MsgTime);
    preMsgTime = message->MsgTime;
    ChatRow::Add(*message, rows);
  }
  silence->SetActive(rows->ChildCount() == 0);
}

void ChatMainUIView::ScrollToBottom() {
  // Stops a scroll in progress, which could otherwise carry the page away from the new position.
  page->Stop();
  page->SetPosition(1, 0);
}

void ChatMainUIView::ScrollToTop() {
  page->Stop();
  page->SetPosition(1, 1);
}

// Scrolls again after 0.05 and 0.15 seconds, so that rows whose height settles late still end at
// the bottom.
Routine ChatMainUIView::ScrollToBottomAnim() {
  co_await Seconds(0.05);
  ScrollToBottom();
  co_await Seconds(0.1);
  ScrollToBottom();
}

void ChatMainUIView::SendBtnClick() {
  auto outcome = ChatManager::Instance().SendText(ChatInputField->GetText(), room,
                                                  WhileOpen([this] { ScrollToBottom(); }));
  // Kept leaves the text in the field for another try; after any other outcome it is cleared.
  if (outcome != ChatManager::Outcome::Kept) ChatInputField->SetText("");
}

// Unlike SendBtnClick, a sent emoji leaves the typed text alone, and only Discarded clears it. The
// panel closes only when the emoji was sent, so after another outcome the player can choose again.
void ChatMainUIView::oneEmojiBtnClick(const std::string& name) {
  auto outcome = ChatManager::Instance().SendEmoji(name, room);
  if (outcome == ChatManager::Outcome::Discarded) ChatInputField->SetText("");
  if (outcome != ChatManager::Outcome::Sent) return;
  emojiPanel->node->SetActive(false);
  ScrollToBottom();
}
