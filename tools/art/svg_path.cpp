/*
 * Turns the text of an SVG path into move, line, curve and close calls on a canvas. Reader holds a
 * cursor in the text; svgPath takes one step from it per turn of its loop and carries along the
 * current point, the start of the subpath and the last control point. A command letter stays in
 * force until the next one, so bare numbers repeat it. Arcs go through arcTo, which adds them with
 * cairo itself.
 */
#include "svg_path.h"

#include <cctype>
#include <cstdlib>
#include <cstring>
#include <string>

namespace Art {
namespace {

class Reader {
 public:
  explicit Reader(std::string_view text) : text_(text) {}

  bool done() { return skip(), at_ >= text_.size(); }
  bool atCommand() { return skip(), at_ < text_.size() && std::isalpha(uint8_t(text_[at_])); }
  // Needs atCommand() to be true just before: that call skips the gap and checks the end, this one
  // does neither.
  char command() { return text_[at_++]; }
  double number() {
    skip();
    char* end = nullptr;
    double value = std::strtod(text_.c_str() + at_, &end);
    size_t read = size_t(end - text_.c_str());
    at_ = read > at_ ? read : text_.size();  // a damaged path ends here
    return value;
  }
  bool flag() {  // may be written without a gap behind it
    skip();
    return at_ < text_.size() && text_[at_++] == '1';
  }

 private:
  void skip() {
    while (at_ < text_.size() && std::strchr(" ,\t\n", text_[at_])) at_++;
  }

  // A copy, because strtod needs a closing null, which a string_view need not have.
  std::string text_;
  size_t at_ = 0;
};

void arcTo(Canvas& c, Point from, double rx, double ry, double turn, bool large, bool sweep, Point to) {
  if (rx == 0 || ry == 0 || (from.x == to.x && from.y == to.y)) return void(c.line(to.x, to.y));
  double cosine = std::cos(turn), sine = std::sin(turn), dx = (from.x - to.x) / 2, dy = (from.y - to.y) / 2;
  double a = cosine * dx + sine * dy, b = cosine * dy - sine * dx;
  // Radii too small to span both ends grow together: from (0,0) to (10,0) with radii 1, a is -5
  // and both become 5.
  double stretch = std::sqrt(std::max(1.0, a * a / (rx * rx) + b * b / (ry * ry)));
  rx = std::abs(rx) * stretch, ry = std::abs(ry) * stretch;
  double rest = rx * rx * b * b + ry * ry * a * a;
  double k = std::sqrt(std::max(0.0, (rx * rx * ry * ry - rest) / rest)) * (large == sweep ? -1 : 1);
  double x = k * rx * b / ry, y = -k * ry * a / rx;
  double first = std::atan2((b - y) / ry, (a - x) / rx), last = std::atan2((-b - y) / ry, (-a - x) / rx);
  cairo_t* cairo = c.cairo();
  cairo_save(cairo);
  cairo_translate(cairo, cosine * x - sine * y + (from.x + to.x) / 2, sine * x + cosine * y + (from.y + to.y) / 2);
  cairo_rotate(cairo, turn);
  cairo_scale(cairo, rx, ry);
  (sweep ? cairo_arc : cairo_arc_negative)(cairo, 0, 0, 1, first, last);
  // The path keeps the points already transformed, so the ellipse stays while later strokes are
  // not stretched.
  cairo_restore(cairo);
}

}  // namespace

Canvas& svgPath(Canvas& canvas, std::string_view d) {
  Reader in(d);
  Point now{}, start{}, handle{};  // handle: the last control point, which S and T mirror
  char command = 0, last = 0;
  while (!in.done()) {
    if (in.atCommand()) command = in.command();
    char kind = char(std::toupper(command));
    Point origin = std::islower(command) ? now : Point{};
    auto point = [&] {
      double x = origin.x + in.number();
      return Point{x, origin.y + in.number()};
    };
    auto mirrored = [&](const char* after) {
      // With now (10,10) and handle (8,6) this gives (12,14). The test of last is needed since
      // strchr also finds the closing null.
      return std::strchr(after, last) && last ? Point{2 * now.x - handle.x, 2 * now.y - handle.y} : now;
    };
    if (kind == 'Z') {
      canvas.close();
      now = start;
    } else if (kind == 'M') {
      now = start = point();
      canvas.move(now.x, now.y);
      command = std::islower(command) ? 'l' : 'L';  // more points are lines
    } else if (kind == 'L' || kind == 'H' || kind == 'V') {
      if (kind == 'L') now = point();
      if (kind == 'H') now.x = origin.x + in.number();
      if (kind == 'V') now.y = origin.y + in.number();
      canvas.line(now.x, now.y);
    } else if (kind == 'C' || kind == 'S') {
      // The origin was copied before now changes, so the points of a relative curve all count from
      // its start.
      Point a = kind == 'C' ? point() : mirrored("CS");
      handle = point();
      now = point();
      canvas.curve(a.x, a.y, handle.x, handle.y, now.x, now.y);
    } else if (kind == 'Q' || kind == 'T') {
      Point q = kind == 'Q' ? point() : mirrored("QT"), to = point();
      // A quadratic curve equals a cubic one whose control points lie two thirds of the way to q:
      // from (0,0) with q (3,3), a is (2,2).
      auto toward = [&](Point p) { return Point{p.x + 2.0 / 3 * (q.x - p.x), p.y + 2.0 / 3 * (q.y - p.y)}; };
      Point a = toward(now), b = toward(to);
      canvas.curve(a.x, a.y, b.x, b.y, to.x, to.y);
      handle = q, now = to;
    } else if (kind == 'A') {
      double rx = in.number(), ry = in.number(), turn = in.number() * PI / 180;
      bool large = in.flag(), sweep = in.flag();
      Point to = point();
      arcTo(canvas, now, rx, ry, turn, large, sweep, to);
      now = to;
    } else {
      break;
    }
    last = kind;
  }
  return canvas;
}

}  // namespace Art
