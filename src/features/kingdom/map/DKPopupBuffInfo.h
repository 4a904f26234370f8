#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// The small box that explains a buff, <BuffInfoBox name="BuffInfoBox"/> in a view. Kinds count
// from 1. A tap anywhere closes it.
class DKPopupBuffInfo : public ElementHost {
  COMPONENT(DKPopupBuffInfo, ElementHost)
 public:
  // Shows a copy of this template below `parent`, in place of an earlier one there.
  Node* Spawn(Node* parent, int32_t kind);
  void Activate(int32_t kind);
  void Close() { node->SetActive(false); }
  void Despawn() { node->Destroy(); }

 protected:
  void OnCreate() override;

 private:
  Element<Text> titleTxt{this, "titleTxt"}, desTxt{this, "desTxt"};
  Element<Button> closeArea{this, "closeArea"};
};
