#include "features/chat/ChatManager.h"

#include <algorithm>
#include <tuple>

#include "data/DataManager.h"
#include "engine/base/Language.h"
#include "engine/base/Time.h"
#include "engine/scene/Scene.h"
#include "features/chat/ChatMainUIView.h"
#include "features/chat/ChatTexts.h"
#include "foundation/BuildSettings.h"
#include "foundation/PersistentInstance.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/BadWords.h"
#include "foundation/utils/Words.h"
#include "net/commands/Chat.h"
#include "records/Player.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/common/ConsoleToScreen.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(ChatManager)

namespace {

constexpr size_t kMostInRoom = 31, kMostRecent = 6;
constexpr int64_t kCooldownSeconds = 10;

void MakeRoomIn(ChatMessages& messages, size_t most) {
  if (messages.size() >= most) messages.erase(messages.begin());
}

void SortByTime(ChatMessages& messages) {
  std::ranges::stable_sort(messages, {}, [](auto& message) { return message->MsgTime; });
}

// Not every server numbers its messages.
bool IsSame(const ChatMessageItem& one, const ChatMessageItem& other) {
  auto identity = [](auto& each) {
    return std::tie(each.Id, each.RoomId, each.MsgTime, each.MsgSender, each.MsgType,
                    each.MsgContent);
  };
  return identity(one) == identity(other);
}

// Removes what is held already. Equal messages of one batch stay apart, so each of those held
// stands for one of them.
void RemoveRepeated(ChatMessages& batch, ChatMessages held) {
  std::erase_if(batch, [&](auto& message) {
    auto same = std::ranges::find_if(held, [&](auto& each) { return IsSame(*each, *message); });
    if (same == held.end()) return false;
    held.erase(same);
    return true;
  });
}

bool IsFromPlayer(const ChatMessageItem& message) {
  auto& player = DataManager::Instance().ServerData;
  return player && message.MsgSender == player->RoleId;
}

// What guild mates write just now, and not the past that comes with the login.
bool IsNewsFromGuild(const Ptr<ChatMessageItem>& message) {
  constexpr int64_t kNewSeconds = 10;
  auto& player = DataManager::Instance().ServerData;
  return player && message->RoomId == player->UnionId && !IsFromPlayer(*message) &&
         message->MsgTime > Time::UnixSeconds() - kNewSeconds;
}

// Returns whether the message is one of the two commands of the log console.
bool RunConsoleCommand(const std::string& message) {
  std::string command = Language::Lower(message);
  bool opens = command == BuildSettings.showLogCommand;
  if (!opens && command != BuildSettings.stopLogCommand) return false;
  ShowLogConsole(opens);
  return true;
}

}  // namespace

ChatManager& ChatManager::Instance() { return PersistentInstance<ChatManager>("ChatManager"); }

void ChatManager::OnCreate() {
  auto& store = DataManager::Instance();
  store.ChatReceived.Add(WhileOpen([this](const auto& items) { setChatMessageItems(items); }));
  store.Dropped.Add(WhileOpen([this] { ClearData(); }));
}

ChatTypeEnum ChatManager::GetRoomIndex(const std::string& roomId) {
  if (roomId == kWorldRoomId) return ChatTypeWrold;
  return roomId == kSystemRoomId ? ChatTypeSystem : ChatTypeGuild;
}

bool ChatManager::IsForPlayer(const ChatMessageItem& message) {
  return GetRoomIndex(message.RoomId) != ChatTypeGuild || message.RoomId == Player().UnionId;
}

void ChatManager::setChatMessageItems(const List<Ptr<ChatMessageItem>>& items) {
  ChatMessages batch(items.begin(), items.end()), filed;
  // After a reconnect a server may send the past again.
  for (auto& room : rooms) RemoveRepeated(batch, room);
  SortByTime(batch);
  for (auto& message : batch) {
    if (File(message)) filed.push_back(message);
    if (IsFromPlayer(*message)) isAwaited = false;
  }
  if (std::ranges::any_of(filed, IsNewsFromGuild)) AudioManager::Instance().PlayNewsChime();
  Events.Raise(GameEventDef::EVENT_CHAT_FILED, filed);
  if (!allItems.empty()) Events.Raise(GameEventDef::EVENT_CHAT_ADD, allItems.back());
}

bool ChatManager::File(const Ptr<ChatMessageItem>& message) {
  MakeRoomIn(allItems, kMostRecent);
  ChatTypeEnum index = GetRoomIndex(message->RoomId);
  if (index == ChatTypeSystem) {
    std::string text = Chat::GetSystemString(*message);
    if (text.empty()) return false;
    Events.Raise(GameEventDef::EVENT_CHAT_MARQUEE_CHANGE, text);
  } else {
    allItems.push_back(message);
  }
  ChatMessages& room = rooms[size_t(index)];
  MakeRoomIn(room, kMostInRoom);
  room.push_back(message);
  return true;
}

// The strip and the marquee end with the main scene. The cooldown and the last text stay.
void ChatManager::ClearData() {
  StopRoutines();  // a text that is still being masked belongs to the role that has left
  rooms = {};
  allItems.clear();
  selectedIndexFromEnterView = ChatTypeWrold;
}

void ChatManager::SortAllItems() { SortByTime(allItems); }

void ChatManager::openChatMainUI(ChatTypeEnum index) {
  UIManager::Instance().Open<ChatMainUIContext>();
  selectedIndexFromEnterView = index;
}

ChatManager::Outcome ChatManager::SendText(const std::string& text, ChatTypeEnum room,
                                           std::function<void()> onDelivered) {
  if (Utils::SpaceDelete(text).empty()) {
    Toast::Show("Chat/empty_warm");
    return Outcome::Discarded;
  }
  if (Utils::CheckIfContainsContinuousNumbers(text)) {
    Toast::Show("Chat/consecutive_warm");
    return Outcome::Kept;
  }
  Outcome outcome = PassGate(text);
  if (outcome != Outcome::Sent) return outcome;
  Start(BadWords::Mask(text, [this, text, room, onDelivered](const std::string& masked) {
    sendMessage(masked, room, text);
    if (onDelivered) onDelivered();
  }));
  return outcome;
}

ChatManager::Outcome ChatManager::SendEmoji(const std::string& name, ChatTypeEnum room) {
  Outcome outcome = PassGate(name);
  if (outcome == Outcome::Sent) sendMessage(name, room);
  return outcome;
}

ChatManager::Outcome ChatManager::PassGate(const std::string& text) {
  if (CDCount() >= 1) {
    Toast::Show("Chat/chat_cooldown");
    return Outcome::Kept;
  }
  if (text == PreMessage) {
    Toast::Show("Chat/duplicate_content");
    return Outcome::Discarded;
  }
  PreMessage = text;
  cooldownStart = Time::UnixMilliseconds();
  return Outcome::Sent;
}

int32_t ChatManager::CDCount() const {
  int64_t passed = Time::UnixMilliseconds() - cooldownStart;
  // A clock that has been set back must not silence the player.
  if (passed < 0) return 0;
  return int32_t(std::max<int64_t>(kCooldownSeconds - passed / 1000, 0));
}

void ChatManager::sendMessage(const std::string& message, ChatTypeEnum index,
                              const std::string& typed) {
  if (Player().IsBanChat == 1) return Toast::Show("Chat/banned");
  if (RunConsoleCommand(message) || message.empty()) return;
  if (index != ChatTypeWrold && Player().UnionId.empty()) return Toast::Show("Chat/no_guild");
  isAwaited = true;
  Commands::SendChatMessage(index == ChatTypeWrold ? kWorldRoomId : Player().UnionId, message,
                            [this, typed](int32_t, const std::string& reason) {
                              if (isAwaited) OnSendFailed(typed, reason);
                            });
}

// The player may say the same again at once.
void ChatManager::OnSendFailed(const std::string& typed, const std::string& reason) {
  isAwaited = false;
  PreMessage.clear();
  cooldownStart = 0;
  Toast::ShowToast(reason.empty() ? Texts::Get("Common", "server_no_answer") : reason);
  if (!typed.empty()) Events.Raise(GameEventDef::EVENT_CHAT_NOT_SENT, typed);
}
