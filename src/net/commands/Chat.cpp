#include "net/commands/Chat.h"

#include "foundation/utils/Trace.h"
#include "net/TcpNetworkClient.h"

void Commands::SendChatMessage(const std::string& roomId, const std::string& content) {
  auto packet = NewPacket<GameChatPacket>("Chat");
  packet.RoomId = roomId;
  packet.Content = content;
  auto logReply = [](const std::string& frame) {
    ResponsePacket<int32_t> reply;
    Json::Read(frame, reply);
    Utils::Log("SendChatMessage : " + std::to_string(reply.Data));
  };
  TcpNetworkClient::SendData(packet, {.reply = logReply});
}
