#include "engine/ui/LayoutGroups.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/scene/Node.h"
#include "engine/ui/Layout.h"

namespace {

bool Fits(const Node* node, int axis) {
  return axis == 0 ? node->Hints().fitWidth : node->Hints().fitHeight;
}

}  // namespace

bool Parse(std::string_view text, Padding& value) {
  float parts[4];
  int count = 0;
  for (; count < 4; ++count) {
    auto comma = text.find(',');
    Vec2 one;
    // A pair is the shortest text that a vector reads.
    if (!Parse(std::string(text.substr(0, comma)) + ",0", one)) return false;
    parts[count] = one.x;
    if (comma == text.npos) break;
    text.remove_prefix(comma + 1);
  }
  switch (count) {
    case 0: value = {parts[0], parts[0], parts[0], parts[0]}; return true;
    case 1: value = {parts[0], parts[1], parts[0], parts[1]}; return true;
    case 3: value = {parts[0], parts[1], parts[2], parts[3]}; return true;
    default: return false;
  }
}

std::string Print(const Padding& value) {
  return fmt::format("{},{},{},{}", value.left, value.bottom, value.right, value.top);
}

void LayoutGroup::SetPadding(const Padding& value) {
  if (padding == value) return;
  padding = value;
  Rebuild();
}

void LayoutGroup::SetSpacing(Vec2 value) {
  if (spacing == value) return;
  spacing = value;
  Rebuild();
}

void LayoutGroup::SetChildAlignment(Alignment value) {
  if (alignment == value) return;
  alignment = value;
  Rebuild();
}

void LayoutGroup::SetReverse(bool value) {
  if (reverse == value) return;
  reverse = value;
  Rebuild();
}

void LayoutGroup::Rebuild() { Layout::Invalidate(node); }

const std::vector<Node*>& LayoutGroup::Placed() const {
  static std::vector<Node*> placed;
  placed.clear();
  for (Node* child : node->Children())
    if (child->ActiveSelf() && child->HasRect() && !child->Hints().ignored) placed.push_back(child);
  if (reverse) std::reverse(placed.begin(), placed.end());
  return placed;
}

float LayoutGroup::Around(int axis) const {
  return axis == 0 ? padding.left + padding.right : padding.top + padding.bottom;
}

float LayoutGroup::Bias(int axis) const {
  int place = int(alignment);
  return float(axis == 0 ? place % 3 : place / 3) / 2;
}

float LinearGroup::OnMeasure(int axis) {
  float total = 0;
  int children = 0;
  for (Node* child : node->Children()) {
    if (!child->ActiveSelf() || !child->HasRect() || child->Hints().ignored) continue;
    auto& hints = child->Hints();
    // A child that takes the room that it is given asks only for what its content needs.
    bool given = axis == direction ? hints.grow > 0 : hints.stretch;
    float size = Fits(child, axis) ? child->ContentSize(axis) : given ? 0 : child->OwnSize(axis);
    total = axis == direction ? total + size : std::max(total, size);
    ++children;
  }
  if (axis == direction && children > 1) total += spacing[axis] * float(children - 1);
  return total + Around(axis);
}

void LinearGroup::ArrangeChildren(int axis) {
  float room = node->OwnSize(axis) - Around(axis);
  auto& children = Placed();
  if (axis != direction) {
    for (Node* child : children) {
      float size = child->Hints().stretch ? room : child->OwnSize(axis);
      Layout::Put(child, axis, Before(axis) + (room - size) * Bias(axis), size);
    }
    return;
  }
  float gap = spacing[axis], used = gap * float(std::max<size_t>(children.size(), 1) - 1);
  float grow = 0;
  for (Node* child : children) {
    grow += child->Hints().grow;
    if (child->Hints().grow == 0) used += child->OwnSize(axis);
  }
  float spare = room - used;
  float at = Before(axis) + (grow > 0 ? 0 : spare * Bias(axis));
  for (Node* child : children) {
    float share = child->Hints().grow;
    float size = share > 0 ? std::max(0.f, spare) * share / grow : child->OwnSize(axis);
    Layout::Put(child, axis, at, size);
    at += size + gap;
  }
}

void Grid::SetCell(Vec2 value) {
  if (cell == value) return;
  cell = value;
  Rebuild();
}

void Grid::SetConstraint(GridConstraint value, int newCount) {
  if (constraint == value && count == newCount) return;
  constraint = value;
  count = newCount;
  Rebuild();
}

Grid::Shape Grid::ShapeFor(int children) const {
  int fixed = std::max(1, count);
  auto others = [&](int of) { return std::max(1, (children + of - 1) / of); };
  if (constraint == GridConstraint::FixedColumns) return {fixed, others(fixed)};
  if (constraint == GridConstraint::FixedRows) return {others(fixed), fixed};
  auto fitting = [&](int axis) {
    float step = (cell + spacing)[axis];
    float room = node->OwnSize(axis) - Around(axis) + spacing[axis];
    return step > 0 ? std::max(1, int(std::floor(room / step + 0.001f))) : 1;
  };
  if (vertical) return {others(fitting(1)), fitting(1)};
  return {fitting(0), others(fitting(0))};
}

float Grid::OnMeasure(int axis) {
  Shape shape = ShapeFor(int(Placed().size()));
  int cells = axis == 0 ? shape.columns : shape.rows;
  return cell[axis] * float(cells) + spacing[axis] * float(cells - 1) + Around(axis);
}

void Grid::ArrangeChildren(int axis) {
  auto& children = Placed();
  int number = int(children.size());
  if (number == 0) return;
  Shape shape = ShapeFor(number);
  int cells = axis == 0 ? std::min(shape.columns, number) : std::min(shape.rows, number);
  float step = (cell + spacing)[axis];
  float used = step * float(cells) - spacing[axis];
  float start = Before(axis) + (node->OwnSize(axis) - Around(axis) - used) * Bias(axis);
  bool backwards = axis == 0 ? int(corner) % 2 == 1 : int(corner) >= 2;
  for (int i = 0; i < number; ++i) {
    int column = vertical ? i / shape.rows : i % shape.columns;
    int row = vertical ? i % shape.rows : i / shape.columns;
    int place = axis == 0 ? column : row;
    if (backwards) place = cells - 1 - place;
    Layout::Put(children[size_t(i)], axis, start + step * float(place), cell[axis]);
  }
}
