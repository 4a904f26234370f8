#include "ui/UICanvasBinder.h"

COMPONENT_SOURCE(UICanvasBinder)

const Ref<Node>& UICanvasBinder::Of(UILayer layer) const {
  switch (layer) {
    case UILayer::Bottom: return BottomCanvas;
    case UILayer::Middle: return MiddleCanvas;
    case UILayer::Top: return TopCanvas;
    case UILayer::PopupBox: return PopupCavas;
    default: return U3DCavas;
  }
}
