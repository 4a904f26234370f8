#include "driver/guided/GuidedFinger.h"

#include <fmt/format.h>

#include <algorithm>

#include "driver/Autopilot.h"
#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "engine/base/Calendar.h"
#include "engine/base/Log.h"
#include "engine/ui/TextInput.h"

void GuidedFinger::TapAt(Vec2 point, const std::string& what) {
  constexpr size_t kTapsReported = 20;
  taps.push_back(Calendar::Print(Calendar::Now(), "HH:mm:ss ") + what);
  Log::Info("tap {}", taps.back());
  if (taps.size() > kTapsReported) taps.pop_front();
  buttons.Touch(point);
}

bool GuidedFinger::Tap(Node* control) {
  auto point = control ? Cues::FindPointToTap(*control) : std::nullopt;
  if (!point) return false;
  auto* field = control->Get<TextInput>();
  bool isEmpty = field && field->GetText().empty();
  TapAt(*point, PathOf(*control));
  if (isEmpty) pilot.Type("Skylark");
  return true;
}

bool GuidedFinger::TapGoldButton(const Node& root) {
  return std::ranges::any_of(FindControls(root), [this](Node* control) {
    return Cues::IsGoldButton(*control) && Tap(control);
  });
}

std::string GuidedFinger::DescribeLastTaps() const {
  return fmt::format("The last taps:\n  {}", fmt::join(taps, "\n  "));
}
