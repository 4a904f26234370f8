#include "ui/LostCommands.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <vector>

#include "engine/base/Acting.h"
#include "engine/base/Time.h"
#include "foundation/Lasting.h"
#include "ui/UIContext.h"
#include "ui/common/ClaimMemory.h"

namespace {

constexpr int64_t kSecondsUntilAnswer = 15;

struct Loss {
  Ref<UIContext> sender;
  int64_t time = 0;
};
std::vector<Loss> losses;
std::optional<ClaimMemory> beforeLoss;
int64_t tapWithGains = 0;  // the latest whose gains the server has shown
const Lasting lastingLosses{losses, beforeLoss, tapWithGains};

// A tap's number is negative once its screen is left.
int64_t CurrentTap() { return std::abs(Acting::Now().tap); }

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

void LostCommands::RememberCounts() { beforeLoss.emplace(); }

void LostCommands::NoteShownGains() { tapWithGains = CurrentTap(); }

void LostCommands::ShowMissedGains() {
  bool isShown = CurrentTap() > 0 && CurrentTap() == tapWithGains;
  if (!isShown && beforeLoss) beforeLoss->ShowGains();
}
