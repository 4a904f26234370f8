/*
 * Sends one chat message as a Chat packet, at once or, while the session is resuming, through
 * SendLater. The reply is only read and logged.
 */
#include "net/commands/Chat.h"

#include "foundation/utils/Trace.h"
#include "net/RequestManager.h"

void Commands::SendChatMessage(const std::string& roomId, const std::string& content,
                               TcpNetworkClient::OnError onError) {
  auto packet = NewPacket<GameChatPacket>("Chat");
  packet.RoomId = roomId;
  packet.Content = content;
  auto logReply = [](const std::string& frame) {
    ResponsePacket<int32_t> reply;
    Json::Read(frame, reply);
    Utils::Log("SendChatMessage : " + std::to_string(reply.Data));
  };
  TcpNetworkClient::Handlers handlers{
      .reply = logReply, .error = std::move(onError), .ownErrorsOnly = true, .isQuery = true};
  // Packet and handlers are captured by copy, since a deferred send runs after this function has
  // returned.
  auto send = [packet, handlers] { TcpNetworkClient::SendData(packet, handlers); };
  auto& session = RequestManager::Instance();
  session.IsResuming() ? session.SendLater(send) : send();
}
