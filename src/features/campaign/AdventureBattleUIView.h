#pragma once

#include "battle/stage/BattleHostView.h"
#include "battle/stage/GroundLayers.h"
#include "engine/base/EventBus.h"

namespace GameEventDef {

EVENT(EVENT_ADVENTURE_LEVEL)

}  // namespace GameEventDef

// Replays a fight that was started from the chapter map, then leads back to the map's next level.
class AdventureBattleUIView : public BattleHostView {
  COMPONENT(AdventureBattleUIView, BattleHostView)
 public:
  void OnShow(Ptr<BattleData> record, List<std::string> background = {});

 protected:
  void OnStart() override;

 private:
  void ContinueAfterVictory();
  void ContinueAfterDefeat();

  Element<GroundLayers> ground{this, "Ground"};
  Element<Node> log{this, "AdventureLog"};
  Ptr<BattleData> battleData;
};

SCREEN(AdventureBattleUI, .Layer = UILayer::Middle, .Kind = ScreenKind::Fight)
