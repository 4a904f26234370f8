#pragma once

#include "engine/anim/Curve.h"
#include "engine/ui/Text.h"

// A text bent along an arch. The arch's height is `baseCurveMultiplier` times the text's width.
class CurveText : public Text {
  COMPONENT(CurveText, Text, curve, baseCurveMultiplier)
 protected:
  const std::vector<Vertex>& Shape(const TextQuads& quads) override;

 private:
  Curve curve = Curve({{0, 0}, {0.5f, 1}, {1, 0}});
  float baseCurveMultiplier = 0.05f;
  std::vector<Vertex> bent;
};
