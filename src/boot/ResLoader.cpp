/*
 * Works through a queue of loading steps, one at a time, in a routine of the owning component, and
 * reports progress through callbacks.
 */
#include "boot/ResLoader.h"

#include "engine/base/Guard.h"
#include "engine/scene/Node.h"
#include "engine/ui/Views.h"
#include "foundation/ConfigManager.h"

Routine LoadObject::ReadData() { co_await NextFrame(); }

Routine LoadConfigObject::ReadData() {
  if (auto* table = ConfigManager::Instance().GetCollectionInstance(key))
    Guarded(key.c_str(), [table] { table->Load(); });
  co_return;
}

Routine LoadUIAssetConfigObject::ReadData() {
  auto outsideScene = Node::MakeTemplate(key);
  Views::Make(key, outsideScene.get());
  co_return;
}

void ResLoader::Clear() {
  running.Stop();
  steps.clear();
  IsDone = false;
}

void ResLoader::StartQueue() {
  running.Stop();
  IsDone = false;
  if (OnStart) OnStart();
  // The steps are counted after OnStart, so steps added by that callback still belong to this run.
  running = owner->Start(RunSteps(int(steps.size())));
}

Routine ResLoader::RunSteps(int total) {
  for (int done = 0; done < total; ++done) {
    // This shared copy keeps the step alive until its ReadData has finished, whatever happens to
    // the list meanwhile.
    auto step = steps[done];
    co_await step->ReadData();
    if (OnLoading) OnLoading(done + 1, total);
  }
  IsDone = true;
  if (OnComplete) OnComplete();
}
