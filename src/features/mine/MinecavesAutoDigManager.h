#pragma once

#include "engine/base/EventBus.h"
#include "engine/scene/Routine.h"
#include "features/mine/Mine.h"
#include "foundation/Singleton.h"

class MinecavesShaft;
namespace GameEventDef {

EVENT(EVENT_MINECAVES_MAP_AUTO_DIG)
EVENT(EVENT_MINECAVES_MAP_AUTO_STATE)

}  // namespace GameEventDef

// Digs by itself while the mine is open. It discards the parts that fail the player's filter, and
// waits for the player's decision about the others.
class MinecavesAutoDigManager : public Singleton<MinecavesAutoDigManager> {
 public:
  // Returns whether the part is shown to the player.
  static bool CheckCondition(const TreasureData::TreasurePart& part,
                             const TreasureAutoSetting& filter);

  bool IsAuto() const { return _isAuto; }
  // Returns whether it waits for a part that the player has put off.
  bool IsResting() const { return isResting; }
  void StartAuto(MinecavesShaft& openShaft);
  void StopAuto();
  // The time scale of the hammer and of the bursting rock.
  float AnimationSpeed() const { return _isAuto ? animationSpeed : 1; }

  // Called each frame.
  void DoUpdate();
  void Dispose() override;

 private:
  friend class Singleton<MinecavesAutoDigManager>;
  MinecavesAutoDigManager() = default;

  void OnDigCompleteHandler();
  Routine CheckAllTreasurePart();
  Routine Reveal();
  Routine Rest(Mine::Part part);
  void SetResting(bool rests);

  bool _isAuto = false, isResting = false;
  Ref<MinecavesShaft> shaft;
  float _timeSpan = 1, animationSpeed = 1;
  double _timeStamp = 0;  // of the last tick
  EventBus::Handle findListener;
  RoutineHandle check;
};
