#pragma once

#include "engine/render/DrawList.h"
#include "engine/scene/Component.h"

class Painter;

// A sprite by its asset key, for fields of components and view files.
bool Parse(std::string_view key, SpriteRef& value);
std::string Print(const SpriteRef& value);

// Something that a canvas shows.
class Graphic : public Component {
  COMPONENT_BASE(Graphic, Component, color, touchable, reach)
 public:
  Color GetColor() const { return color; }
  void SetColor(Color value);
  void SetAlpha(float alpha) { SetColor(color.WithAlpha(alpha)); }
  bool Touchable() const { return touchable; }
  void SetTouchable(bool value) { touchable = value; }
  // Touches hit this far outside the drawing.
  float Reach() const { return reach; }

  void SetEffect(DrawEffect value, Vec2 first = {}, Vec2 second = {});
  DrawEffect GetEffect() const { return effect; }
  void SetGrey(bool on) { SetEffect(on ? DrawEffect::Grey : DrawEffect::None); }

 protected:
  void OnDraw(Painter& painter) final;
  virtual void Paint(Painter& painter) = 0;
  void Changed();  // requests a redraw and a new measurement

  Color color;
  bool touchable = true;
  float reach = 0;

 private:
  DrawEffect effect = DrawEffect::None;
  float param[4] = {};
};

ENUM(FillMethod, None, Horizontal, Vertical, Radial)

class Image : public Graphic {
  COMPONENT(Image, Graphic, sprite, tiled, fill, amount, backwards, keepAspect)
 public:
  const SpriteRef& Sprite() const { return sprite; }
  void SetSprite(SpriteRef value);
  void SetSprite(std::string_view key);
  // Drawn in place of the sprite, while it is set. Controls show their pressed and disabled looks
  // with it.
  void SetStandIn(SpriteRef value);
  const SpriteRef& DrawnSprite() const { return standIn ? standIn : sprite; }
  void SetNativeSize();
  // The part that shows, from 0 to 1. Radial fills start at the top and turn clockwise.
  float FillAmount() const { return amount; }
  void SetFillAmount(float value);

 protected:
  void Paint(Painter& painter) override;
  float OnMeasure(int axis) override;

 private:
  void PaintSliced(Painter& painter, const SpriteData& shown, Rect area);
  void PaintRadial(Painter& painter, const SpriteData* shown, Rect area);
  void PaintTiled(Painter& painter, const SpriteData& shown, Rect area);

  SpriteRef sprite, standIn;
  bool tiled = false;
  FillMethod fill = FillMethod::None;
  float amount = 1;
  bool backwards = false;  // fills from the right, the top, or against the clock
  bool keepAspect = false;
};

// A texture or a part of it, which may scroll.
class RawImage : public Graphic {
  COMPONENT(RawImage, Graphic, sprite, area)
 public:
  void SetTexture(std::shared_ptr<Texture> value);
  const SpriteRef& Sprite() const { return sprite; }
  void SetSprite(SpriteRef value);
  const Rect& Area() const { return area; }
  void SetArea(const Rect& value);

 protected:
  void Paint(Painter& painter) override;

 private:
  SpriteRef sprite;
  std::shared_ptr<Texture> texture;
  Rect area{0, 0, 1, 1};
};

// Takes touches, shows nothing.
class TouchArea : public Graphic {
  COMPONENT(TouchArea, Graphic)
 protected:
  void Paint(Painter&) override {}
};
