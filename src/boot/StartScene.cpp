/*
 * Registers, during static initialisation, a builder for "LoadingScene" that makes the main
 * camera, initialises the UI manager and gets the audio manager. A ticker on the camera then
 * updates the UI every frame.
 */
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "foundation/AudioManager.h"
#include "ui/UIManager.h"

namespace {

class ScreenTicker : public Component {
  COMPONENT(ScreenTicker, Component)
 protected:
  void OnFrame() override { UIManager::Instance().DoUpdate(); }
};

const bool registered = [] {
  Scene::Register("LoadingScene", [] {
    Node* camera = Node::Make("MainCamera");
    camera->Add<Camera>()->SetMain(true);
    camera->Add<ScreenTicker>();
    UIManager::Instance().Init();
    AudioManager::Instance();
  });
  return true;
}();

}  // namespace
