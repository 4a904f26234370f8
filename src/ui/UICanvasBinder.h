#pragma once

#include "ui/UIContext.h"

// The canvases of the UI root.
class UICanvasBinder : public Component {
  COMPONENT(UICanvasBinder, Component, BottomCanvas, MiddleCanvas, TopCanvas, MaskCanvas,
            GuideCanvas, PopupCavas, U3DCavas)
 public:
  Ref<Node> BottomCanvas, MiddleCanvas, TopCanvas, MaskCanvas, GuideCanvas, PopupCavas, U3DCavas;
  const Ref<Node>& Of(UILayer layer) const;
};
