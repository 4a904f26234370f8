#include "driver/Sight.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "engine/json/Json.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"

namespace {

std::string OwnText(const Node& node) {
  auto* text = node.Get<Text>();
  if (!text) return "";
  // The rest of a text that is being typed out is there, but invisible.
  std::string_view all = text->GetText();
  return WithoutMarkup(all.substr(0, all.find(Text::kUntyped)));
}

// A text with a link is touched there.
std::optional<Vec2> PointOnLink(Node& node) {
  constexpr float kStep = 12;
  auto* text = node.Get<Text>();
  if (!text || text->Laid().Links().empty()) return std::nullopt;
  Rect area = Sight(node).area;
  for (float y = kStep; y < area.height; y += kStep)
    for (float x = kStep; x < area.width; x += kStep)
      if (Vec2 point = area.Min() + Vec2(x, y); text->LinkIndexAt(point) >= 0) return point;
  return std::nullopt;
}

void EachBelow(const Node* node, const std::function<void(Node*)>& use) {
  for (Node* child : node->Children()) {
    use(child);
    EachBelow(child, use);
  }
}

void CollectControls(const Node& node, std::vector<Node*>& controls) {
  for (Node* child : node.Children()) {
    if (!child->Active()) continue;
    if (HandlesTouches(*child)) controls.push_back(child);
    CollectControls(*child, controls);
  }
}

std::vector<Node*> FindLabels(const std::string& text) {
  std::vector<Node*> equal, containing;
  EachBelow(Scene::Root(), [&](Node* node) {
    if (!node->Active()) return;
    std::string own = OwnText(*node);
    if (own.empty() || own.find(text) == own.npos) return;
    (own == text && !Sight(*node).hidden ? equal : containing).push_back(node);
  });
  return equal.empty() ? containing : equal;
}

// Returns the node that handles a touch of this one: itself or the nearest control above it.
template <class AnyNode>
AnyNode* TouchHandlerOf(AnyNode* node) {
  while (node && !HandlesTouches(*node)) node = node->Parent();
  return node;
}

// The copies of a node, such as the rows of a list, also answer to the name of their original.
bool AnswersTo(const Node& node, std::string_view name) {
  std::string_view own = node.Name();
  return own.starts_with(name) && (own == name || own.substr(name.size()) == "(Clone)");
}

void SortInReadingOrder(std::vector<Node*>& nodes) {
  std::ranges::stable_sort(nodes, {}, [](Node* node) {
    Vec2 middle = ScreenRect(*node).Center();
    return std::pair(-std::round(middle.y), middle.x);
  });
}

}  // namespace

Rect ScreenRect(const Node& node) {
  Rect local = node.HasRect() ? node.LocalRect() : Rect();
  Affine toScreen = Display::View() * node.World();
  Vec2 min{INFINITY, INFINITY}, max{-INFINITY, -INFINITY};
  for (Vec2 corner : {local.Min(), local.Max(), {local.x, local.Top()}, {local.Right(), local.y}}) {
    Vec2 at = toScreen * corner;
    min = {std::min(min.x, at.x), std::min(min.y, at.y)};
    max = {std::max(max.x, at.x), std::max(max.y, at.y)};
  }
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

std::string WithoutMarkup(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    size_t end = text[0] == '<' ? text.find('>') : text.npos;
    bool tag = end != text.npos && (text[1] == '/' || std::isalpha(uint8_t(text[1])));
    if (!tag) plain += text[0];
    text.remove_prefix(tag ? end + 1 : 1);
  }
  return plain;
}

Sight::Sight(const Node& node) : area(ScreenRect(node)) {
  // Nodes without an extent are seen by what stands on them.
  area.width = std::max(area.width, 1.f);
  area.height = std::max(area.height, 1.f);
  Camera* camera = Camera::Main();
  if (!node.Active())
    hidden = "it is not active";
  else if (camera && !(camera->LayerMask() & MaskOf(node.Layer())))
    hidden = "the camera leaves its layer out";
  area = area.Intersect({0, 0, Screen::Size().x, Screen::Size().y});
  for (const Node* each = &node; each && !hidden; each = each->Parent()) {
    if (auto* group = each->Get<CanvasGroup>(); group && group->Alpha() <= 0)
      hidden = "it is faded out";
    if (each != &node && each->Get<Mask>()) area = area.Intersect(ScreenRect(*each));
  }
  if (!hidden && (area.width <= 0 || area.height <= 0))
    hidden = "it lies outside of what can be seen";
}

bool HandlesTouches(const Node& node) {
  using Hook = ComponentClass::Hook;
  return std::ranges::any_of(node.Components(), [](Component* each) {
    return each->Active() && each->Class().Has(Hook::Click | Hook::Down | Hook::Drag);
  });
}

const Node* FindCover(const Node& node, Vec2 point) {
  Graphic* hit = Display::Touched(point);
  if (!hit || hit->node->IsUnder(&node)) return nullptr;
  auto* handler = TouchHandlerOf(&node);
  return handler && handler == TouchHandlerOf(hit->node) ? nullptr : hit->node;
}

bool CanBeTouched(const Node& node) {
  Sight sight(node);
  return !sight.hidden && !FindCover(node, sight.area.Center());
}

bool CoversScreen(const Node& node) {
  Rect area = Sight(node).area;
  return area.width >= Screen::Size().x - 1 && area.height >= Screen::Size().y - 1;
}

Node* ControlAt(Vec2 point) {
  Graphic* hit = Display::Touched(point);
  return TouchHandlerOf(hit ? hit->node : nullptr);
}

std::vector<Node*> FindControls(const Node& root) {
  std::vector<Node*> controls;
  CollectControls(root, controls);
  return controls;
}

bool LooksLikeWayOut(const Node& control) {
  for (auto* word : {"Close", "close", "Back", "back", "Mask", "Cancel", "OK"})
    if (control.Name().find(word) != std::string::npos) return true;
  return false;
}

std::vector<Node*> FindNodes(std::string_view path) {
  if (path.starts_with('"')) return FindLabels(Unquoted(path));
  if (path.starts_with('/')) path.remove_prefix(1);
  std::vector<Node*> found;
  EachBelow(Scene::Root(), [&](Node* node) {
    auto rest = path;
    for (Node* each = node; each; each = each->Parent()) {
      auto slash = rest.rfind('/');
      if (!AnswersTo(*each, rest.substr(slash + 1))) return;
      if (slash == rest.npos) return found.push_back(node);
      rest = rest.substr(0, slash);
    }
  });
  return found;
}

Node* FindVisible(std::string_view target) {
  for (Node* each : FindNodes(target))
    if (!Sight(*each).hidden) return each;
  return nullptr;
}

Node* FindTouchable(std::string_view target, int place) {
  auto nodes = FindNodes(target);
  std::erase_if(nodes, [](Node* each) { return !CanBeTouched(*each); });
  if (nodes.empty()) throw std::runtime_error(WhyUntouchable(target));
  if (place < 1 || size_t(place) > nodes.size())
    throw std::runtime_error(fmt::format("only {} can be touched", nodes.size()));
  SortInReadingOrder(nodes);
  return nodes[size_t(place - 1)];
}

Vec2 TouchPoint(std::string_view target, int place) {
  // A backdrop whose panel covers its middle is touched in its lower right corner.
  if (Node* node = FindVisible(target);
      node && CoversScreen(*node) && !WhyUntouchable(target).empty()) {
    Rect area = Sight(*node).area;
    Vec2 corner = area.Min() + Vec2(area.width - 8, 8);
    if (!FindCover(*node, corner)) return corner;
  }
  Node* node = FindTouchable(target, place);
  return PointOnLink(*node).value_or(Sight(*node).area.Center());
}

std::string WhyHidden(std::string_view target) {
  if (FindVisible(target)) return "";
  auto nodes = FindNodes(target);
  return nodes.empty() ? "there is no such node" : Sight(*nodes[0]).hidden;
}

std::string WhyUntouchable(std::string_view target) {
  for (Node* each : FindNodes(target))
    if (CanBeTouched(*each)) return "";
  Node* covered = FindVisible(target);
  if (!covered) return WhyHidden(target);
  return PathOf(*FindCover(*covered, Sight(*covered).area.Center())) + " would be touched instead";
}

std::string Unquoted(std::string_view word) {
  std::string text;
  return word.starts_with('"') && Json::Read(word, text) ? text : std::string(word);
}

std::string PathOf(const Node& node) {
  return node.Parent() ? PathOf(*node.Parent()) + "/" + node.Name() : "";
}

std::string TextOn(const Node& node) {
  std::string all = OwnText(node);
  EachBelow(&node, [&](Node* each) {
    if (!each->Active()) return;
    if (std::string own = OwnText(*each); !own.empty()) all += (all.empty() ? "" : "\n") + own;
  });
  return all;
}

std::string DescribeScene() {
  std::string lines;
  EachBelow(Scene::Root(), [&](Node* node) {
    lines += PathOf(*node);
    for (auto* each : node->Components()) lines += fmt::format(" {}", each->Class().name);
    if (std::string text = OwnText(*node); !text.empty()) lines += " \"" + text + "\"";
    Rect area = ScreenRect(*node);
    lines += fmt::format(" {:.0f},{:.0f} {:.0f}x{:.0f}{}\n", area.x, area.y, area.width,
                         area.height, node->Active() ? "" : " inactive");
  });
  return lines;
}
