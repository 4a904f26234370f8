#include "net/commands/Chat.h"

#include "net/TcpNetworkClient.h"

void Commands::SendChatMessage(const std::string& roomId, const std::string& content) {
  auto packet = NewPacket<GameChatPacket>("Chat");
  packet.RoomId = roomId;
  packet.Content = content;
  TcpNetworkClient::SendData(packet);
}
