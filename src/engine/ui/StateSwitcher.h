#pragma once

#include "engine/scene/Component.h"

// Shows exactly one child of its node.
class StateSwitcher : public Component {
  COMPONENT(StateSwitcher, Component, index)
 public:
  void Show(int child);
  void Show(std::string_view child);
  int Index() const { return index; }
  Node* Shown() const;

 protected:
  void OnBind() override { Show(index); }

 private:
  int32_t index = 0;
};
