#pragma once
#include <cairo/cairo.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <random>
#include <string>
#include <vector>

namespace Art {

constexpr double PI = 3.14159265358979;

struct Color {
  double r, g, b, a;
  constexpr Color(uint32_t rgb = 0, double alpha = 1)
      : r((rgb >> 16 & 255) / 255.0), g((rgb >> 8 & 255) / 255.0), b((rgb & 255) / 255.0), a(alpha) {}
  constexpr Color mix(Color other, double t) const {
    Color c = *this;
    c.r += (other.r - r) * t;
    c.g += (other.g - g) * t;
    c.b += (other.b - b) * t;
    c.a += (other.a - a) * t;
    return c;
  }
  constexpr Color light(double t) const { return mix(Color(0xfff8e8, a), t); }
  constexpr Color dark(double t) const { return mix(Color(0x0c1016, a), t); }
  constexpr Color alpha(double value) const {
    Color c = *this;
    c.a = value;
    return c;
  }
};

struct Point {
  double x, y;
};

struct Stop {
  double at;
  Color color;
};

// How a solid thing looks: softly lit from the top left, with an ink outline.
struct Form {
  double line = 2;          // width of the outline
  double light = 1;         // strength of light and shade
  double soft = 1;          // how far the light reaches inwards
  double wobble = 0.6;      // unevenness of a hand-drawn edge
  double grain = 1;         // roughness of the surface
  Color lit = Color(0, 0);  // where the light falls; none: a pale tone of the surface
  Color ink = Color(0, 0);  // colour of the outline; none: a dark tone of the surface
};

// A drawing surface. Painting keeps the path; the next shape begins a new one.
class Canvas {
 public:
  // A mask is white where the picture takes the colour of the thing's material, and black elsewhere.
  Canvas(double width, double height, double density, uint32_t seed, bool mask = false);
  ~Canvas();
  Canvas(const Canvas&) = delete;
  Canvas& operator=(const Canvas&) = delete;

  const double width, height;

  double random(double from, double to) { return from + (to - from) * (numbers_() / 4294967296.0); }
  int pick(int count) { return int(random(0, count)); }
  bool chance(double share) { return random(0, 1) < share; }

  Canvas& move(double x, double y);
  Canvas& line(double x, double y);
  Canvas& curve(double x1, double y1, double x2, double y2, double x, double y);
  Canvas& close();
  Canvas& ellipse(double x, double y, double rx, double ry);
  Canvas& circle(double x, double y, double r) { return ellipse(x, y, r, r); }
  Canvas& arc(double x, double y, double r, double from, double to);
  Canvas& rect(double x, double y, double w, double h);
  Canvas& round(double x, double y, double w, double h, double r);
  Canvas& notched(double x, double y, double w, double h, double r);  // corners curve inwards
  Canvas& polygon(const std::vector<Point>& points);
  Canvas& smooth(const std::vector<Point>& points, bool closed = true);  // a soft curve through the points
  Canvas& text(const std::string& text, double x, double y, double size, const std::string& font);  // centred

  Canvas& form(Color color, const Form& how = {});
  Canvas& fill(Color color);
  Canvas& fillDown(std::initializer_list<Stop> stops);
  Canvas& fillAcross(std::initializer_list<Stop> stops);
  Canvas& fillRound(double x, double y, double r, std::initializer_list<Stop> stops);
  Canvas& stroke(Color color, double width = 1.5);
  Canvas& multiply(cairo_surface_t* texture, double strength, double scale = 1);

  void eachPixel(const std::function<Color(int x, int y)>& color);  // opaque, the whole surface
  // Draws again wherever the drawing leaves the surface, so that copies can lie side by side.
  void repeated(double x, double y, double reach, const std::function<void(double x, double y)>& draw);

  void shadow(double x, double y, double rx, double ry, double strength = 0.42);  // soft, on the ground
  void at(double x, double y, double scale, double angle, const std::function<void()>& draw);
  void flipped(double x, const std::function<void()>& draw);  // mirrored at this line
  void inside(const std::function<void()>& draw);             // only within the path
  void material(const std::function<void()>& draw);           // takes the colour of the thing's material: draw it pale
  void erase(const std::function<void()>& draw);              // what is drawn is taken away

  bool isUsed() const { return painted_; }
  cairo_t* cairo() { return cairo_; }
  cairo_surface_t* surface() { return surface_; }

 private:
  void begin();
  Color shown(Color color) const;
  Canvas& fillWith(cairo_pattern_t* pattern, std::initializer_list<Stop> stops);

  cairo_surface_t* surface_;
  cairo_t* cairo_;
  std::mt19937 numbers_;
  bool painted_ = false, mask_ = false, material_ = false;
};

}  // namespace Art
