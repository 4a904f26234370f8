#pragma once

#include <array>
#include <vector>

#include "engine/base/EventBus.h"
#include "engine/ui/Element.h"
#include "foundation/GameEventDef.h"
#include "records/Chat.h"

using ChatMessages = std::vector<Ptr<ChatMessageItem>>;

// The rooms, in the order of the chat screen's tabs.
enum ChatTypeEnum : int32_t { ChatTypeWrold, ChatTypeGuild, ChatTypeSystem };

namespace GameEventDef {

EVENT(EVENT_CHAT_ADD, Ptr<ChatMessageItem>)
// The messages of a push that have been filed, the oldest first.
EVENT(EVENT_CHAT_FILED, ChatMessages)
// What the player wrote and the server hasn't taken.
EVENT(EVENT_CHAT_NOT_SENT, std::string)

}  // namespace GameEventDef

// Keeps the last messages of each room, and checks, masks and sends what the player writes. A sent
// message appears only when the server pushes it back. The one instance outlives scenes and logins.
class ChatManager : public ElementHost {
  COMPONENT(ChatManager, ElementHost)
 public:
  static constexpr std::array<const char*, 3> chatNames = {"world", "alliance", "system"};

  // What becomes of a text in the input field: only a text that may be mended or sent later stays.
  enum class Outcome { Sent, Discarded, Kept };

  ChatTypeEnum selectedIndexFromEnterView = ChatTypeWrold;

  static ChatManager& Instance();
  static ChatTypeEnum GetRoomIndex(const std::string& roomId);
  // False for the messages of a guild that the player has left.
  static bool IsForPlayer(const ChatMessageItem& message);

  void setChatMessageItems(const List<Ptr<ChatMessageItem>>& items);
  void ClearData();
  const ChatMessages& MessagesOf(ChatTypeEnum room) const { return rooms[size_t(room)]; }
  // The last messages of the world and the guild.
  const ChatMessages& AllItems() const { return allItems; }
  void SortAllItems();
  void openChatMainUI(ChatTypeEnum index);

  // Both tell the player why a message isn't sent. `onDelivered` runs after the masking.
  Outcome SendText(const std::string& text, ChatTypeEnum room, std::function<void()> onDelivered);
  Outcome SendEmoji(const std::string& name, ChatTypeEnum room);
  // The seconds until the player may send again.
  int32_t CDCount() const;

 protected:
  void OnCreate() override;

 private:
  // Returns whether the message was kept.
  bool File(const Ptr<ChatMessageItem>& message);
  // Tests the cooldown and the last text, and starts the cooldown for a message that passes.
  Outcome PassGate(const std::string& text);
  // `typed` is what the player wrote, before it was masked; empty for an emoji.
  void sendMessage(const std::string& message, ChatTypeEnum index, const std::string& typed = {});
  void OnSendFailed(const std::string& typed, const std::string& reason);

  std::array<ChatMessages, 3> rooms;
  ChatMessages allItems;
  std::string PreMessage;
  int64_t cooldownStart = 0;  // Unix milliseconds
  bool isAwaited = false;     // the player's last message hasn't come back yet
};
