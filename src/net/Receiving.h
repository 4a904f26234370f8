#pragma once

namespace TcpNetworkClient {

// Whether a message is arriving, behind which all answers wait. On a slow line the player's state
// takes longer than a server may stay silent.
bool IsReceiving();

}  // namespace TcpNetworkClient
