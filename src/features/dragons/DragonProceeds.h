#pragma once

namespace Dragons {

// What the server pays for dragons that are sold or devoured comes in a push of its own, before or
// after the reply. Call this before the request; it forgets what came for an earlier one.
void AwaitProceeds();
// Shows them at once, or as soon as they come.
void ShowProceeds();

}  // namespace Dragons
