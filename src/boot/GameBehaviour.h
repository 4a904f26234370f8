#pragma once

#include "engine/scene/Component.h"

// Keeps the services running, through all scenes.
class GameBehaviour : public Component {
  COMPONENT(GameBehaviour, Component)
 public:
  static constexpr double HEARTBEAT_TIMESPAN = 15, UNLOAD_TIMESPAN = 300;  // of game time

  static GameBehaviour& Instance();

 protected:
  void OnFrame() override;

 private:
  void OnHeartBeat();
  void OnUnload();

  double heartbeatTimeStamp = 0, unloadTime = 0;
};
