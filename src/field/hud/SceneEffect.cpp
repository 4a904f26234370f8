/*
 * Shows the deployed dragon on its button and stages the arrival of the first one. A first
 * deployment sets isDragonOnItsWay, which keeps the button locked while the routine waits its turn
 * and sends the dragon flying. The hatching animation starts with its own event, and a marker
 * inside that animation clears the flag and reveals the button. Other refreshes go through
 * initDragonBtn, which reads the flag and the player's dragon data each time.
 */
#include "field/hud/SceneEffect.h"

#include "data/DataManager.h"
#include "data/DragonEvents.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "ui/Turns.h"

COMPONENT_SOURCE(MainUIConainerDragonBtn)
COMPONENT_SOURCE(SceneEffect)

using namespace GameEventDef;

void MainUIConainerDragonBtn::Show(const DragonDetail& dragon) {
  levelText->SetText(Utils::LevelText(dragon.Level));
  SetStar(dragon.Star);
  auto kind = Lookup<DragonGenieConfig>(dragon.ConfigId);
  // Level and stars are already drawn here. Without a configuration row the pictures stay as they
  // were.
  if (!kind) return;
  Utils::LoadSpriteAsync(DragonIcon, kind->EntranceIcon);
  Utils::LoadSpriteAsync(Background, kind->EntranceBg);
  Utils::LoadSpriteAsync(QualityIcon, kind->QualityIcon, true);

  // The figure takes the icon's place if it has the animation for this button.
  constexpr const char* kPose = "inspect_04";
  SkeletonRef figure;
  // The order matters: the figure is asked for the animation only once the name has been parsed
  // and the figure exists.
  bool canPose = Parse(kind->SkeletonName, figure) && figure && figure->FindAnimation(kPose) >= 0;
  if (canPose) Utils::LoadSkeleton(dragonSkel.Get(), kind->SkeletonName, kPose);
  dragonSkel->node->SetActive(canPose);
  DragonIcon->node->SetActive(!canPose);
}

void SceneEffect::OnStart() {
  AddGlobalEvent(EVENT_FIRST_DRAGON_DEPLOYED, [this] { Start(BringFirstDragon()); });
  AddGlobalEvent(EVENT_DRAGON_BTN_UNLOCK, [this] { ShowUnlockDragonAnimation(); });
  AddGlobalEvent(EVENT_DRAGON_MAIN_VIEW_REFRESH, [this] { initDragonBtn(); });
  UpgradeAnimation->State().onComplete.Add([this](auto&) { dismissUpgradeAnim(); });
  auto& hatching = UnlockDragonAnimation->State();
  hatching.onComplete.Add([this](auto&) { UnlockDragonAnimation->node->SetActive(false); });
  hatching.onEvent.Add([this](const SkeletonEvent& event) {
    // The animation may carry other markers. At this one the dragon appears, so the button changes
    // in the middle of the hatching and not at its end.
    if (event.name != "dargoncomeout") return;
    isDragonOnItsWay = false;
    initDragonBtn();
  });
  initDragonBtn();
}

// The button stays as it was until the dragon has flown there and hatched on it.
Routine SceneEffect::BringFirstDragon() {
  // The flag must be set before the refresh, or the button would show the dragon before its
  // flight.
  isDragonOnItsWay = true;
  initDragonBtn();
  co_await AwaitTurn(this, Turn::News);
  // The dragon is read after the wait, because another may have been deployed in the meantime.
  auto dragon = Player().DragonData ? Player().DragonData->Deployed() : nullptr;
  auto kind = dragon ? Lookup<DragonGenieConfig>(dragon->ConfigId) : nullptr;
  if (kind) {
    Utils::LoadSkeleton(flyingDragon, kind->SkeletonName, "idle");
    flyingDragon->node->SetActive(true);
    flyingDragon->node->SetLocalScale(1);
    flyingDragon->node->SetLocalPosition({});
    flight->DoAnim();
  } else {
    isDragonOnItsWay = false;
  }
}

void SceneEffect::initDragonBtn() {
  auto& owned = Player().DragonData;
  bool isFielded = owned && owned->InBattleDragonId > 0 && !isDragonOnItsWay;
  DragonBtnLockContainer->SetActive(!isFielded);
  DragonBtnDragon->node->SetActive(isFielded);
  if (!isFielded) return;
  if (auto dragon = owned->Deployed()) DragonBtnDragon->Show(*dragon);
}

void SceneEffect::ShowUnlockDragonAnimation() {
  // The animation has its own node, so it's moved onto the button each time before it plays.
  UnlockDragonAnimation->node->SetPosition(DragonBtnObject->Position());
  UnlockDragonAnimation->node->SetActive(true);
  UnlockDragonAnimation->State().Play(0, "unlockdargon", false);
}
