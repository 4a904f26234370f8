/*
 * Builds chat messages, keeps the latest of each room in the server's shared records and pushes
 * them to players. An announcement goes the same way, as a message of the system room: built from
 * the player, then numbered and kept, then pushed.
 */
#include "sandbox/world/Chat.h"

#include "engine/base/Time.h"
#include "records/Player.h"
#include "records/growth/Levels.h"
#include "sandbox/Accounts.h"
#include "sandbox/Player.h"
#include "sandbox/world/Rankings.h"

namespace Sandbox {
namespace {

constexpr size_t kKeptMessages = 30;

struct ChatRoom {
  List<Ptr<ChatMessageItem>> Messages = kEmpty;
  int32_t Posted = 0;
  FIELDS(Messages, Posted)
};

ChatRoom& RoomOf(Server& server, std::string_view roomId) {
  return server.Shared<ChatRoom>(std::string("Chat ").append(roomId));
}

}  // namespace

void Announce(Player& about, ChatMessageType type, const std::string& argument) {
  auto message = NewChatMessage(about, kSystemRoomId, argument);
  message->MsgType = int32_t(type);
  PostChatMessage(about.server, message);
}

Ptr<ChatMessageItem> NewChatMessage(Player& sender, const std::string& roomId,
                                    const std::string& content) {
  auto message = New<ChatMessageItem>();
  FillFace(*message, sender);
  message->RoomId = roomId;
  message->MsgContent = content;
  message->MsgTime = Time::UnixSeconds();
  message->MsgSender = sender.id;
  message->SenderName = sender.data.Name;
  // Nothing else here sets `Stage`, so this has to come after `FillFace`.
  message->SenderLevelTaskId = kRankOfStageZero + message->Stage;
  return message;
}

void KeepChatMessage(Server& server, const Ptr<ChatMessageItem>& message) {
  ChatRoom& room = RoomOf(server, message->RoomId);
  // Ids start at 1 in each room. The count goes on when old messages are dropped, so the size of
  // the list can't replace it.
  message->Id = ++room.Posted;
  auto& kept = room.Messages.Edit();
  kept.push_back(message);
  if (kept.size() > kKeptMessages) kept.erase(kept.begin());
}

void PostChatMessage(Server& server, const Ptr<ChatMessageItem>& message) {
  KeepChatMessage(server, message);
  // Any other room id is taken for a guild's id and reaches only the players of that guild.
  bool isPublic = message->RoomId == kWorldRoomId || message->RoomId == kSystemRoomId;
  for (Player* player : PlayersWithCharacters(server)) {
    if (isPublic || player->data.UnionId == message->RoomId)
      player->Push("Chat", std::vector{message});
  }
}

const List<Ptr<ChatMessageItem>>& ChatHistory(Server& server, std::string_view roomId) {
  return RoomOf(server, roomId).Messages;
}

}  // namespace Sandbox
