#include "engine/ui/Graphic.h"
#include "engine/ui/Painter.h"

// Shadows and outlines of pictures. Texts have their `ring` for that.

namespace {

// An image with a tinted copy behind it, `effectDistance` away.
class ModifiedShadow : public Image {
  COMPONENT(ModifiedShadow, Image, effectColor, effectDistance, useGraphicAlpha)
 protected:
  void Paint(Painter& painter) override {
    PaintCopies(painter);
    Image::Paint(painter);
  }
  virtual void PaintCopies(Painter& painter) { PaintCopy(painter, {1, 1}); }

  void PaintCopy(Painter& painter, Vec2 direction) {
    const Affine place = painter.ToScreen();
    const Color own = color;
    color = effectColor.WithAlpha(effectColor.a * (useGraphicAlpha ? own.a : 1));
    painter.SetToScreen(place * Affine::Make(effectDistance * direction, 0, {1, 1}));
    Image::Paint(painter);
    painter.SetToScreen(place);
    color = own;
  }

 private:
  Color effectColor{0, 0, 0, 0.5f};
  Vec2 effectDistance{4, -4};
  bool useGraphicAlpha = true;
};
COMPONENT_SOURCE(ModifiedShadow)

// An image with such a copy in each of eight directions.
class Outline8 : public ModifiedShadow {
  COMPONENT(Outline8, ModifiedShadow)
 protected:
  void PaintCopies(Painter& painter) override {
    for (float x : {-1.f, 0.f, 1.f}) {
      for (float y : {-1.f, 0.f, 1.f})
        if (x != 0 || y != 0) PaintCopy(painter, {x, y});
    }
  }
};
COMPONENT_SOURCE(Outline8)

}  // namespace
