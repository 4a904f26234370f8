#include "battle/stage/GroundLayers.h"

#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"

COMPONENT_SOURCE(GroundLayers)

void GroundLayers::Show(const List<std::string>& sprites) {
  if (sprites.empty()) return;
  size_t index = 0;
  for (Node* layer : node->Children()) {
    layer->SetActive(index < sprites.size());
    if (index < sprites.size()) layer->Get<Image>()->SetSprite(sprites[index]);
    ++index;
  }
}
