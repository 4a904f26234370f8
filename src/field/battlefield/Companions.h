#pragma once

#include <vector>

#include "ui/UIContext.h"

class SkeletonGraphic;

namespace Battlefield {

// The talents and dragons that stand by the hero.
class Companions : public UIView {
  COMPONENT(Companions, UIView, talents, dragons)
 protected:
  void OnStart() override;

 private:
  void InitGenies();
  void InitDragons();

  std::vector<Ref<SkeletonGraphic>> talents, dragons;
};

}  // namespace Battlefield
