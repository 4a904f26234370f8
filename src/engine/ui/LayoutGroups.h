#pragma once

#include "engine/scene/Component.h"

ENUM(Alignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight,
     LowerLeft, LowerCenter, LowerRight)

// Space inside a rectangle's edges: "all", "horizontal,vertical" or "left,bottom,right,top".
struct Padding {
  float left = 0, bottom = 0, right = 0, top = 0;
  bool operator==(const Padding&) const = default;
};
bool Parse(std::string_view text, Padding& value);
std::string Print(const Padding& value);

// Places the active children of its node. Inactive ones take no room.
class LayoutGroup : public Component {
  COMPONENT_BASE(LayoutGroup, Component, padding, spacing, alignment, reverse)
 public:
  const Padding& GetPadding() const { return padding; }
  void SetPadding(const Padding& value) { SetAndRebuild(padding, value); }
  Vec2 Spacing() const { return spacing; }
  void SetSpacing(Vec2 value) { SetAndRebuild(spacing, value); }
  // Whether the first child stands at the right or lower end.
  virtual bool Backwards(int /*axis*/) const { return reverse; }
  void Rebuild();

 protected:
  template <class T>
  void SetAndRebuild(T& part, const T& value) {
    if (part == value) return;
    part = value;
    Rebuild();
  }
  // In the order in which they are placed. Valid until the next call.
  const std::vector<Node*>& Placed() const;
  // The padding along an axis, and the part of spare room that goes before the children.
  float Before(int axis) const { return axis == 0 ? padding.left : padding.top; }
  float Around(int axis) const;
  float Bias(int axis) const;

  Padding padding;
  Vec2 spacing;
  Alignment alignment = Alignment::UpperLeft;
  bool reverse = false;
};

// Children side by side, or one below the other. Those that grow share the room that is left;
// those that fill are as large as the group across its direction.
class LinearGroup : public LayoutGroup {
  COMPONENT_BASE(LinearGroup, LayoutGroup)
 protected:
  explicit LinearGroup(int direction) : direction(direction) {}
  float OnMeasure(int axis) override;
  void ArrangeChildren(int axis) override;

 private:
  const int direction;
};

ENUM(GridConstraint, Flexible, FixedColumns, FixedRows)
ENUM(GridCorner, UpperLeft, UpperRight, LowerLeft, LowerRight)

namespace Layouts {

class Row : public LinearGroup {
  COMPONENT(Row, LinearGroup)
 public:
  Row() : LinearGroup(0) {}
};

class Column : public LinearGroup {
  COMPONENT(Column, LinearGroup)
 public:
  Column() : LinearGroup(1) {}
};

// Children in cells of one size, filled row by row (or column by column when `vertical`).
class Grid : public LayoutGroup {
  COMPONENT(Grid, LayoutGroup, cell, corner, constraint, count, vertical, fullLines)
 public:
  Vec2 Cell() const { return cell; }
  void SetCell(Vec2 value) { SetAndRebuild(cell, value); }
  GridCorner Corner() const { return corner; }
  int Count() const { return count; }
  bool Vertical() const { return vertical; }
  bool Backwards(int axis) const override {
    return axis == 0 ? int(corner) % 2 == 1 : int(corner) >= 2;
  }
  int PerLine() const;  // how many cells lie side by side before the next line

 protected:
  float OnMeasure(int axis) override;
  void ArrangeChildren(int axis) override;

 private:
  struct Shape {
    int columns, rows;
  };
  Shape ShapeFor(int children) const;

  Vec2 cell{100, 100};
  GridCorner corner = GridCorner::UpperLeft;
  GridConstraint constraint = GridConstraint::Flexible;
  int32_t count = 1;
  bool vertical = false;
  bool fullLines = false;  // a short line is placed as if it were full: it begins in column 0
};

}  // namespace Layouts
