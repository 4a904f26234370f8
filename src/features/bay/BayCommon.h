#pragma once

#include <functional>
#include <string>

#include "foundation/Analytics.h"
#include "ui/UIContext.h"

class PropsUI;
class Text;
struct CollectionData;

// The own bay's screen tells how many sailors are idle.
EVENT(Territory_Bay_Free_Event, int32_t)

// What the screens of the bay share.
namespace Bay {

const std::string& OwnId();

// Loads an open view now, and whenever a node or the crew may have changed.
void FollowBay(UIView& view, const std::function<void()>& load);

// Shows an owner's bay, the player's own included, in front of the other screens.
void GoToBay(const std::string& ownerId);

// Asks whether to recall the sailors, and then does. Nothing is sent once `asker` has gone.
void AskToRecall(Ref<Object> asker, const CollectionData& node,
                 std::function<void(const Ptr<CollectionData>&)> onRecalled);

// Fills an item cell with what the node gives. The cell is hidden when that is unknown.
void ShowCargo(PropsUI& cell, const CollectionData& node);
// Writes how many sailors the player has, and how many of them are idle.
void ShowSailorCounts(Text& all, Text& idle);
std::string TimeLeftText(const CollectionData& node);
// From a fresh face at step 0 to an exhausted one.
constexpr int32_t kExhausted = 3;
std::string SailorIcon(int32_t fatigueStep);

EventManager::Parameters AnalyticsOf(const CollectionData& node);

// The device's clock, counted from the beginning of year 1.
int64_t LocalMilliseconds();
inline int64_t LocalSeconds() { return LocalMilliseconds() / 1000; }

}  // namespace Bay
