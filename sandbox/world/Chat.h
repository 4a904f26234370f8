#pragma once

#include <string>

#include "records/Chat.h"

namespace Sandbox {

class Player;
class Server;

// Tells everybody online what a player has done, in the system room and on the marquee.
// `ChatMessageType` says what each type takes as its argument.
void Announce(Player& about, ChatMessageType type, const std::string& argument = "");

// A message with the sender's name, rank and looks, and the present time.
Ptr<ChatMessageItem> NewChatMessage(Player& sender, const std::string& roomId,
                                    const std::string& content);
// Keeps a message among the last of its room. Posting also pushes it to the players in that room.
void KeepChatMessage(Server& server, const Ptr<ChatMessageItem>& message);
void PostChatMessage(Server& server, const Ptr<ChatMessageItem>& message);
// The last 30 messages of a room, the oldest first.
const List<Ptr<ChatMessageItem>>& ChatHistory(Server& server, std::string_view roomId);

}  // namespace Sandbox
