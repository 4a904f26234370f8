#include "battle/stage/SceneMap.h"

#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/ui/Screen.h"

COMPONENT_SOURCE(SceneMap)

void SceneMap::OnStart() {
  band = node->Get<SpriteRenderer>();
  if (!band) return;
  width = band->Size().x / Screen::kWorldUnit * node->Parent()->LocalScale().x;
  bgs0 = MakeCopy("bgs0", -1);
  bgs2 = MakeCopy("bgs2", 1);
  SetVisible(isVisible);
}

SpriteRenderer* SceneMap::MakeCopy(const char* name, float side) {
  Node* copy = Node::Make(name, node->Parent());
  Vec3 place = node->Position();
  copy->SetPosition({side * width, place.y, place.z});
  copy->SetLocalScale(node->LocalScale());
  auto* renderer = copy->Add<SpriteRenderer>();
  renderer->SetSprite(band->Sprite());
  renderer->SetSize(band->Size());
  renderer->SetSortingOrder(band->SortingOrder());
  return renderer;
}

void SceneMap::SetVisible(bool visible) {
  isVisible = visible;
  for (auto& each : {band, bgs0, bgs2})
    if (each) each->SetEnabled(visible);
}

void SceneMap::OnFrame() {
  if (!isEnable || !bgs0 || !bgs2) return;
  Vec3 step{-speed * float(Time::Delta()), 0, 0}, across{width, 0, 0};
  Vec3 next = bgs2->node->Position() + step;
  if (next.x < 1) {
    bgs0->node->SetPosition(next - across);
    node->SetPosition(next);
    bgs2->node->SetPosition(next + across);
  } else {
    for (Node* each : {bgs0->node, node, bgs2->node}) each->SetPosition(each->Position() + step);
  }
}
