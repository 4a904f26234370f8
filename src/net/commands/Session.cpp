/*
 * Sends the keep-alive and the login packet directly through the TCP client.
 */
#define COMMANDS_DEFINED_HERE
#include "net/commands/Session.h"

#include "records/Player.h"

void Commands::HeartBeat() {
  TcpNetworkClient::SendData(NewPacket<HeartCheckPacket>("HeartCheck"), {.isQuery = true});
}

void Commands::Login(const std::string& account, const std::string& password,
                     const std::string& serverId,
                     std::function<void(const Ptr<AccountData>&)> onReply) {
  auto packet = NewPacket<LoginPacket>("Login");
  packet.Account = account;
  packet.Password = password;
  packet.ServerId = serverId;
  // The callback is captured by copy, since the reply comes after Login has returned. It is
  // skipped when ReadData fails, so a caller cannot count on being called.
  TcpNetworkClient::SendData(packet, {.reply = [onReply](const std::string& frame) {
                               Ptr<AccountData> account;
                               if (TcpNetworkClient::ReadData(frame, account)) onReply(account);
                             }});
}
