#pragma once

#include "engine/scene/Node.h"
#include "engine/ui/Control.h"

// A window on `content`, a child that may be larger. Its handlers are called in the frame after any
// change of the content's place or size, whoever made it. While disabled, it doesn't move the
// content.
class ScrollView : public TouchArea, public ValueControl<Vec2> {
  COMPONENT(ScrollView, TouchArea, content, horizontal, vertical)
 public:
  Node* Content() const { return content.Get(); }
  bool Vertical() const { return vertical; }
  bool Moves(int axis) const { return axis == 0 ? horizontal : vertical; }
  // 0 shows the left or lower end, 1 the right or upper one. Pulled past an end it is beyond that.
  Vec2 Position() const;
  void SetPosition(Vec2 value);
  void SetPosition(int axis, float value);
  // Ends the glide after a swipe.
  void Stop() { speed = {}; }

 protected:
  void OnBind() override;
  void OnActivate() override;
  void OnFrame() override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnWheel(PointerEvent& event) override;
  bool CanFollow(Vec2 way) const override;
  bool CatchesTouch() override;

  Ref<Node> content;
  bool horizontal = false, vertical = false;

 private:
  friend class ScrollContent;
  // Where the content's left or lower edge is, and where it may rest, from that of the node.
  struct Range {
    float at, least, most;
    float Beyond(float place) const { return place - std::clamp(place, least, most); }
  };
  Range RangeOf(int axis) const;
  void Shift(int axis, float distance);
  bool Glide(int axis, float seconds);

  Vec2 place, size;    // of the content in the last frame
  Vec2 speed;          // in units a second
  Vec2 grabbed, from;  // the places of the content and of the finger when a drag began
  bool dragging = false;
};
