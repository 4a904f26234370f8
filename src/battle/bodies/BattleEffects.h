#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/anim/Figures.h"
#include "engine/scene/Node.h"

// Missiles, blasts and spells. A key names a view, or an `fx_` figure, which is then played with
// the animation that fits its use. An empty or unknown key shows nothing. `speed` is the fight's.
namespace BattleEffects {

// The scene object "BattleEffect". It holds the bodies and their effects, in canvas units.
Node* Container();

// Each plays once at its parent's place and then destroys itself.
Node* ShowBlast(std::string_view key, Node* parent, float speed);
Node* ShowSpell(std::string_view key, Node* parent, float speed, bool mirrored);

struct Flight {
  Vec3 from, to;  // in the world
  float delay = 0, seconds = 0;
};
// The missile belongs to the shooter's body and vanishes with it. Then, and when there is no such
// missile, `onArrival` isn't called.
void Shoot(std::string_view key, Node* shooter, const Flight& flight,
           std::function<void()> onArrival);

// A magic circle's shield, which stays until it is destroyed; nullptr for a circle without one.
Node* MakeShield(int32_t circleIndex, Node* parent);

// Reddens a body that has been hit, and gives it its own colour back, however quickly the blows
// follow each other.
void Flush(Graphic* body, Color own = {});

// Shows the figure for one run of an animation.
void PlayOnce(Figure& figure, std::string_view animation);
// Shows the figure with a repeating animation, or hides it. One that is running isn't restarted.
void SetLoop(Figure* figure, std::string_view animation, bool on);

// The blasts of the elements are drawn around their origin; other effects stand on the ground.
bool IsBlast(Figure& figure);
// Returns 0 for an animation that the figure lacks.
float DurationOf(Figure& figure, std::string_view animation);

}  // namespace BattleEffects
