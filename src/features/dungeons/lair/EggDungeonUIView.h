#pragma once

#include "engine/base/EventBus.h"
#include "features/dungeons/lair/FuBenDetailListItem.h"
#include "ui/lists/ListOf.h"

struct AssertUpdate;

namespace GameEventDef {

EVENT(EVENT_MONSTER_KING_TIME_UPDATE)

}  // namespace GameEventDef

// The devil lair: each level is cleared once, and the best one can be swept a few times a day.
class EggDungeonUIView : public UIView {
  COMPONENT(EggDungeonUIView, UIView)
 public:
  bool OnCloseTap() override;

 protected:
  void OnStart() override;

 private:
  void ShowLevels();
  void Challenge(const Ptr<EggDungeonConfig>& level);
  void Sweep(const EggDungeonConfig& level);

  ListOf<FuBenDetailListItem> levels{this, "levels"};
};

SCREEN(EggDungeonUI, .Layer = UILayer::Middle)
