#include "engine/anim/Figures.h"

#include <map>

#include "engine/assets/Assets.h"
#include "engine/scene/Node.h"
#include "engine/ui/Painter.h"

COMPONENT_SOURCE(SkeletonGraphic)
COMPONENT_SOURCE(SkeletonAnimation)

bool Parse(std::string_view key, SkeletonRef& value) {
  static std::map<std::string, std::weak_ptr<const SkeletonData>, std::less<>> shared;
  value = nullptr;
  if (key.empty()) return true;
  auto known = shared.find(key);
  if (known != shared.end()) value = known->second.lock();
  if (value) return true;
  std::string name(key), json = Assets::Read(key);
  if (json.empty()) return false;
  value = SkeletonData::Read(name, json, [&](std::string_view drawing) {
    return Assets::Sprite(name + "/" + std::string(drawing));
  });
  shared[name] = value;
  return value != nullptr;
}

std::string Print(const SkeletonRef& value) { return value ? value->name : ""; }

void Figure::SetFigure(SkeletonRef value, bool keepHandlers) {
  figure = std::move(value);
  Rebuild(keepHandlers);
}

void Figure::SetFigure(std::string_view key, bool keepHandlers) {
  Parse(key, figure);
  Rebuild(keepHandlers);
}

void Figure::OnBind() {
  state.SetTimeScale(speed);
  state.SetMirrored(mirrored);
  Rebuild();
}

void Figure::Rebuild(bool keepHandlers) {
  state.Reset(figure, keepHandlers);
  state.SetView(view);
  state.SetSkin(skin);
  state.Play(0, animation, loop);
  onRebuild();
}

void Figure::Advance(float seconds) {
  state.Update(seconds);
  if (!state.Changed() || announced) return;
  announced = true;
  node->Touch();
}

void Figure::Paint(Painter& painter) {
  announced = false;
  const Skeleton::Picture& picture = state.Draw();
  if (!painter.Visible(picture.bounds)) return;
  for (const Skeleton::Run& run : picture.runs)
    painter.Quads(run.texture, &picture.vertices[run.first], run.count, color);
}

void SkeletonAnimation::SetSortingOrder(int value) {
  if (sortingOrder == value) return;
  sortingOrder = value;
  node->Touch();
}

void SkeletonAnimation::Paint(Painter& painter) {
  FreeDrawing free(painter, *node, sortingOrder);
  Figure::Paint(painter);
}
