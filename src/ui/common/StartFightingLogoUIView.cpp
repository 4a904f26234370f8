/*
 * Speeds an animation up by a setting saved per player, then removes its node. The figure, the
 * animator and the delay share one factor, so the removal keeps pace with the playback.
 */
#include <algorithm>

#include "data/DataManager.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Figures.h"
#include "engine/base/Preferences.h"
#include "engine/scene/Node.h"
#include "foundation/utils/Delays.h"
#include "records/Player.h"

namespace {

// Plays the logo that opens a fight, at the player's battle speed, and then destroys itself.
class StartFightingLogoUIView : public Component {
  COMPONENT(StartFightingLogoUIView, Component, duration)
 protected:
  void OnStart() override {
    auto& player = DataManager::Instance().ServerData;
    float saved = Preferences::GetFloat((player ? player->RoleId : "") + "_BattleSpeed", 1.5f);
    // A saved 1.5 is the normal pace and lower values don't slow the logo: 3 gives 2, and the node
    // goes after 0.6 instead of 1.2, while 1 still gives 1.
    float speed = std::max(1.f, saved / 1.5f);
    node->GetInChildren<Figure>()->State().SetTimeScale(speed);
    auto* logo = node->Get<Animator>();
    logo->SetSpeed(speed);
    logo->Play("Startfighting");
    Utils::DelayInvoke(this, duration / speed, [this] { node->DisposeAndDestroy(); });
  }

 private:
  float duration = 1.2f;
};
COMPONENT_SOURCE(StartFightingLogoUIView)

}  // namespace
