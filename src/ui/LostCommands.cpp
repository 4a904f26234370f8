#include "ui/LostCommands.h"

#include <algorithm>
#include <vector>

#include "engine/base/Acting.h"
#include "engine/base/Time.h"
#include "foundation/Lasting.h"
#include "ui/UIContext.h"

namespace {

constexpr int64_t kSecondsUntilAnswer = 15;

struct Loss {
  Ref<UIContext> sender;
  int64_t time = 0;
};
std::vector<Loss> losses;
const Lasting lastingLosses{losses};

bool IsOver(const Loss& loss) {
  return !loss.sender || Time::UnixSeconds() - loss.time > kSecondsUntilAnswer;
}

}  // namespace

void LostCommands::Note() {
  std::erase_if(losses, IsOver);
  auto* control = dynamic_cast<Component*>(Acting::Now().who.Get());
  if (auto* screen = control ? control->node->GetInParents<UIContext>() : nullptr)
    losses.push_back({screen, Time::UnixSeconds()});
}

bool LostCommands::HaveComeFrom(const UIContext* screen) {
  return std::ranges::any_of(
      losses, [&](auto& loss) { return !IsOver(loss) && loss.sender.Get() == screen; });
}
