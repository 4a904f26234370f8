#include "engine/ui/Element.h"

#include <typeinfo>
#include <unordered_map>

#include "engine/base/Guard.h"

void ElementBase::ThrowMissing() const {
  throw LoggedFault(std::string("there is no element ") + name);
}

void ElementHost::OnBind() {
  if (!elements) return;
  // The first node of a name counts. Nodes inside another host are not searched.
  std::unordered_map<std::string_view, Node*> byName;
  auto collect = [&](auto& self, Node* below) -> void {
    for (Node* child : below->Children()) {
      byName.try_emplace(child->Name(), child);
      if (!child->Get<ElementHost>()) self(self, child);
    }
  };
  collect(collect, node);
  for (ElementBase* each = elements; each; each = each->next) {
    auto found = byName.find(each->name);
    if (found != byName.end() && each->Bind(found->second)) continue;
    if (each->optional) continue;
    each->isMissing = true;
    Log::Error("{}: no fitting element {}", std::string(Class().name), each->name);
  }
}
