#pragma once

#include <string>

#include "engine/scene/Node.h"

// What a tap does. A control with other words on it, besides its price, does something else, and a
// grey one nothing.
struct Deed {
  // Beside: back, by the dimmed screen around a window.
  enum Way { Further, Back, Beside, FromResult };

  Ref<Node> control;
  std::string words;
  Way way = Further;

  Deed(Node* tapped = nullptr);
  bool operator==(const Deed& other) const = default;
  // Tells it from all others, also after its screen has been closed and opened again. It begins
  // with the names of all nodes above.
  std::string Name() const;
  static std::string NameOf(const Node& node);
  template <class Mark>
  bool Has() const {
    return control && control->GetInChildren<Mark>();
  }
};
