#include <cmath>

#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"

namespace {

// Scrolls the repeating picture of its node for ever.
class UVscroll : public Component {
  COMPONENT(UVscroll, Component, scrollSpeedX, scrollSpeedY)
 protected:
  void OnFrame() override {
    auto* picture = node->Get<RawImage>();
    if (!picture) return;
    Rect area = picture->Area();
    area.x = float(std::fmod(Time::Game() * scrollSpeedX, 1));
    area.y = float(std::fmod(Time::Game() * scrollSpeedY, 1));
    picture->SetArea(area);
  }

 private:
  float scrollSpeedX = 0.5f, scrollSpeedY = 0.5f;  // pictures a second
};
COMPONENT_SOURCE(UVscroll)

}  // namespace
