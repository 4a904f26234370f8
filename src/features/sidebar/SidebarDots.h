#pragma once

#include <utility>
#include <vector>

#include "engine/base/Shared.h"
#include "engine/ui/Element.h"

struct DoingListConfig;

// Shows on the button that opens the panel whether any of the panel's entries has a red dot. Each
// row gets a copy of the dot, and the copies lie on top of each other.
class SidebarDots : public ElementHost {
  COMPONENT(SidebarDots, ElementHost)
 protected:
  void OnStart() override;

 private:
  void ShowDotsOfShownEntries();

  Element<Node> rowDot{this, "rowDot"};
  std::vector<std::pair<Ptr<DoingListConfig>, Ref<Node>>> dots;
};
