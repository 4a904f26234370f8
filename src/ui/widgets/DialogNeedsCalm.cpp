#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"

// Stands on the buttons that answer a question. To close the dialog or to tick its box is part of
// the answer, so all of it needs calm.
class DialogNeedsCalm : public Component {
  COMPONENT(DialogNeedsCalm, Component)
 protected:
  void OnCreate() override {
    if (auto* dialog = node->GetInParents<CanvasGroup>()) dialog->node->GetOrAdd<NeedsCalm>();
  }
};
COMPONENT_SOURCE(DialogNeedsCalm)
