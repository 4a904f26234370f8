#include "field/battlefield/MainScene.h"

#include "engine/base/Random.h"
#include "engine/scene/Node.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Delays.h"
#include "ui/AudioManager.h"

COMPONENT_SOURCE(MainScene)

namespace {

constexpr float kBirdDelay = 2;

}  // namespace

void MainScene::OnStart() {
  AudioManager::Instance().PlayBackgroundMusic(Sound::ValeMusic);
  birdExitScene();
  Start(LiveBird());
}

Routine MainScene::LiveBird() {
  while (true) {
    co_await Seconds(Random::Range(4.f, 8.f));
    birdRandomAction();
  }
}

void MainScene::birdEnterScene() {
  BirdSkeleton->node->SetActive(true);
  BirdSkeleton->State().Play(0, "Debut", false);
}

void MainScene::birdExitScene() { BirdSkeleton->node->SetActive(false); }

void MainScene::birdRandomAction() {
  int32_t chance = Random::Range(0, 10);
  if (birdExited) {
    if (chance > 7) return;
    birdExited = false;
    Utils::DelayInvoke(this, kBirdDelay, [this] { birdEnterScene(); });
  } else if (chance < 5) {
    BirdSkeleton->State().Play(0, chance < 3 ? "interaction_01" : "interaction_02", false);
  } else if (chance == 8) {
    birdExited = true;
    BirdSkeleton->State().Play(0, "exit", false);
    Utils::DelayInvoke(this, kBirdDelay, [this] { birdExitScene(); });
  }
}
