#include "ui/KeyActions.h"

#include <optional>

#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "engine/ui/TextInput.h"
#include "ui/UIManager.h"
#include "ui/widgets/HollowOutMask.h"

namespace {

// Returns the button that a touch would reach.
Button* ButtonAt(Vec2 point) {
  Graphic* hit = Display::Touched(point);
  return hit ? hit->node->GetInParents<Button>() : nullptr;
}

Vec2 MiddleOf(const Component& control) {
  return Display::View() * control.node->World() * control.node->LocalRect().Center();
}

// Returns whether something else than the button's own screen would take a touch, such as a video.
bool IsCovered(const Button& button, const UIContext& screen) {
  Graphic* hit = Display::Touched(MiddleOf(button));
  return hit && hit->node->GetInParents<UIContext>() != &screen;
}

// Returns whether a dialog that is a part of the button's screen lies over it.
bool IsBehindDialog(const Button& button) {
  Graphic* hit = Display::Touched(MiddleOf(button));
  return hit && !button.IsScreenWide() && hit->node->GetInParents<Button>() != &button &&
         hit->node->GetInParents<UIContext>() == button.node->GetInParents<UIContext>();
}

// Returns the button that takes a tap anywhere on the screen, if there is one.
Button* FindScreenWideButton() {
  Button* button = ButtonAt(Screen::Size() / 2);
  return button && button->IsScreenWide() ? button : nullptr;
}

bool CloseDropdown() {
  Ref<Dropdown> open;
  Scene::Root()->EachInChildren<Dropdown>([&](Dropdown* each) {
    if (each->IsOpen()) open = each;
  });
  if (open) open->Close();
  return bool(open);
}

// The lines of stories and tutorials go on at a tap anywhere.
bool TapDialogue() {
  Button* button = FindScreenWideButton();
  if (!button || button->ClosesScreen()) return false;
  Pointer::TapByKey(Screen::Size() / 2);
  return true;
}

// Returns where a tutorial or the guide of a quest points.
std::optional<Vec2> FindAskedTap() {
  std::optional<Vec2> place;
  Scene::Root()->EachInChildren<HollowOutMask>([&](HollowOutMask* each) {
    if (!place) place = each->AskedTap();
  });
  return place;
}

// What takes gems may have opened just now, under a busy key. So only a finger pays them.
std::optional<Vec2> FindLargestGoldButton() {
  std::optional<Vec2> place;
  float largest = 0;
  Scene::Root()->EachInChildren<Button>([&](Button* each) {
    auto* picture = each->node->Get<Image>();
    if (!picture || !picture->Sprite() || picture->Sprite()->name != "button_primary") return;
    Vec2 size = each->node->LocalRect().Size(), middle = MiddleOf(*each);
    if (size.x * size.y <= largest || ButtonAt(middle) != each || Price::TakesGems(*each->node))
      return;
    largest = size.x * size.y;
    place = middle;
  });
  return place;
}

}  // namespace

bool KeyActions::GoBack() {
  if (CloseDropdown() || TapDialogue()) return true;
  UIContext* top = UIManager::Instance().TopScreen();
  if (!top) return false;
  Ref<Button> close, back, backdrop;
  bool closesLater = false;
  top->node->EachInChildren<Button>([&](Button* each) {
    if (!each->Active()) return;
    if (!each->Interactable() || IsBehindDialog(*each)) {
      closesLater |= each->LeadsBack() || each->IsScreenWide();
      return;
    }
    if (each->ClosesScreen()) close = each;
    if (each->LeadsBack()) back = each;
    if (each->IsScreenWide()) backdrop = each;
  });
  // The X comes first, since a question's other button may decide something.
  if (!close) close = back;
  if (!close) close = backdrop;  // some panels only close by a tap beside them
  if (!close) return closesLater;
  if (IsCovered(*close, *top)) return true;
  // What the player has asked for he may leave even while its pictures are still coming, but not
  // the end of a fight or what he has won.
  bool isExpected = !top->IsUnasked() && top->Row().Kind == ScreenKind::Plain;
  if (isExpected || !Pointer::IsStrayTap(MiddleOf(*close))) close->Click();
  return true;
}

void KeyActions::PressMainButton() {
  if (CloseDropdown()) return Pointer::TapByKey({});
  if (TapDialogue()) return;
  if (auto asked = FindAskedTap()) {
    Button* button = ButtonAt(*asked);
    return Pointer::TapByKey(button && Price::TakesGems(*button->node) ? std::nullopt : asked);
  }
  std::optional<Vec2> place = FindLargestGoldButton();
  if (!place && FindScreenWideButton()) place = Screen::Size() / 2;  // closes a pop-up of rewards
  Pointer::TapByKey(place);
}

void KeyActions::FocusFirstField() {
  Ref<TextInput> first;
  Scene::Root()->EachInChildren<TextInput>([&](TextInput* each) {
    Graphic* hit = Display::Touched(MiddleOf(*each));
    if (!first && hit && hit->node->IsUnder(each->node)) first = each;
  });
  if (first) first->Focus();
}
