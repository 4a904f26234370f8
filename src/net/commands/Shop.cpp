/*
 * Reads a reply that is a flag into an Agreement.
 */
#define COMMANDS_DEFINED_HERE
#include "net/commands/Shop.h"

#include "records/Common.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/guild/Guild.h"

template <>
bool TcpNetworkClient::ReadData(const std::string& frame, Agreement& data) {
  ResponsePacket<bool> packet;
  packet.Data = true;  // an absent member leaves it as it is
  // On an unreadable frame the caller's data keeps its earlier value.
  if (!ReadFrame(frame, TypeOf<ResponsePacket<bool>>(), &packet)) return false;
  data.isGiven = packet.Data || IsScalarNull(frame);
  return true;
}
