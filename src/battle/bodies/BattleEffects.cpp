/*
 * Makes the short-lived figures of a fight and sees to their end. Blasts, spells, missiles and
 * shields all come from `MakeEffect`; blasts and spells then go through `PlayAndDestroy`, while a
 * missile is destroyed by its own tween on arrival. The other functions work on bodies and figures
 * that the caller keeps, and share `DurationOf` to learn whether an animation exists.
 */
#include "battle/bodies/BattleEffects.h"

#include <cmath>
#include <initializer_list>
#include <utility>

#include "engine/anim/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/ui/Views.h"
#include "ui/UIManager.h"

namespace {

constexpr float kChestHeight = 180;

// A figure is shown through the view `frame`, which gives it its size, order and sound.
Node* MakeEffect(std::string_view key, std::string_view frame, Node* parent) {
  if (key.empty() || !parent) return nullptr;
  if (!Assets::Current().Find(key)) {
    Log::Warning("There is no battle effect {}", key);
    return nullptr;
  }
  // Without the prefix the key is itself the name of a view, and `frame` isn't used.
  if (!key.starts_with("fx_")) return Views::Make(key, parent);
  Node* effect = Views::Make(frame, parent);
  if (effect) effect->GetInChildren<Figure>()->SetFigure(key);
  return effect;
}

// Effects speed up less than the fight does, so that they are still seen at the highest step.
void PlayAndDestroy(Node* effect, std::initializer_list<std::string_view> animations, float speed) {
  // Also the lifetime of an effect that has no figure.
  float seconds = 1;
  if (auto* figure = effect->GetInChildren<Figure>()) {
    Skeleton& state = figure->State();
    // The names are tried in order until track 0 plays something. A figure that already plays an
    // animation there keeps it.
    for (std::string_view each : animations)
      if (state.Playing(0).empty()) state.Play(0, each, false);
    // At fight speed 4 the time scale is 2, so an animation of 3 seconds lasts 1.5. The speed must
    // be above 0, as the scale divides the duration.
    state.SetTimeScale(std::sqrt(speed));
    seconds = BattleEffects::DurationOf(*figure, state.Playing(0)) / state.TimeScale();
  }
  Tween::Sequence(effect).Wait(seconds).OnComplete([effect] { effect->Destroy(); });
}

}  // namespace

Node* BattleEffects::Container() {
  // A reference, so that a container made here is stored in the `UIManager` and found by the next
  // call.
  Ref<Node>& container = UIManager::Instance().BattleContainer;
  if (!container) container = Views::Make("BattleEffect");
  return container.Get();
}

Node* BattleEffects::ShowBlast(std::string_view key, Node* parent, float speed) {
  Node* blast = MakeEffect(key, "BattleBlast", parent);
  if (blast) PlayAndDestroy(blast, {"animation"}, speed);
  return blast;
}

Node* BattleEffects::ShowSpell(std::string_view key, Node* parent, float speed, bool mirrored) {
  Node* spell = MakeEffect(key, "BattleSpell", parent);
  if (!spell) return nullptr;
  spell->SetLocalScale({mirrored ? -1.f : 1.f, 1});
  PlayAndDestroy(spell, {"cast", "animation", "idle"}, speed);
  auto* figure = spell->GetInChildren<Figure>();
  if (figure && IsBlast(*figure)) spell->SetLocalPosition({0, kChestHeight, 0});
  return spell;
}

void BattleEffects::Shoot(std::string_view key, Node* shooter, const Flight& flight,
                          std::function<void()> onArrival) {
  Node* missile = MakeEffect(key, "BattleMissile", shooter);
  if (!missile) return;
  missile->SetPosition(flight.from);
  Vec3 way = flight.to - flight.from;
  // The angle is in degrees and turns a figure drawn facing right: a way of (100, 100) gives 45,
  // one straight to the left 180.
  missile->SetLocalRotation(std::atan2(way.y, way.x) * 180 / kPi);
  Tween::Position(missile, flight.to, flight.seconds)
      .Delay(flight.delay)
      .Ease(Ease::InSine)
      .OnComplete([missile, onArrival = std::move(onArrival)] {
        // `onArrival` is called without a check, so it must hold a function.
        missile->Destroy();
        onArrival();
      });
}

Node* BattleEffects::MakeShield(int32_t circleIndex, Node* parent) {
  // Circle 3 asks for the view "Shield_03". Such a key never starts with `fx_`, so the frame can
  // stay empty.
  return MakeEffect(fmt::format("Shield_0{}", circleIndex), "", parent);
}

void BattleEffects::Flush(Graphic* body, Color own) {
  // The end colour comes from the caller because the body's present one may still be the red of
  // the last blow.
  body->SetColor(Color::Hex(0xFF9C9C));
  Tween::Color(body, own, 0.22f).Ease(Ease::InQuad);
}

void BattleEffects::PlayOnce(Figure& figure, std::string_view animation) {
  Skeleton& state = figure.State();
  // Otherwise each run would add one more listener. It also removes listeners that others have
  // added to this figure.
  state.onComplete.Clear();
  state.onComplete.Add([&figure](const SkeletonEvent&) { figure.node->SetActive(false); });
  // A figure that lacks the animation is hidden at once, instead of waiting for an end that
  // wouldn't come.
  figure.node->SetActive(DurationOf(figure, animation) > 0);
  state.Play(0, animation, false);
}

void BattleEffects::SetLoop(Figure* figure, std::string_view animation, bool on) {
  // Whether the node is active tells whether the loop runs, so asking for another animation while
  // the figure is shown changes nothing.
  if (!figure || figure->node->ActiveSelf() == on) return;
  figure->node->SetActive(on);
  if (on) {
    figure->State().Play(0, animation, true);
  } else {
    figure->State().Clear(0);
  }
}

bool BattleEffects::IsBlast(Figure& figure) {
  return figure.State().Playing(0) == "animation" && DurationOf(figure, "cast") > 0;
}

float BattleEffects::DurationOf(Figure& figure, std::string_view animation) {
  auto& data = figure.State().Data();
  return data ? data->Duration(animation) : 0;
}
