#include "driver/Sight.h"

#include <cctype>

#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"

namespace {

Rect OnScreen(const Node& node) {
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

std::string OwnText(const Node& node) {
  auto* text = node.Get<Text>();
  return text ? WithoutMarkup(text->GetText()) : "";
}

void EachBelow(const Node* node, const std::function<void(Node*)>& use) {
  for (Node* child : node->Children()) {
    use(child);
    EachBelow(child, use);
  }
}

}  // namespace

Sight::Sight(const Node& node) : area(OnScreen(node)) {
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
    if (each != &node && each->Get<Mask>()) area = area.Intersect(OnScreen(*each));
  }
  if (!hidden && (area.width <= 0 || area.height <= 0))
    hidden = "it lies outside of what can be seen";
}

std::vector<Node*> FindNodes(std::string_view path) {
  if (path.starts_with('/')) path.remove_prefix(1);
  std::vector<Node*> found;
  EachBelow(Scene::Root(), [&](Node* node) {
    auto rest = path;
    for (Node* each = node; each; each = each->Parent()) {
      auto slash = rest.rfind('/');
      if (each->Name() != rest.substr(slash + 1)) return;
      if (slash == rest.npos) return found.push_back(node);
      rest = rest.substr(0, slash);
    }
  });
  return found;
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
    Rect area = OnScreen(*node);
    lines += fmt::format(" {:.0f},{:.0f} {:.0f}x{:.0f}{}\n", area.x, area.y, area.width,
                         area.height, node->Active() ? "" : " inactive");
  });
  return lines;
}
