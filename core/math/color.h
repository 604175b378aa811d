/*
 * Holds colours as floats or as bytes and converts between the two; sums and products of the float
 * form aren't clamped until they become bytes.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

namespace Tolvaran {

// Parts from 0 to 1.
struct Color {
  // A default colour is fully transparent, while one made from three parts gets alpha 1.
  float r = 0, g = 0, b = 0, a = 0;

  Color() = default;
  constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
  bool operator==(const Color&) const = default;
  Color operator+(Color o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
  Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
  Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// Parts from 0 to 255.
struct Color32 {
  uint8_t r = 0, g = 0, b = 0, a = 0;

  Color32() = default;
  constexpr Color32(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
  Color32(Color c) : r(part(c.r)), g(part(c.g)), b(part(c.b)), a(part(c.a)) {}
  operator Color() const { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }
  bool operator==(const Color32&) const = default;

 private:
  // Clamped first, since a number beyond 255 would wrap around in a byte; 0.5 gives 127.5 and
  // rounds to 128.
  static uint8_t part(float f) { return uint8_t(std::lround(std::clamp(f, 0.f, 1.f) * 255)); }
};

// Here t isn't held between 0 and 1: 1.5 goes past b.
inline Color lerp(Color a, Color b, float t) { return a * (1 - t) + b * t; }

}  // namespace Tolvaran
