#include "engine/ui/LayoutGroups.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/scene/Node.h"
#include "engine/ui/Layout.h"

COMPONENT_SOURCE(Layouts::Row)
COMPONENT_SOURCE(Layouts::Column)
COMPONENT_SOURCE(Layouts::Grid)

namespace {

bool Fits(const Node* node, int axis) {
  return axis == 0 ? node->Hints().fitWidth : node->Hints().fitHeight;
}

}  // namespace

bool Parse(std::string_view text, Padding& value) {
  std::vector<float> parts;
  if (!FromText(TypeOf<std::vector<float>>(), &parts, text)) return false;
  switch (parts.size()) {
    case 1: value = {parts[0], parts[0], parts[0], parts[0]}; return true;
    case 2: value = {parts[0], parts[1], parts[0], parts[1]}; return true;
    case 4: value = {parts[0], parts[1], parts[2], parts[3]}; return true;
    default: return false;
  }
}

std::string Print(const Padding& value) {
  return fmt::format("{},{},{},{}", value.left, value.bottom, value.right, value.top);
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
    // A child that grows or stretches counts only with the size of its content.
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

Layouts::Grid::Shape Layouts::Grid::ShapeFor(int children) const {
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

int Layouts::Grid::PerLine() const {
  Shape shape = ShapeFor(1);
  return vertical ? shape.rows : shape.columns;
}

float Layouts::Grid::OnMeasure(int axis) {
  Shape shape = ShapeFor(int(Placed().size()));
  int cells = axis == 0 ? shape.columns : shape.rows;
  return cell[axis] * float(cells) + spacing[axis] * float(cells - 1) + Around(axis);
}

void Layouts::Grid::ArrangeChildren(int axis) {
  auto& children = Placed();
  int number = int(children.size());
  if (number == 0) return;
  Shape shape = ShapeFor(number);
  int cells = axis == 0 ? shape.columns : shape.rows;
  if (!fullLines) cells = std::min(cells, number);
  float step = (cell + spacing)[axis];
  float used = step * float(cells) - spacing[axis];
  float start = Before(axis) + (node->OwnSize(axis) - Around(axis) - used) * Bias(axis);
  bool backwards = Backwards(axis);
  for (int i = 0; i < number; ++i) {
    int column = vertical ? i / shape.rows : i % shape.columns;
    int row = vertical ? i % shape.rows : i / shape.columns;
    int place = axis == 0 ? column : row;
    if (backwards) place = cells - 1 - place;
    // A shorter last line is aligned like the others.
    float missing = 0;
    if (axis == (vertical ? 1 : 0) && !fullLines) {
      int line = vertical ? shape.rows : shape.columns, first = i / line * line;
      missing = step * float(cells - std::min(line, number - first)) * Bias(axis);
      if (backwards) missing = -missing;
    }
    Layout::Put(children[size_t(i)], axis, start + step * float(place) + missing, cell[axis]);
  }
}
