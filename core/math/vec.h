/*
 * Small vectors of floats, passed by value, with the arithmetic, lengths and blends that go with
 * them. The compound operators are built on the plain ones, and distance and normalized on length,
 * which itself rests on dot.
 */
#pragma once
#include <cmath>

namespace Tolvaran {

struct Vec2 {
  float x = 0, y = 0;

  bool operator==(const Vec2&) const = default;
  Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  Vec2 operator-() const { return {-x, -y}; }
  Vec2 operator*(float f) const { return {x * f, y * f}; }
  Vec2 operator/(float f) const { return {x / f, y / f}; }
  Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  Vec2& operator*=(float f) { return *this = *this * f; }
  float dot(Vec2 o) const { return x * o.x + y * o.y; }
  float length() const { return std::sqrt(dot(*this)); }
  // A vector no longer than 1e-5 becomes zero instead of being divided by almost nothing, so
  // callers can't count on a result of length 1.
  Vec2 normalized() const { return length() > 1e-5f ? *this / length() : Vec2{}; }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;

  Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  // Explicit, so that a Vec2 doesn't turn into a Vec3 with z = 0 unnoticed.
  explicit Vec3(Vec2 v) : x(v.x), y(v.y) {}
  bool operator==(const Vec3&) const = default;
  Vec2 xy() const { return {x, y}; }
  Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vec3 operator-() const { return {-x, -y, -z}; }
  Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
  Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
  Vec3& operator+=(Vec3 o) { return *this = *this + o; }
  Vec3& operator-=(Vec3 o) { return *this = *this - o; }
  Vec3& operator*=(float f) { return *this = *this * f; }
  float dot(Vec3 o) const { return x * o.x + y * o.y + z * o.z; }
  // The order matters: (1,0,0) cross (0,1,0) is (0,0,1), and swapping the two turns the sign.
  Vec3 cross(Vec3 o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
  float length() const { return std::sqrt(dot(*this)); }
  Vec3 normalized() const { return length() > 1e-5f ? *this / length() : Vec3{}; }
};

struct Vec4 {
  float x = 0, y = 0, z = 0, w = 0;

  bool operator==(const Vec4&) const = default;
};

inline float distance(Vec2 a, Vec2 b) { return (a - b).length(); }
inline float distance(Vec3 a, Vec3 b) { return (a - b).length(); }

// t is held between 0 and 1.
inline float lerp(float a, float b, float t) { return a + (b - a) * std::fmin(std::fmax(t, 0.f), 1.f); }
// Each part goes through the float version and so shares its limits: t = 2 ends at b. A NaN for t
// gives a, because fmax prefers the number.
inline Vec2 lerp(Vec2 a, Vec2 b, float t) { return {lerp(a.x, b.x, t), lerp(a.y, b.y, t)}; }
inline Vec3 lerp(Vec3 a, Vec3 b, float t) { return {lerp(a.x, b.x, t), lerp(a.y, b.y, t), lerp(a.z, b.z, t)}; }

}  // namespace Tolvaran
