#pragma once

#include "engine/scene/Component.h"

// Ticks the services, sends the heartbeat and unloads unused assets. It lasts through all scenes.
class GameBehaviour : public Component {
  COMPONENT(GameBehaviour, Component)
 public:
  static constexpr double HEARTBEAT_TIMESPAN = 15, UNLOAD_TIMESPAN = 300;  // in game seconds

  static GameBehaviour& Instance();

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  void OnHeartBeat();
  void OnUnload();

  double heartbeatTimeStamp = 0, unloadTime = 0;
};
