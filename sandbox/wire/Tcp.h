#pragma once

namespace Sandbox {

// Lets the other programs of this machine reach the listener with this port, which is another one
// afterwards. Until then only its own process can.
void ListenOnTcp(int port);

}  // namespace Sandbox
