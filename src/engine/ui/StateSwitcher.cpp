#include "engine/ui/StateSwitcher.h"

#include "engine/base/Log.h"
#include "engine/scene/Node.h"

COMPONENT_SOURCE(StateSwitcher)

void StateSwitcher::Show(int child) {
  if (!node->Child(child)) return;
  index = child;
  auto children = node->Children();
  for (Node* each : children) each->SetActive(each == Shown());
}

void StateSwitcher::Show(std::string_view child) {
  Node* wanted = node->Child(child);
  if (!wanted) return Log::Error("{} has no state {}", node->Name(), child);
  Show(wanted->Index());
}

Node* StateSwitcher::Shown() const { return node->Child(index); }
