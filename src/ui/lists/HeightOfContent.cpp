#include "engine/ui/ScrollView.h"

namespace {

// Makes a scroll view as high as its content, up to `most`. With more than that it is only `cut`
// high, which should leave the last row half visible.
class HeightOfContent : public Component {
  COMPONENT(HeightOfContent, Component, most, cut)
 protected:
  void OnStart() override { Fit(); }
  void OnLateFrame() override { Fit(); }

 private:
  void Fit() {
    const Node& content = *node->Get<ScrollView>()->Content();
    float height = content.ActiveSelf() ? content.Size().y : 0;
    node->SetSize(1, height > most ? cut : height);
  }

  float most = 0, cut = 0;
};
COMPONENT_SOURCE(HeightOfContent)

}  // namespace
