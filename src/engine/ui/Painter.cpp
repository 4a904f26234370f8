#include "engine/ui/Painter.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <span>
#include <utility>

#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Screen.h"

namespace {

// Subtrees of a map hold no other layers, and those of other layers hold no map, so a camera that
// sees only one side needn't walk the other.
bool HoldsNothingFor(uint32_t mask, RenderLayer layer) {
  constexpr uint32_t kOutsideMaps = (1u << int(RenderLayer::Bigmap)) - 1;
  if (mask >> int(layer) & 1 || layer == RenderLayer::Default) return false;
  return layer >= RenderLayer::Bigmap || !(mask & kOutsideMaps);
}

}  // namespace

void Painter::Draw(Node* root, const Affine& from, Vec2 size, uint32_t layers, DrawList& into) {
  into.size = size;
  Collect(root, from, {0, 0, size.x, size.y}, layers, into);
}

void Painter::Record(Node* root, const Affine& from, uint32_t layers, StillPicture& into) {
  constexpr float kFar = 1e6f;
  into.list.Clear();
  into.textures.clear();
  into.handle = nullptr;
  isRecording = true;
  Collect(root, from, {-kFar, -kFar, 2 * kFar, 2 * kFar}, layers, into.list);
  isRecording = false;
  for (const DrawCall& call : into.list.calls)
    if (call.texture) into.textures.push_back(call.texture->shared_from_this());
}

void Painter::Collect(Node* root, const Affine& from, const Rect& area, uint32_t layers,
                      DrawList& into) {
  list = &into;
  view = from;
  mask = layers;
  touching = false;
  revision = Scene::EndRevision();
  runs.clear();
  state = {.clip = area};
  Visit(root);
  Sort();
}

Graphic* Painter::Touch(Node* root, const Affine& from, Vec2 at, uint32_t layers) {
  view = from;
  mask = layers;
  touching = true;
  point = at;
  hits = 0;
  topmost = nullptr;
  state = {};
  Visit(root);
  return topmost;
}

void Painter::Visit(Node* node) {
  if (!node->activeInTree || HoldsNothingFor(mask, node->layer)) return;
  if (touching || isRecording || node->children.empty()) return VisitTree(node);
  if (!node->painted) node->painted = std::make_shared<Painted>();
  auto& painted = *static_cast<Painted*>(node->painted.get());
  if (node->revision > painted.revision || !IsSeenAsIn(painted)) {
    painted.revision = revision;
    painted.state = state;
    painted.view = view;
    painted.pixelScale = Screen::PixelScale();
    painted.mask = mask;
    painted.drawing = Painted::Unknown;
  } else if (painted.drawing == Painted::Known) {
    return Repeat(painted);
  } else if (painted.drawing == Painted::Unknown && !isRemembering) {
    return Remember(node, painted);
  }
  VisitTree(node);
}

bool Painter::IsSeenAsIn(const Painted& before) const {
  return before.mask == mask && before.view == view && before.state == state &&
         before.pixelScale == Screen::PixelScale();
}

// Draws a subtree that stands still, and remembers how.
void Painter::Remember(Node* node, Painted& painted) {
  StartRun();
  const size_t run = runs.size(), vertex = list->vertices.size(), index = list->indices.size(),
               call = list->calls.size();
  startsCall = isRemembering = true;
  VisitTree(node);
  startsCall = isRemembering = false;
  painted.drawing = runs.size() == run ? Painted::Known : Painted::Mixed;
  if (painted.drawing == Painted::Mixed) return;
  painted.vertices.assign(list->vertices.begin() + vertex, list->vertices.end());
  painted.indices.assign(list->indices.begin() + index, list->indices.end());
  painted.calls.assign(list->calls.begin() + call, list->calls.end());
  for (uint32_t& each : painted.indices) each -= uint32_t(vertex);
  for (DrawCall& each : painted.calls) each.firstIndex -= uint32_t(index);
}

void Painter::Repeat(const Painted& painted) {
  if (painted.calls.empty()) return;
  StartRun();
  const auto vertex = uint32_t(list->vertices.size()), index = uint32_t(list->indices.size());
  const size_t call = list->calls.size();
  list->vertices.insert(list->vertices.end(), painted.vertices.begin(), painted.vertices.end());
  list->indices.insert(list->indices.end(), painted.indices.begin(), painted.indices.end());
  list->calls.insert(list->calls.end(), painted.calls.begin(), painted.calls.end());
  for (size_t i = index; i < list->indices.size(); ++i) list->indices[i] += vertex;
  for (size_t i = call; i < list->calls.size(); ++i) list->calls[i].firstIndex += index;
}

void Painter::VisitTree(Node* node) {
  bool draws = node->hooks & (ComponentClass::Draw | ComponentClass::DrawSubtree);
  if (!draws) {
    for (Node* child : node->children) Visit(child);
    return;
  }
  State before = state;
  Affine viewBefore = view;
  state.skipsHidden = false;
  state.kept = nullptr;
  toScreen = view * node->World();
  current = node;
  if (node->hooks & ComponentClass::DrawSubtree)
    for (Component* each : node->components)
      if (each->active && each->hooks & ComponentClass::DrawSubtree) each->OnDrawSubtree(*this);
  if (state.kept && CanDrawStill()) {
    DrawStill(node, *state.kept);
  } else if (state.alpha > 0 && (state.touchable || !touching)) {
    if (node->hooks & ComponentClass::Draw && mask >> int(node->layer) & 1) {
      for (Component* each : node->components) {
        if (!each->active || !(each->hooks & ComponentClass::Draw)) continue;
        State own = state;
        effect = DrawEffect::None;
        each->OnDraw(*this);
        state = own;
      }
    }
    for (Node* child : node->children)
      if (!state.skipsHidden || MayShow(child)) Visit(child);
  }
  state = before;
  view = viewBefore;
}

// A still picture can be moved, but not turned, faded, darkened or clipped.
bool Painter::CanDrawStill() const {
  return !touching && !isRecording && !state.clipped && state.alpha == 1 && state.light == 1 &&
         view.a == view.d && view.b == 0 && view.c == 0;
}

void Painter::DrawStill(Node* node, KeptPicture& kept) {
  const float pixelScale = Screen::PixelScale();
  if (node->Revision() > kept.revision || view.a != kept.scale || pixelScale != kept.pixelScale ||
      mask != kept.mask) {
    kept.scale = view.a;
    kept.pixelScale = pixelScale;
    kept.mask = mask;
    kept.revision = Scene::EndRevision();
    Painter().Record(node, {view.a, 0, 0, view.d}, mask, kept.picture);
  }
  if (kept.picture.list.calls.empty()) return;
  StartRun();
  // On whole device pixels letters stay sharp.
  auto round = [&](float at) { return std::round(at * pixelScale) / pixelScale; };
  list->calls.push_back({.still = &kept.picture, .offset = {round(view.tx), round(view.ty)}});
}

bool Painter::MayShow(const Node* child) {
  constexpr float kOver = 100;  // badges and shadows stick out of their row
  if (!state.clipped || !child->activeInTree) return child->activeInTree;
  toScreen = view * child->World();
  Rect area = child->LocalRect();
  if (area.width <= 0 || area.height <= 0) return true;
  return Visible({area.x - kOver, area.y - kOver, area.width + 2 * kOver, area.height + 2 * kOver});
}

DrawOrder Painter::Place() const {
  return {state.order, state.free, state.depth, uint32_t(touching ? hits : runs.size())};
}

// Starts a new run of draw calls, unless the sort key is the last run's.
void Painter::StartRun() {
  DrawOrder now = Place();
  if (!runs.empty()) {
    DrawOrder& last = runs.back().order;
    if (last.order == now.order && last.free == now.free && last.depth == now.depth) return;
  }
  runs.push_back({now, uint32_t(list->calls.size())});
}

void Painter::Add(const Texture* texture, const Vertex* vertices, size_t count, Color tint) {
  StartRun();
  auto& calls = list->calls;
  bool fresh =
      std::exchange(startsCall, false) || calls.empty() || runs.back().firstCall == calls.size();
  if (!fresh) {
    DrawCall& last = calls.back();
    fresh = last.still || last.texture != texture || last.effect != effect ||
            last.clipped != state.clipped || (state.clipped && !(last.clip == state.clip)) ||
            (effect != DrawEffect::None && std::memcmp(last.param, param, sizeof param) != 0);
  }
  if (fresh) {
    DrawCall call{texture, effect, {}, state.clipped, state.clip, uint32_t(list->indices.size()),
                  0};
    std::copy(param, param + 4, call.param);
    calls.push_back(call);
  }

  tint.a *= state.alpha;
  for (float* part : {&tint.r, &tint.g, &tint.b}) *part *= state.light;
  bool plain = tint == Color();
  // Fixed point: 256 stands for 1. A colour that overshoots on its way may be below 0.
  auto fixed = [](float part) { return uint32_t(std::max(part, 0.f) * 256 + 0.5f); };
  uint32_t scale[4] = {fixed(tint.r), fixed(tint.g), fixed(tint.b), fixed(tint.a)};
  const Affine place = toScreen;  // a copy, so that it stays in registers during the loop
  size_t first = list->vertices.size();
  list->vertices.insert(list->vertices.end(), vertices, vertices + count);
  for (Vertex *to = &list->vertices[first], *end = to + count; to != end; ++to) {
    Vec2 at = place * Vec2{to->x, to->y};
    to->x = at.x;
    to->y = at.y;
    if (plain) continue;
    uint32_t mixed = 0;
    for (int part = 0; part < 4; ++part)
      mixed |= std::min(255u, (to->color >> 8 * part & 255) * scale[part] >> 8) << 8 * part;
    to->color = mixed;
  }
}

void Painter::Quads(const Texture* texture, const Vertex* vertices, size_t count, Color tint) {
  if (count == 0) return;
  uint32_t first = uint32_t(list->vertices.size());
  Add(texture, vertices, count, tint);
  size_t index = list->indices.size();
  list->indices.resize(index + count / 4 * 6);
  uint32_t* to = &list->indices[index];
  for (uint32_t quad = first; quad < first + count; quad += 4) {
    *to++ = quad;
    *to++ = quad + 1;
    *to++ = quad + 2;
    *to++ = quad;
    *to++ = quad + 2;
    *to++ = quad + 3;
  }
  list->calls.back().indexCount += uint32_t(count / 4 * 6);
}

void Painter::Picture(const Texture* texture, const Rect& uv, const Rect& area, Color tint) {
  const Vertex quad[] = {{area.x, area.y, uv.x, uv.Top(), 0xffffffff},
                         {area.x, area.Top(), uv.x, uv.y, 0xffffffff},
                         {area.Right(), area.Top(), uv.Right(), uv.y, 0xffffffff},
                         {area.Right(), area.y, uv.Right(), uv.Top(), 0xffffffff}};
  Quads(texture, quad, 4, tint);
}

void Painter::Triangles(const Texture* texture, const std::vector<Vertex>& vertices,
                        const std::vector<uint32_t>& indices, Color tint) {
  if (indices.empty()) return;
  uint32_t first = uint32_t(list->vertices.size());
  Add(texture, vertices.data(), vertices.size(), tint);
  for (uint32_t index : indices) list->indices.push_back(first + index);
  list->calls.back().indexCount += uint32_t(indices.size());
}

void Painter::Replay(const DrawList& recorded) {
  toScreen = Affine();
  for (const DrawCall& call : recorded.calls) {
    std::span indices(recorded.indices.data() + call.firstIndex, call.indexCount);
    auto [lowest, highest] = std::ranges::minmax(indices);
    SetEffect(call.effect, call.param);
    state.clipped = call.clipped;
    state.clip = call.clip;
    uint32_t first = uint32_t(list->vertices.size());
    Add(call.texture, &recorded.vertices[lowest], highest - lowest + 1, Color());
    for (uint32_t index : indices) list->indices.push_back(first + index - lowest);
    list->calls.back().indexCount += call.indexCount;
  }
}

void Painter::SetEffect(DrawEffect value, const float (&values)[4]) {
  effect = value;
  std::copy(values, values + 4, param);
}

void Painter::SetFree(int order) {
  state.free = true;
  state.order = order;
  state.depth = current->Position().z;
}

void Painter::SetOrder(int order) {
  state.order = order;
  state.depth = current->Position().z;
}

Rect Painter::OnScreen(const Rect& local) const {
  if (toScreen.b == 0 && toScreen.c == 0 && toScreen.a >= 0 && toScreen.d >= 0) {
    Vec2 min = toScreen * local.Min();
    return {min.x, min.y, local.width * toScreen.a, local.height * toScreen.d};
  }
  Vec2 corners[] = {toScreen * local.Min(), toScreen * Vec2{local.x, local.Top()},
                    toScreen * local.Max(), toScreen * Vec2{local.Right(), local.y}};
  Vec2 min = corners[0], max = corners[0];
  for (Vec2 each : corners) {
    min = {std::min(min.x, each.x), std::min(min.y, each.y)};
    max = {std::max(max.x, each.x), std::max(max.y, each.y)};
  }
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

bool Painter::Visible(const Rect& local) const { return OnScreen(local).Overlaps(state.clip); }

void Painter::Clip(const Rect& local) {
  Rect area = OnScreen(local);
  state.clip = touching && !state.clipped ? area : state.clip.Intersect(area);
  state.clipped = true;
}

void Painter::Transform(const Affine& local) {
  if (touching) return;
  const Affine& world = current->World();
  view = view * world * local * world.Inverse();
  toScreen = toScreen * local;
}

void Painter::Hit(Graphic* graphic, const Rect& local) {
  if (state.clipped && !state.clip.Contains(point)) return;
  if (toScreen.Determinant() == 0) return;  // scaled to nothing, it has no place on the screen
  if (!local.Contains(toScreen.Inverse() * point)) return;
  ++hits;
  DrawOrder order = Place();
  if (topmost && order < topmostOrder) return;
  topmost = graphic;
  topmostOrder = order;
}

void Painter::Sort() {
  auto before = [](const Run& a, const Run& b) { return a.order < b.order; };
  if (std::is_sorted(runs.begin(), runs.end(), before)) return;
  auto& calls = list->calls;
  for (size_t i = 0; i < runs.size(); ++i)
    runs[i].endCall = i + 1 < runs.size() ? runs[i + 1].firstCall : uint32_t(calls.size());
  sorted.assign(calls.begin(), calls.begin() + runs[0].firstCall);  // of cameras before this one
  std::sort(runs.begin(), runs.end(), before);
  for (const Run& run : runs)
    sorted.insert(sorted.end(), calls.begin() + run.firstCall, calls.begin() + run.endCall);
  calls.swap(sorted);
}
