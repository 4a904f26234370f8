#include "driver/LayoutFaults.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "driver/Sight.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "foundation/utils/Localize.h"

namespace {

constexpr float kSlack = 3;  // units by which anything may stick out

bool SticksOut(Rect inner, Rect outer, int axis) {
  return inner.Min()[axis] < outer.Min()[axis] - kSlack ||
         inner.Max()[axis] > outer.Max()[axis] + kSlack;
}

// The room that the letters take on the screen, without the space above and below the lines.
Rect LettersOnScreen(Text& text) {
  TextLayout& layout = text.Laid();
  Rect box = text.node->LocalRect();
  Affine toScreen = Display::View() * text.node->World();
  Vec2 min{INFINITY, INFINITY}, max{-INFINITY, -INFINITY};
  for (Rect line : layout.Rects(0, layout.CharacterCount())) {
    float leading = (line.height - layout.FontSize()) / 2;
    for (Vec2 corner : {line.Min() + Vec2(0, leading), line.Max() - Vec2(0, leading)}) {
      Vec2 at = toScreen * (Vec2(box.x, box.Top()) + corner);
      min = {std::min(min.x, at.x), std::min(min.y, at.y)};
      max = {std::max(max.x, at.x), std::max(max.y, at.y)};
    }
  }
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

bool ScrollsAlong(const Node& node, int axis) {
  auto* scroll = node.Get<ScrollView>();
  return scroll && scroll->Moves(axis);
}

// Whether a mask, the edge of the screen or a notch hides a part of the area that no scrolling
// would show.
bool IsCutOff(const Node& node, Rect area, int axis) {
  for (const Node* above = node.Parent(); above; above = above->Parent()) {
    if (ScrollsAlong(*above, axis)) return false;
    if (above->Get<Mask>() && SticksOut(area, ScreenRect(*above), axis)) return true;
  }
  Vec2 size = Screen::Size();
  bool endsAtEdge = area.Min()[axis] <= kSlack || area.Max()[axis] >= size[axis] - kSlack;
  return SticksOut(area, endsAtEdge ? Rect{0, 0, size.x, size.y} : Screen::SafeArea(), axis);
}

// A label that is as wide as its text has no box but the nearest surface that its middle lies on.
const Node* SurfaceBehind(const Node& label, Vec2 middle) {
  for (const Node* above = label.Parent(); above; above = above->Parent()) {
    if (ScrollsAlong(*above, 0)) return nullptr;
    if (above->Get<Image>() && ScreenRect(*above).Contains(middle)) return above;
  }
  return nullptr;
}

const char* FindTextFault(Text& text) {
  const Node& node = *text.node;
  // What is typed scrolls within its field.
  if (text.Laid().CharacterCount() == 0 || node.GetInParents<TextInput>()) return nullptr;
  Rect letters = LettersOnScreen(text);
  for (int axis : {0, 1}) {
    // A box without an extent only marks the place of its text.
    if (node.Size()[axis] > 0 && SticksOut(letters, ScreenRect(node), axis))
      return "leaves its box";
    if (IsCutOff(node, letters, axis)) return "is cut off";
  }
  const Node* surface = SurfaceBehind(node, letters.Center());
  return surface && SticksOut(letters, ScreenRect(*surface), 0) ? "leaves its background" : nullptr;
}

bool LiesOutsideScreen(const Node& control) {
  Rect area = ScreenRect(control);
  for (int axis : {0, 1}) {
    bool spansScreen = (area.Max() - area.Min())[axis] >= Screen::Size()[axis] - kSlack;
    if (!spansScreen && IsCutOff(control, area, axis)) return true;
  }
  return false;
}

// A button that covers the screen only keeps touches from what lies below.
bool HasNoUse(const Node& node) {
  auto* button = node.Get<Button>();
  return button && button->Interactable() && !button->HasAction() && !CoversScreen(node) &&
         ControlAt(ScreenRect(node).Center()) == &node;
}

// A busy finger and the key for Back know a way back by its sound.
bool HidesWayBack(const Node& node) {
  auto* image = node.Get<Image>();
  auto* button = node.Get<Button>();
  std::string look = image ? Print(image->Sprite()) : "";
  return button && (look == "back" || look == "close") && !button->LeadsBack();
}

// A fade tells of rows beyond the edge. Without any it is a pale box.
bool FadesNothing(const Node& node) {
  auto* image = node.Get<Image>();
  auto* list = node.Parent() ? node.Parent()->Get<ScrollView>() : nullptr;
  return image && list && Print(image->Sprite()) == "fade_paper" && image->GetColor().a > 0.01f &&
         list->Content()->Size().y <= list->node->Size().y;
}

bool OffersGift(const Text& label) {
  std::string text = WithoutMarkup(label.GetText());
  return std::ranges::any_of(std::array{"Common/claim", "Common/free"}, [&](const char* key) {
    std::string word = Localize(key);
    return text == word || text.starts_with(word + " ");
  });
}

// What gives something for nothing is gold, or grey as long as it doesn't.
const char* FindLookFault(const Text& label) {
  if (!OffersGift(label)) return nullptr;
  for (const Node* above = label.node; above; above = above->Parent()) {
    auto* surface = above->Get<Image>();
    if (!surface || !surface->Sprite()) continue;
    std::string_view sprite = surface->Sprite()->name;
    if (!sprite.starts_with("button_")) continue;
    if (sprite.ends_with("_off")) return nullptr;
    auto* control = above->GetInParents<Selectable>();
    if (control && control->Interactable())
      return sprite == "button_primary" ? nullptr : "isn't on a gold button";
    bool isShownGrey = control && control->node == above;
    return isShownGrey ? nullptr : "can't be pressed but isn't grey";
  }
  return nullptr;
}

// What shows beneath a panel that is as wide as the screen but ends within a phone's gesture bar.
struct Strip {
  std::string panel;
  Vec2 middle;
};

// Later nodes are drawn over earlier ones, and may cover the strips beneath these.
void CollectStrips(const Node& node, const std::string& path, std::vector<Strip>& strips) {
  if (!node.Active()) return;
  if (node.Get<Image>()) {
    Rect area = ScreenRect(node);
    std::erase_if(strips, [&](const Strip& each) { return area.Contains(each.middle); });
    if (area.width >= Screen::Size().x - kSlack && area.y > kSlack &&
        area.y <= Screen::SafeArea().y + kSlack)
      strips.push_back({path, {area.Center().x, area.y / 2}});
  }
  for (Node* child : node.Children()) CollectStrips(*child, path + "/" + child->Name(), strips);
}

bool IsHidden(const Node& node) {
  auto* group = node.Get<CanvasGroup>();
  return !node.Active() || (group && group->Alpha() <= 0);
}

struct Letters {
  std::string path;
  Rect area;
};

// Returns what masks leave of the area.
Rect ClipByMasks(const Node& node, Rect area) {
  for (const Node* above = node.Parent(); above; above = above->Parent())
    if (above->Get<Mask>()) area = area.Intersect(ScreenRect(*above));
  return area;
}

bool IsTurned(const Node& node) {
  Vec2 right = node.World().Direction({1, 0});
  return std::abs(right.y) > 0.01f * std::abs(right.x);
}

// Later nodes are drawn over earlier ones. Letters beneath a picture are no fault.
void CollectOverlaps(const Node& node, const std::string& path, std::vector<Letters>& drawn,
                     std::vector<std::string>& faults) {
  if (IsHidden(node)) return;
  if (auto* image = node.Get<Image>(); image && image->GetColor().a > 0) {
    Rect area = ScreenRect(node);
    std::erase_if(drawn, [&](const Letters& each) { return area.Contains(each.area.Center()); });
  }
  auto* text = node.Get<Text>();
  if (text && text->Laid().CharacterCount() > 0 && !IsTurned(node)) {
    Rect area = ClipByMasks(node, LettersOnScreen(*text));
    for (auto& each : drawn) {
      Rect common = area.Intersect(each.area);
      if (common.width > kSlack && common.height > kSlack)
        faults.push_back(path + " lies over " + each.path);
    }
    drawn.push_back({path, area});
  }
  for (Node* child : node.Children())
    CollectOverlaps(*child, path + "/" + child->Name(), drawn, faults);
}

void CollectFaults(const Node& node, const std::string& path, std::vector<std::string>& faults) {
  if (IsHidden(node)) return;
  if (auto* text = node.Get<Text>())
    for (const char* fault : {FindTextFault(*text), FindLookFault(*text)})
      if (fault)
        faults.push_back(fmt::format("{}: \"{}\" {}", path, WithoutMarkup(text->GetText()), fault));
  if (node.Get<Selectable>() && LiesOutsideScreen(node))
    faults.push_back(path + " lies outside the screen");
  if (HidesWayBack(node)) faults.push_back(path + " leads back, but doesn't sound like it");
  if (FadesNothing(node)) faults.push_back(path + " fades out nothing");
  if (HasNoUse(node)) faults.push_back(path + " does nothing when it is tapped");
  for (Node* child : node.Children()) CollectFaults(*child, path + "/" + child->Name(), faults);
}

bool OffersButton(const Node& root, std::string_view sprite) {
  auto shows = [sprite](const Node* control) {
    auto* image = control->Get<Image>();
    return image && Print(image->Sprite()) == sprite && CanBeTouched(*control);
  };
  return std::ranges::any_of(FindControls(root), shows);
}

}  // namespace

std::vector<std::string> FindLayoutFaults(const Node& root) {
  std::vector<std::string> faults;
  CollectFaults(root, root.Name(), faults);
  // A page is left by its arrow, a dialog by its cross.
  if (OffersButton(root, "back") && OffersButton(root, "close"))
    faults.push_back(root.Name() + " has both a back arrow and a close button");
  std::vector<Letters> drawn;
  CollectOverlaps(root, root.Name(), drawn, faults);
  std::vector<Strip> strips;
  CollectStrips(root, root.Name(), strips);
  for (auto& each : strips) faults.push_back(each.panel + " ends above the screen's lower edge");
  return faults;
}
