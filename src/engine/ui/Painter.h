#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/render/DrawList.h"

class Graphic;
class Node;

// The sort key for canvases, figures and effects: by order, canvases below free figures of the same
// order, farther ones first, then as they stand in the tree.
struct DrawOrder {
  int order = 0;
  bool free = false;
  float depth = 0;
  uint32_t sequence = 0;

  bool operator<(const DrawOrder& other) const {
    if (order != other.order) return order < other.order;
    if (free != other.free) return !free;
    if (depth != other.depth) return depth > other.depth;
    return sequence < other.sequence;
  }
};

// What a subtree looked like when it last changed.
struct KeptPicture {
  StillPicture picture;
  uint32_t revision = 0;  // of the scene; 0 before the first time
  // How it was seen.
  float scale = 0, pixelScale = 0;
  uint32_t mask = 0;
};

// Walks the visible nodes, either to collect what they draw or to find what a touch hits. While a
// component draws, coordinates are those of its node.
class Painter {
 public:
  // Adds everything below `root` on the render layers of `mask`, as `view` places the world on a
  // screen of `size` units.
  void Draw(Node* root, const Affine& view, Vec2 size, uint32_t mask, DrawList& into);
  // Records all that a subtree shows, on the screen or beyond its edges.
  void Record(Node* root, const Affine& view, uint32_t mask, StillPicture& into);
  // The topmost graphic that takes a touch at this point of the screen, or nullptr.
  Graphic* Touch(Node* root, const Affine& view, Vec2 point, uint32_t mask);

  // Four vertices a quad: bottom left, top left, top right, bottom right.
  void Quads(const Texture* texture, const Vertex* vertices, size_t count, Color tint = {});
  // A part of a texture, y down as its rows lie; none is plain white.
  void Picture(const Texture* texture, const Rect& uv, const Rect& area, Color tint);
  void Picture(const SpriteData& sprite, const Rect& area, Color tint) {
    Picture(sprite.texture.get(), sprite.uv, area, tint);
  }
  void Triangles(const Texture* texture, const std::vector<Vertex>& vertices,
                 const std::vector<uint32_t>& indices, Color tint = {});
  // Draws a finished list again, at the same place on the screen.
  void Replay(const DrawList& recorded);
  void SetEffect(DrawEffect effect, const float (&param)[4]);
  // Gives what the current component draws its own place in the drawing order.
  void SetFree(int order);
  const Affine& ToScreen() const { return toScreen; }
  void SetToScreen(const Affine& value) { toScreen = value; }
  bool Visible(const Rect& local) const;

  // For components that shape their subtree.
  void Fade(float alpha) { state.alpha *= alpha; }
  void Darken(float light) { state.light *= light; }
  // Writes the texts in this colour, without the rings around their letters.
  void DyeTexts(Color color) { state.textDye = color; }
  const std::optional<Color>& TextDye() const { return state.textDye; }
  void Clip(const Rect& local);
  // Draws as if the node had been moved by this as well; touches keep to its true place.
  void Transform(const Affine& local);
  // Passes over the node's children outside the clipped area, with all that they hold.
  void SkipHidden() { state.skipsHidden = true; }
  // Draws the subtree as one picture, and anew only once something in it has changed.
  void DrawOnce(KeptPicture& kept) { state.kept = &kept; }
  void SetOrder(int order);
  int Order() const { return state.order; }

  // While a touch is looked for:
  bool Touching() const { return touching; }
  Vec2 TouchPoint() const { return point; }
  void LetTouchesThrough() { state.touchable = false; }
  void Hit(Graphic* graphic, const Rect& local);

 private:
  struct State {
    float alpha = 1, light = 1;
    int order = 0;
    bool free = false, clipped = false, touchable = true, skipsHidden = false;
    float depth = 0;
    Rect clip;
    KeptPicture* kept = nullptr;
    std::optional<Color> textDye;

    bool operator==(const State&) const = default;
  };
  // What a subtree has drawn, and how it was seen then. It holds until Node::Touch tells of a
  // change.
  struct Painted {
    uint32_t revision = 0;  // of the scene
    State state;
    Affine view;
    float pixelScale = 0;
    uint32_t mask = 0;
    enum { Unknown, Known, Mixed } drawing = Unknown;  // mixed: in several places of the order
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<DrawCall> calls;
  };
  struct Run {
    DrawOrder order;
    uint32_t firstCall, endCall = 0;
  };
  void Collect(Node* root, const Affine& from, const Rect& area, uint32_t layers, DrawList& into);
  void Visit(Node* node);
  void VisitTree(Node* node);
  bool IsSeenAsIn(const Painted& before) const;
  void Remember(Node* node, Painted& painted);
  void Repeat(const Painted& painted);
  bool MayShow(const Node* child);
  bool CanDrawStill() const;
  void DrawStill(Node* node, KeptPicture& kept);
  DrawOrder Place() const;
  void StartRun();
  void Add(const Texture* texture, const Vertex* vertices, size_t count, Color tint);
  void Sort();
  Rect OnScreen(const Rect& local) const;

  DrawList* list = nullptr;
  Affine view, toScreen;
  uint32_t mask = ~0u;
  State state;
  Node* current = nullptr;
  DrawEffect effect = DrawEffect::None;
  float param[4] = {};
  std::vector<Run> runs;
  std::vector<DrawCall> sorted;

  bool isRecording = false, isRemembering = false, startsCall = false;
  uint32_t revision = 0;

  bool touching = false;
  Vec2 point;
  uint32_t hits = 0;
  Graphic* topmost = nullptr;
  DrawOrder topmostOrder;
};
