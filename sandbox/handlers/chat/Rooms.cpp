/*
 * Connects players to the chat rooms. On arrival a player gets the kept messages of the world, his
 * guild and the system room in one push, and the Chat command checks his right to speak before it
 * posts.
 */
#include "engine/base/Utf8.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/chat/Chatter.h"
#include "sandbox/world/Chat.h"

namespace Sandbox {
namespace {

void SendChatHistory(Player& player) {
  if (!player.line) return;
  // Comes before the history is read, so that the first player on a new server already sees the
  // made-up past talk.
  StartChatter(player.server);
  std::vector<Ptr<ChatMessageItem>> history;
  for (const std::string& room : Words{kWorldRoomId, player.data.UnionId, kSystemRoomId})
    if (!room.empty())
      for (auto& message : ChatHistory(player.server, room)) history.push_back(message);
  player.Push("Chat", history);
}

// The history comes before the main scene is built, whose marquee would repeat old announcements.
Arrival joinRooms([](Player& player) {
  if (player.data.IsRoleInit) player.server.After(0, [&player] { SendChatHistory(player); });
});

Command chat("Chat", [](Player& player, std::string roomId, std::string content) {
  if (!player.data.IsRoleInit) throw Refusal("Create a character first");
  if (player.data.IsBanChat == 1) throw Refusal("You have been banned from chat");
  // Players may write to the world or to their own guild, not to the system room. The check for an
  // empty id matters for a player without a guild, whose empty UnionId would otherwise equal it.
  if (roomId != kWorldRoomId && (roomId.empty() || roomId != player.data.UnionId))
    throw Refusal("You aren't in this room");
  if (content.empty() || Utf8::Length16(content) > kLongestChatText)
    throw Refusal("Invalid message");
  auto message = NewChatMessage(player, roomId, content);
  PostChatMessage(player.server, message);
  return message->Id;
});

}  // namespace
}  // namespace Sandbox
