#include "engine/anim/Tween.h"
#include "engine/scene/Node.h"
#include "engine/ui/Painter.h"
#include "field/forge/ChestOpenUIView.h"
#include "ui/UIManager.h"

namespace {

// Darkens a part of the main screen while the question about a new piece keeps all taps from it.
// The fight between these parts stays bright.
class HudShade : public Component {
  COMPONENT(HudShade, Component)
 protected:
  void OnFrame() override {
    bool isAsking = UIManager::Instance().Has<ChestOpenUIContext>();
    if (std::exchange(isDark, isAsking) == isAsking) return;
    auto setLight = [this](float value) {
      light = value;
      node->Touch();
    };
    fading.Stop();
    fading = Tween::To(this, [this] { return light; }, setLight, isDark ? kDarkLight : 1, kSeconds);
  }
  void OnDrawSubtree(Painter& painter) override { painter.Darken(light); }

 private:
  static constexpr float kDarkLight = 0.45f, kSeconds = 0.15f;
  bool isDark = false;
  float light = 1;
  Tween fading;
};
COMPONENT_SOURCE(HudShade)

}  // namespace
