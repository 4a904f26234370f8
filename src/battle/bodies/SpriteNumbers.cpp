#include "battle/bodies/SpriteNumbers.h"

#include <utility>

#include "engine/map/WorldGraphics.h"
#include "engine/ui/Views.h"

COMPONENT_SOURCE(CharSprite)
COMPONENT_SOURCE(NumberItem)
COMPONENT_SOURCE(CritNumber)
COMPONENT_SOURCE(CritDemageUI)
COMPONENT_SOURCE(DemageNumber)

namespace {

constexpr int kGlyphOrder = 19, kGlyphBackOrder = 18;

Node* AddGlyphRenderer(Node* parent, const SpriteRef& sprite, float x, int order) {
  Node* glyph = Node::Make("Glyph", parent);
  glyph->SetLocalPosition({x, 0, 0});
  auto* renderer = glyph->Add<SpriteRenderer>();
  renderer->SetSprite(sprite);
  renderer->SetSortingOrder(order);
  return glyph;
}

}  // namespace

void SpriteNumber::OnBind() {
  for (Component* each : node->Components())
    if (auto* glyph = dynamic_cast<CharSprite*>(each)) charSprites.push_back(glyph);
}

void SpriteNumber::OnFrame() {
  if (!std::exchange(isSet, false)) return;
  node->DestroyChildren();
  std::vector<const CharSprite*> glyphs;
  for (char each : text)
    if (size_t place = chars.find(each); place < charSprites.size())
      glyphs.push_back(charSprites[place]);
  if (!glyphs.empty()) AddGlyphs(glyphs);
}

void CritNumber::SetText(std::string value) {
  text = std::move(value);
  isSet = true;
}

void CritNumber::AddGlyphs(const std::vector<const CharSprite*>& glyphs) {
  for (const CharSprite* glyph : glyphs) {
    Node* cell = Views::Make(numberPrafab, node);
    if (!cell) return;
    auto* item = cell->Get<NumberItem>();
    item->bg->node->SetActive(bool(glyph->bgSprite));
    item->bg->SetSprite(glyph->bgSprite);
    item->bg->SetNativeSize();
    item->text->SetSprite(glyph->charSprite);
    item->text->SetNativeSize();
  }
}

void CritDemageUI::SetDemageString(std::string value) {
  demageString = std::move(value);
  if (critNumber) critNumber->SetText(demageString);
}

void DemageNumber::SetText(std::string value) {
  text = std::move(value);
  isSet |= !text.empty();
}

float DemageNumber::WidthOf(const SpriteRef& sprite) const {
  return sprite ? sprite->size.x * FreeDrawing::Unit(*node) * sizeScale : 0;
}

void DemageNumber::AddGlyphs(const std::vector<const CharSprite*>& glyphs) {
  float size = WidthOf(charSprites[0]->charSprite), prefix = WidthOf(prefixSprite);
  float x = -size * float(glyphs.size()) / 2;
  if (prefixSprite) {
    AddGlyphRenderer(node, prefixSprite, x, kGlyphOrder);
    x += prefix / 2;
  }
  for (const CharSprite* glyph : glyphs) {
    Node* shown = AddGlyphRenderer(node, glyph->charSprite, x, kGlyphOrder);
    if (glyph->bgSprite) AddGlyphRenderer(shown, glyph->bgSprite, 0, kGlyphBackOrder);
    x += WidthOf(glyph->charSprite);
  }
}
