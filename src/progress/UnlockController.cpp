#include "progress/UnlockController.h"

#include "engine/anim/Tween.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"

COMPONENT_SOURCE(UnlockController)

void UnlockController::StartUnlockAnimation(Ptr<UnlockConfig> row, std::function<void()> dismiss) {
  Start(Announce(std::move(row), std::move(dismiss)));
}

Routine UnlockController::Announce(Ptr<UnlockConfig> row, std::function<void()> dismiss) {
  Utils::LoadSpriteAsync(Icon.Get(), row->UnLockIcon);
  Title->SetText(Utils::TextOf("UnlockConfig", row->Id, "_unlock_name"));
  UnlockObject->SetLocalScale(1);
  UnlockObject->SetPosition(UnlockObjectPlaceHold->Position());
  UnlockBG->SetActive(true);
  co_await Seconds(1);
  UnlockBG->SetActive(false);
  if (Node* entry = Scene::Find(row->UnLockUIName)) {
    Tween::Scale(UnlockObject, 0, 0.8f);
    Tween::Position(UnlockObject, entry->Position(), 0.8f);
  }
  co_await Seconds(0.8);
  dismiss();
}
