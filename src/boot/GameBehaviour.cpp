#include "boot/GameBehaviour.h"

#include "boot/SaveNoticeUIView.h"
#include "boot/package/BuiltinFiles.h"
#include "data/DataManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "features/mine/MinecavesAutoDigManager.h"
#include "foundation/ConfigManager.h"
#include "foundation/PersistentInstance.h"
#include "net/commands/Session.h"
#include "progress/redpoints/RedPointSystem.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(GameBehaviour)

GameBehaviour& GameBehaviour::Instance() {
  return PersistentInstance<GameBehaviour>("GameBehaviour");
}

void GameBehaviour::OnCreate() {
  Log::Info("3.7.00");
  PreLoadManager::Instance();
}

void GameBehaviour::OnFrame() {
  UIManager::Instance().DoUpdate();
  ConfigManager::Instance().DoUpdate();
  RedPointSystem::Instance().DoUpdate();
  MinecavesAutoDigManager::Instance().DoUpdate();
  SaveNoticeUIView::OpenIfDue();
  OnHeartBeat();
  OnUnload();
}

void GameBehaviour::OnHeartBeat() {
  if (Time::Game() - heartbeatTimeStamp < HEARTBEAT_TIMESPAN) return;
  heartbeatTimeStamp = Time::Game();
  Commands::HeartBeat();
}

void GameBehaviour::OnUnload() {
  if (Time::Game() - unloadTime < UNLOAD_TIMESPAN) return;
  unloadTime = Time::Game();
  if (DataManager::Instance().ServerData) Assets::Unload();
}
