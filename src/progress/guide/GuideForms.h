#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

class GuideBubble;

enum class GuideType : int32_t { Rect, Circle };
enum class TranslateType : int32_t { Direct, Slow };  // jump, or glide

// What a step says about its target, as the texts of a tutorial give it.
struct GuideHint {
  std::string BubbleMessage, BubbleMoveX, BubbleMoveY;
};

// The parameters of the hole in the guide's mask, in units of the guide's canvas.
struct GuideMaterial {
  Vec2 Center;
  float Slider = 0;                // the radius of a circle
  float SliderX = 0, SliderY = 0;  // the half extents of a rectangle
};

// A form of the hole in the image of its node. It glides to a target and shrinks onto it.
class GuideBase : public Component {
  COMPONENT_BASE(GuideBase, Component)
 public:
  virtual void Guide(Node* canvas, Node* target, TranslateType translateType, float time);
  // The same, and the hole changes from `scale` times its size to that size in `time`.
  void Guide(Node* canvas, Node* target, float scale, float time, TranslateType translateType,
             float moveTime);

  Vec2 Center() const { return material.Center; }
  const GuideMaterial& Material() const { return material; }

 protected:
  void OnFrame() override;
  // Writes the hole's extent, as a multiple of the one that fits the target.
  virtual void Resize(float scale) = 0;
  virtual void Cut(Vec2 screenCenter) = 0;
  // Gives the image this form.
  void ApplyMaterial();

  GuideMaterial material;
  Rect targetCorners;  // on the canvas

 private:
  Ref<Node> canvas;
  Vec2 center, startCenter;
  float centerTimer = 0, centerTime = 0, scaleTimer = 0, scaleTime = 0, startScale = 1;
  bool isMoving = false, isScaling = false;
};

class CircleGuide : public GuideBase {
  COMPONENT(CircleGuide, GuideBase)
 public:
  using GuideBase::Guide;
  void Guide(Node* canvas, Node* target, TranslateType translateType, float moveTime) override;
  // A circle of a fixed size, with the bubble beside it. `bubble` may be absent.
  void GuideWithMessage(Node* canvas, Node* target, TranslateType translateType, float moveTime,
                        GuideBubble* bubble, const GuideHint& hint);

 private:
  void Resize(float scale) override { material.Slider = r * scale; }
  void Cut(Vec2 screenCenter) override;

  float r = 0;
};

class RectGuide : public GuideBase {
  COMPONENT(RectGuide, GuideBase)
 public:
  using GuideBase::Guide;
  void Guide(Node* canvas, Node* target, TranslateType translateType, float moveTime) override;

 private:
  void Resize(float scale) override;
  void Cut(Vec2 screenCenter) override;
};
