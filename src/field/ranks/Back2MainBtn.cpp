#include "engine/ui/Button.h"
#include "ui/UIManager.h"

namespace {

// Makes a button close every open screen. Without `button` it is the one on the same node.
class Back2MainBtn : public Component {
  COMPONENT(Back2MainBtn, Component, button)
 protected:
  void OnStart() override {
    if (!button) button = node->Get<Button>();
    if (button) button->OnClick([] { UIManager::Instance().ClearUIAll(); });
  }

 private:
  Ref<Button> button;
};
COMPONENT_SOURCE(Back2MainBtn)

}  // namespace
