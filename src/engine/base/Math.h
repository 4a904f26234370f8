/*
 * Small value types for 2D geometry and colors, with their arithmetic. Points are `Vec2`, `Vec3`
 * adds a `z` that gets lost on the way back, and `Affine` moves points between coordinate systems.
 * Vectors compare with a tolerance, while colors, rectangles and matrices compare exactly.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

constexpr float kPi = 3.14159265358979f;

struct Vec2 {
  float x = 0, y = 0;

  // Axis 0 is `x`; any other number gives `y`.
  float operator[](int axis) const { return axis == 0 ? x : y; }
  float& operator[](int axis) { return axis == 0 ? x : y; }
  Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  Vec2 operator-() const { return {-x, -y}; }
  // Multiplies part by part, as for a scale; it is not the dot product.
  Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  Vec2 operator*(float k) const { return {x * k, y * k}; }
  Vec2 operator/(float k) const { return {x / k, y / k}; }
  Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  float LengthSquared() const { return x * x + y * y; }
  float Length() const { return std::sqrt(LengthSquared()); }
  // Positions that differ by less than anyone can see are the same position.
  bool operator==(Vec2 o) const { return (*this - o).LengthSquared() < 1e-10f; }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;

  Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  // Implicit, so a Vec3 can be passed where a Vec2 is wanted, and its `z` is dropped without
  // notice.
  operator Vec2() const { return {x, y}; }
  Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vec3 operator*(float k) const { return {x * k, y * k, z * k}; }
  float LengthSquared() const { return x * x + y * y + z * z; }
  float Length() const { return std::sqrt(LengthSquared()); }
  // The bound is on the square, so points closer than 1e-5 are equal. Such equality doesn't carry
  // over from pair to pair: a may equal b and b equal c, but not a equal c.
  bool operator==(Vec3 o) const { return (*this - o).LengthSquared() < 1e-10f; }
};

// Works for types with `+`, `-` and `* float`, so also for `Color`. `t` isn't clamped: from 10 to
// 20, 0.25 gives 12.5 and 1.5 gives 25.
template <class T>
T Lerp(T a, T b, float t) {
  return a + (b - a) * t;
}

// Straight alpha, each part from 0 to 1.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  // Results may leave the range from 0 to 1, as differences in `Lerp` must; `Packed` clamps them
  // in the end.
  Color operator+(Color o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
  Color operator-(Color o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
  Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  Color operator*(float k) const { return {r * k, g * k, b * k, a * k}; }
  bool operator==(const Color&) const = default;
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

  // Bytes in the order r, g, b, a in memory.
  uint32_t Packed() const {
    // Adding 0.5 rounds to the nearest byte: 0.5 becomes 128. The clamp comes first because
    // converting a negative or too large float to an unsigned integer is undefined.
    auto byte = [](float v) { return uint32_t(std::clamp(v, 0.f, 1.f) * 255.f + 0.5f); };
    return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
  }
  // Red is in the high byte here, unlike in `Packed`: 0xFF8000 gives r = 1, g = 128/255 and b = 0.
  static constexpr Color Hex(uint32_t rgb, float alpha = 1) {
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255,
            alpha};
  }
};

// y up: `x`, `y` is the bottom left corner.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  float Right() const { return x + width; }
  float Top() const { return y + height; }
  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {Right(), Top()}; }
  Vec2 Size() const { return {width, height}; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  // The left and bottom edges belong to the rectangle, the right and top ones don't, so a point on
  // a shared edge lies in just one of two neighbors.
  bool Contains(Vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
  // Rectangles that merely touch don't overlap.
  bool Overlaps(const Rect& o) const {
    return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top();
  }
  // Without an overlap the size is 0 along the axis that parts them: x from 0 to 10 and from 20 to
  // 30 give x = 20, width = 0.
  Rect Intersect(const Rect& o) const {
    float left = std::max(x, o.x), bottom = std::max(y, o.y);
    return {left, bottom, std::max(0.f, std::min(Right(), o.Right()) - left),
            std::max(0.f, std::min(Top(), o.Top()) - bottom)};
  }
  bool operator==(const Rect&) const = default;
};

// Maps (x, y) to (a x + c y + tx, b x + d y + ty).
struct Affine {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

  // Scales first, then turns counterclockwise, then moves. With 90 degrees and scale 1, (1, 0)
  // lands at `position` + (0, 1), but for rounding.
  static Affine Make(Vec2 position, float degrees, Vec2 scale) {
    if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
    float angle = degrees * kPi / 180, sine = std::sin(angle), cosine = std::cos(angle);
    return {cosine * scale.x, sine * scale.x, -sine * scale.y,
            cosine * scale.y, position.x,     position.y};
  }
  bool operator==(const Affine&) const = default;
  Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  // Leaves out the translation, for offsets and directions instead of points.
  Vec2 Direction(Vec2 p) const { return {a * p.x + c * p.y, b * p.x + d * p.y}; }
  // Applies `o` first: (A * B) * p is A * (B * p), so a parent's matrix stands on the left.
  Affine operator*(const Affine& o) const {
    return {a * o.a + c * o.b, b * o.a + d * o.b,        a * o.c + c * o.d,
            b * o.c + d * o.d, a * o.tx + c * o.ty + tx, b * o.tx + d * o.ty + ty};
  }
  // The factor by which areas grow; it is negative for a mirrored matrix.
  float Determinant() const { return a * d - b * c; }
  // A flattened matrix has no inverse: everything then maps to the origin.
  Affine Inverse() const {
    float det = Determinant();
    if (std::abs(det) < 1e-20f) return {0, 0, 0, 0, 0, 0};
    float k = 1 / det;
    // The translation is undone in the inverted axes. Scale 2 with tx = 6 has determinant 4, so a
    // = 0.5 and tx = -12 / 4 = -3: x = 2 maps to 10, and 10 back to 5 - 3 = 2.
    return {d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k};
  }
};
