#pragma once

#include <memory>

#include "engine/render/DrawList.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "engine/scene/Routine.h"

class Graphic;
class Renderer;
struct Pixels;

constexpr uint32_t MaskOf(RenderLayer layer) { return 1u << int(layer); }
constexpr uint32_t kAllLayers = ~0u;

// Looks at the world from its node's place. Cameras without a target draw on the screen, one over
// the other. The main one shows the canvases at their size, whatever the screen's.
class Camera : public Component {
  COMPONENT(Camera, Component, size, mask, order, main)
 public:
  static Camera* Main();
  void SetMain(bool value) { main = value; }

  float Size() const;  // half of the height it sees, in world units
  void SetSize(float value);
  uint32_t LayerMask() const { return mask; }
  void SetLayerMask(uint32_t value);
  void SetTarget(std::shared_ptr<Texture> value);  // draws there instead of on the screen

  // Screen points count in canvas units from the bottom left, viewport points from 0 to 1.
  Vec2 WorldToScreen(Vec2 world) const { return View() * world; }
  Vec2 ScreenToWorld(Vec2 point) const { return View().Inverse() * point; }
  Vec2 ViewportToWorld(Vec2 point) const;
  Vec2 Area() const;  // of its picture, in units
  Affine View() const;

 protected:
  void OnActivate() override;
  void OnDeactivate() override;

 private:
  friend class Display;
  float size = 5;
  uint32_t mask = kAllLayers;
  int32_t order = 0;
  bool main = false;
  std::shared_ptr<Texture> target;
};

// Draws what the cameras see, and finds what a touch hits.
class Display {
 public:
  // Without a renderer nothing is drawn, and nothing else changes.
  static void SetRenderer(Renderer* renderer);
  static Renderer* GetRenderer();
  // Whether a large screen is drawn with all its pixels. Otherwise a smaller picture is scaled up,
  // which saves a phone's battery.
  static void SetHighDefinition(bool value);
  // The screen keeps its last picture for this frame, whatever changes.
  static void KeepPicture();
  // Ends when the player sees all that is there by then. What he is given time for begins here.
  static Routine UntilSeen();
  // Draws now, whether anything has changed or not.
  static void Draw();
  // The screen as it would look at `to`, with all pixels and the pictures that are still being
  // decoded.
  static Pixels Capture(Renderer& to);
  // Collects the screen's draw calls without rendering them.
  static void Collect(DrawList& into);
  static Graphic* Touched(Vec2 screenPoint);
  // From the world to the screen.
  static Affine View();

 private:
  static void Draw(Renderer& to, bool complete);
};
