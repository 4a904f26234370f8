/*
 * Bends a text by raising each vertex by the curve's value at its share of the text's width.
 */
#include "ui/widgets/CurveText.h"

COMPONENT_SOURCE(CurveText)

const std::vector<Vertex>& CurveText::Shape(const TextQuads& quads) {
  bent = quads.vertices;
  if (bent.empty()) return bent;
  // With a multiplier of 0.05, a text 400 wide gets an arch 20 high.
  float width = PreferredSize().x, height = baseCurveMultiplier * std::max(width, 1.f);
  float start = (bent[0].x + bent[2].x) / 2;
  for (Vertex& each : bent) each.y += height * curve.At((each.x - start) / width);
  return bent;
}
