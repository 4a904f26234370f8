/*
 * Shows a buff's explanation as a copy of a template box. Spawn replaces the earlier copy, hangs
 * the new one under its parent, fills it through Activate and finally shifts it sideways to keep
 * it on the screen.
 */
#include "features/kingdom/map/DKPopupBuffInfo.h"

#include "engine/ui/Camera.h"
#include "engine/ui/Screen.h"
#include "foundation/utils/Localize.h"

COMPONENT_SOURCE(DKPopupBuffInfo)

void DKPopupBuffInfo::OnCreate() {
  closeArea->OnClick([this] { Close(); });
}

Node* DKPopupBuffInfo::Spawn(Node* parent, int32_t kind) {
  constexpr float kMargin = 24;
  if (Node* earlier = parent->Child("BuffInfo")) earlier->Destroy();
  Node* box = node->Clone(parent, "BuffInfo");
  // The box's top centre is pinned to the parent's bottom centre, so it hangs directly below.
  box->SetAnchors({0.5f, 0}, {0.5f, 0});
  box->SetPivot({0.5f, 1});
  box->SetAnchoredPosition({0, 0});
  box->Get<DKPopupBuffInfo>()->Activate(kind);

  // On a screen 1000 wide, a box of 300 has a reach of 174. With its middle at 100 it moves right
  // by 74; at 500 it stays. The screen must be at least as wide as the box and both margins, as
  // std::clamp needs ordered bounds.
  float middle = (Display::View() * box->ToWorld({})).x, reach = box->Size().x / 2 + kMargin;
  float shift = std::clamp(middle, reach, Screen::Size().x - reach) - middle;
  box->SetAnchoredPosition({shift, 0});
  return box;
}

void DKPopupBuffInfo::Activate(int32_t kind) {
  titleTxt->SetText(Localize(Format("DezariDozeror/dk_dragonbuff_buff_title{0}", kind)));
  desTxt->SetText(Localize(Format("DezariDozeror/dk_dragonbuff_buff{0}", kind)));
  node->SetActive(true);
}
