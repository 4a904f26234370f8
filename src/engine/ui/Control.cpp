/*
 * Decides whether a control takes a tap, and shows its state. A tap that passes Ready plays the
 * sound, starts the pause, calls BeforeTap and ends in the subclass's OnTap. Press starts the
 * shrinking, which Depth derives from the time passed and OnDrawSubtree applies. Changes of
 * interactable, waits and presses go through ShowState, which picks the sprite variant and tells
 * the marks.
 */
#include "engine/ui/Control.h"

#include <utility>

#include "engine/assets/Assets.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ControlMark.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"

COMPONENT_SOURCE(NeedsCalm)
COMPONENT_SOURCE(ShowsDefeat)
COMPONENT_SOURCE(ShowsResult)

bool Price::TakesGems(const Node& control) {
  bool takesGems = false;
  // Prices on inactive nodes or switched off don't count, and one precious price is enough.
  control.EachInChildren<Price>(
      [&](Price* each) { takesGems |= each->Active() && each->IsPrecious(); });
  return takesGems;
}

constexpr float kPressTime = 0.08f, kReleaseTime = 0.12f;
constexpr float kShrink = 16, kWidest = 1000;
constexpr Color kGreyLabel = Color::Hex(0x6B5F88);

bool Selectable::Interactable() const {
  if (!interactable) return false;
  // One group that isn't interactable, at any height above, disables the control.
  for (Node* each = node; each; each = each->Parent())
    if (auto* group = each->Get<CanvasGroup>(); group && !group->Interactable()) return false;
  return true;
}

void Selectable::SetInteractable(bool value) {
  if (interactable == value) return;
  interactable = value;
  ShowState();
}

// The later end wins: a hold of 1 second doesn't shorten one that has 3 left. Release drops them
// all.
void Selectable::Hold(float seconds) { heldUntil = std::max(heldUntil, Time::Real() + seconds); }
void Selectable::Release() { heldUntil = 0; }
bool Selectable::Ready() const { return Interactable() && !Waiting() && Time::Real() >= heldUntil; }

void Selectable::BeginWait() {
  ++waits;
  ShowState();
}

void Selectable::EndWait() {
  --waits;
  ShowState();
}

Image* Selectable::Picture() const { return picture ? picture.Get() : node->Get<Image>(); }

bool Selectable::ShowVariant(std::string_view ending) {
  Image* shown = Picture();
  if (!shown) return false;
  SpriteRef variant;
  if (!ending.empty() && shown->Sprite()) {
    std::string key = shown->Sprite()->name + std::string(ending);
    if (Assets::Current().Find(key)) variant = Assets::Sprite(key);
  }
  shown->SetStandIn(variant);
  return bool(variant);
}

void Selectable::RunOperation() {
  bool isNeeded =
      operation == Operation::Close || (operation == Operation::OpenScreen && !argument.empty());
  if (!isNeeded) return;
  for (Node* each = node; each; each = each->Parent()) {
    auto components = each->Components();
    for (Component* component : components) {
      // Starts as true, so a handler that fails before it answers still ends the search.
      bool done = true;
      Guarded("operation", [&] {
        done = operation == Operation::Close ? component->OnCloseTap()
                                             : component->OnOpenScreenTap(argument);
      });
      if (done) return;
    }
  }
  Log::Error("{}: nothing above answers its operation", node->Name());
}

void Pressable::OnActivate() {
  held = pressed = false;
  depthBefore = 0;
  ShowState();
}

void Pressable::OnPointerClick(PointerEvent&) {
  if (!Ready()) return;
  if (PlaySound) Guarded("sound", [&] { PlaySound(sound); });
  // Held before the handlers run, so a Release in one of them isn't overwritten.
  if (pause > 0) Hold(pause);
  if (BeforeTap) BeforeTap(*this);
  OnTap();
}

bool Pressable::IsScreenWide() const {
  Vec2 size = node->LocalRect().Size(), screen = Screen::Size();
  return size.x >= screen.x && size.y >= screen.y;
}

void Pressable::Press(bool down) {
  if (pressed == down) return;
  // Read before pressed changes, since Depth depends on it. Released after 0.04 s, the depth is
  // 0.5 and needs 0.06 s to reach 0, without a jump.
  depthBefore = Depth();
  pressed = down;
  since = Time::Real() - Time::RealDelta();  // so that it moves in this frame already
  ShowState();
  node->Touch();
}

float Pressable::Depth() const {
  auto passed = float(Time::Real() - since);
  return pressed ? std::min(depthBefore + passed / kPressTime, 1.f)
                 : std::max(depthBefore - passed / kReleaseTime, 0.f);
}

void Pressable::OnDrawSubtree(Painter& painter) {
  if (isGrey) painter.DyeTexts(kGreyLabel);
  float depth = Depth();
  if (depth == 0) return;
  // Asks for another frame while the depth still moves; a button held at full depth asks for none.
  if (depth < 1 || !pressed) node->Touch();
  Rect area = node->LocalRect();
  // A button as wide as the screen is a backdrop, and doesn't shrink.
  if (area.width > kWidest) return;
  // Full depth takes 5 percent off, but 16 units at most: 10 of a width of 200, 16 of 800. The
  // shift by the centre times 1 - scale keeps the centre in place.
  float scale = 1 - depth * std::min(0.05f, kShrink / area.width);
  painter.Transform(Affine::Make(area.Center() * (1 - scale), 0, {scale, scale}));
}

void Pressable::ShowState() {
  bool hasVariant = ShowVariant(!interactable ? "_off" : pressed || Waiting() ? "_down" : "");
  // Grey needs an "_off" sprite to exist, and follows the control's own flag, not the groups
  // above.
  bool wasGrey = std::exchange(isGrey, hasVariant && !interactable);
  if (isGrey == wasGrey) return;
  node->EachInChildren<ControlMark>([this](ControlMark* mark) {
    // Skips marks that belong to another Pressable nested in this one.
    if (mark->node->GetInParents<Pressable>() == this) mark->OnControlChange(isGrey);
  });
}
