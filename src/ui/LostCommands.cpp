#include "ui/LostCommands.h"

#include <algorithm>
#include <vector>

#include "engine/base/Acting.h"
#include "foundation/Lasting.h"
#include "ui/UIContext.h"

namespace {

std::vector<Ref<UIContext>> senders;
const Lasting lastingSenders{senders};

}  // namespace

void LostCommands::Note() {
  std::erase_if(senders, [](auto& each) { return !each; });
  auto* control = dynamic_cast<Component*>(Acting::Now().who.Get());
  if (auto* screen = control ? control->node->GetInParents<UIContext>() : nullptr)
    senders.push_back(screen);
}

bool LostCommands::HaveComeFrom(const UIContext* screen) {
  return std::ranges::any_of(senders, [&](auto& each) { return each && each.Get() == screen; });
}
