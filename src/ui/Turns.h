#pragma once

#include "engine/base/Hook.h"
#include "engine/scene/Routine.h"

class Component;

// A screen that nobody has asked for waits until the place that it belongs to is in front again:
//
//   co_await AwaitTurn(this, Turn::Offer);
//   if (HasOffers()) UIManager::Instance().Open<OffersUIContext>();  // it may be over by now
//
// What a tap opens needs no word, neither at once nor in the reply to its request or in a routine
// that it has begun. It isn't shown when the player has turned to something else since.

// What waits comes one after the other, in this order.
enum class Turn {
  Gain,   // what was won
  Piece,  // a question about a piece of equipment that was found
  News,   // what has begun, opened or changed
  Offer,  // something to buy
};

// Ends when nothing lies over the screen of `who`, or over the main scene if it is part of that.
Routine AwaitTurn(Component* who, Turn turn);

// While one exists, nothing opens by itself over the main scene. It stands in a routine that plays
// an animation there.
class Undisturbed {
 public:
  Undisturbed() { ++count; }
  ~Undisturbed() { --count; }
  Undisturbed(const Undisturbed&) = delete;
  static bool IsAny() { return count > 0; }

 private:
  static inline int count = 0;
};

namespace UIHooks {

// Whether a tutorial or the guide of a quest leads the player over the main scene, and such a
// screen would be in its way. Supplied by progress/.
inline Hook<bool(Turn turn)> IsGuideInFront;

}  // namespace UIHooks
