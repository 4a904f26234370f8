#include "ui/Turns.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/base/Time.h"
#include "engine/ui/Pointer.h"
#include "foundation/Lasting.h"
#include "ui/UIManager.h"

namespace {

// What the player has just done may still open something that comes before an offer.
constexpr double kPauseBeforeOffer = 2;
// Whoever comes back to the main scene often goes on to another page at once.
constexpr double kPauseAfterReturn = 1;

struct Waiting {
  Ref<Component> who;
  Turn turn;
  double freeSince = -1;

  const UIContext* Home() const { return who->node->GetInParents<UIContext>(); }
  bool IsHomeInFront() const { return UIManager::Instance().IsInFront(Home(), turn); }
};

std::vector<std::weak_ptr<Waiting>> waitingLine;  // by their turns
const Lasting lastingLine{waitingLine};

bool IsFirst(const Waiting& waiting) {
  for (auto& each : waitingLine) {
    auto earlier = each.lock();
    if (earlier.get() == &waiting) return true;
    if (earlier && earlier->who && earlier->Home() == waiting.Home() && earlier->IsHomeInFront())
      return false;
  }
  return true;
}

bool IsDue(Waiting& waiting) {
  auto& screens = UIManager::Instance();
  bool isFree = waiting.IsHomeInFront() && !screens.IsScreenDue();
  if (waiting.turn == Turn::Piece && !waiting.Home())
    isFree &= Time::Game() - screens.ReturnTime() >= kPauseAfterReturn;
  if (!isFree || !IsFirst(waiting)) {
    waiting.freeSince = -1;
    return false;
  }
  if (waiting.freeSince < 0 || Pointer::WentDown()) waiting.freeSince = Time::Game();
  double pause = waiting.turn == Turn::Offer ? kPauseBeforeOffer : 0;
  return Time::Game() - waiting.freeSince >= pause;
}

}  // namespace

Routine AwaitTurn(Component* who, Turn turn) {
  std::erase_if(waitingLine, [](auto& each) { return each.expired(); });
  auto waiting = std::make_shared<Waiting>(who, turn);
  auto isLater = [turn](auto& each) { return each.lock()->turn > turn; };
  waitingLine.insert(std::ranges::find_if(waitingLine, isLater), waiting);
  std::function<bool()> isDue = [waiting] { return IsDue(*waiting); };
  co_await Until(isDue);
}
