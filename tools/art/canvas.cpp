/*
 * Draws vector shapes with cairo on an image whose units are scaled to pixels by a density. Shape
 * methods append to cairo's current path and paint methods keep it, so one shape can take several
 * paints; a flag set by painting makes the next shape drop the old path. form() goes further: it
 * unevens the outline, shades the body pixel by pixel from a blurred silhouette, inks the edge and
 * leaves the uneven outline as the path. A canvas made as a mask goes through the same calls but
 * paints white inside material() and black elsewhere. Methods that take a callback change cairo's
 * state or the material flag around it and put it back afterwards.
 */
#include "canvas.h"

#include <utility>

#include "noise.h"

namespace Art {
namespace {

void setColor(cairo_t* cairo, Color c) { cairo_set_source_rgba(cairo, c.r, c.g, c.b, c.a); }

// Roughness of surfaces, from -1 to 1, made once.
class Grain {
 public:
  Grain() {
    for (int y = 0; y < SIZE; y++) {
      for (int x = 0; x < SIZE; x++) {
        double u = x / double(SIZE), v = y / double(SIZE);
        values_[y * SIZE + x] = float(1.5 * (clouds(u, v, 24, 4, 7) - 0.5) + 1.1 * (clouds(u, v, 128, 1, 31) - 0.5));
      }
    }
  }
  // The bit mask wraps every coordinate into the table, negative ones too: 256 becomes 0 and -1
  // becomes 255.
  float at(int x, int y) const { return values_[(y & (SIZE - 1)) * SIZE + (x & (SIZE - 1))]; }

 private:
  // Must stay a power of two, or the bit mask in at() no longer wraps correctly.
  static constexpr int SIZE = 256;
  std::vector<float> values_ = std::vector<float>(SIZE * SIZE);
};

const Grain& grain() {
  static const Grain made;
  return made;
}

// A running mean along one line, three times: close to a Gaussian.
void blurLine(float* values, int count, int step, int radius, std::vector<float>& line) {
  // The caller's buffer is scratch space, passed in so that many lines can share one allocation.
  line.resize(count);
  for (int pass = 0; pass < 3; pass++) {
    float sum = 0;
    // Starting at -radius fills the window before the first result. Values beyond the ends count
    // as 0 while the divisor stays the same, so edges fade: with radius 1, one pass turns 0 3 0
    // into 1 1 1.
    for (int i = -radius; i < count; i++) {
      if (i + radius < count) sum += values[(i + radius) * step];
      if (i - radius - 1 >= 0) sum -= values[(i - radius - 1) * step];
      if (i >= 0) line[i] = sum / float(2 * radius + 1);
    }
    // Copied back only after the whole pass, because the running sum must subtract the same values
    // it added.
    for (int i = 0; i < count; i++) values[i * step] = line[i];
  }
}

// The outline as points in pixels, unevened like a hand-drawn one.
struct Outline {
  // Runs parallel to closed, one entry for each subpath, so both must grow and shrink together.
  std::vector<std::vector<Point>> lines;
  std::vector<bool> closed;
  // The bounds start inside out, so the first point sets all four.
  double left = 1e9, top = 1e9, right = -1e9, bottom = -1e9;

  // Needs a line already begun in lines. The bounds are taken after the shift, so they enclose the
  // uneven outline and not the exact one.
  void add(Point p, double wobble, int seed) {
    double dx = wobble * (noise(p.x / 14, p.y / 14, 1 << 20, seed) * 2 - 1);
    double dy = wobble * (noise(p.x / 14, p.y / 14, 1 << 20, seed + 1) * 2 - 1);
    p = {p.x + dx * 1.4, p.y + dy * 1.4};
    lines.back().push_back(p);
    left = std::min(left, p.x), right = std::max(right, p.x);
    top = std::min(top, p.y), bottom = std::max(bottom, p.y);
  }
  // Cuts a straight edge into pieces of about 5 pixels so that it can bend: 52 pixels give 10
  // pieces, 3 pixels still give 1. Without wobble the end point is enough. The start is left out
  // because it has been added before.
  void to(Point from, Point p, double wobble, int seed) {
    int pieces = wobble > 0 ? std::clamp(int(std::hypot(p.x - from.x, p.y - from.y) / 5), 1, 200) : 1;
    for (int i = 1; i <= pieces; i++) {
      double t = i / double(pieces);
      add({from.x + (p.x - from.x) * t, from.y + (p.y - from.y) * t}, wobble, seed);
    }
  }
  void trace(cairo_t* cairo) const {
    cairo_new_path(cairo);
    for (size_t i = 0; i < lines.size(); i++) {
      for (const Point& p : lines[i]) cairo_line_to(cairo, p.x, p.y);
      if (closed[i]) cairo_close_path(cairo);
      // Leaves cairo without a current point, so the first line_to of the next line acts as a move
      // instead of joining the two.
      cairo_new_sub_path(cairo);
    }
  }
};

// Takes cairo's current path with curves flattened to short lines and turns it into pixels. The
// points in first and last stay unshifted, so wobble does not add up from one edge to the next.
Outline outlineOf(cairo_t* cairo, double wobble, int seed) {
  Outline outline;
  cairo_path_t* path = cairo_copy_path_flat(cairo);
  Point first{}, last{};
  // Each element is a header followed by its points, and the header's length counts both.
  for (int i = 0; i < path->num_data; i += path->data[i].header.length) {
    cairo_path_data_t* data = &path->data[i];
    Point p = last;
    if (data->header.type != CAIRO_PATH_CLOSE_PATH) {
      p = {data[1].point.x, data[1].point.y};
      cairo_user_to_device(cairo, &p.x, &p.y);
    }
    if (data->header.type == CAIRO_PATH_MOVE_TO) {
      // Cairo puts a move after every closed subpath, which leaves a line of a single point; the
      // next move removes it here.
      if (!outline.lines.empty() && outline.lines.back().size() <= 1)
        outline.lines.pop_back(), outline.closed.pop_back();
      outline.lines.emplace_back();
      outline.closed.push_back(false);
      outline.add(p, wobble, seed);
      first = p;
    } else if (data->header.type == CAIRO_PATH_LINE_TO) {
      outline.to(last, p, wobble, seed);
    } else if (!outline.lines.empty()) {
      // The closing edge is added as points too, so it wobbles like the others.
      outline.to(last, first, wobble, seed);
      outline.closed.back() = true;
      p = first;
    }
    last = p;
  }
  cairo_path_destroy(path);
  return outline;
}

// Alpha is fixed at full, so the colour needs no premultiplying. Adding 0.5 rounds to the nearest
// byte: 0.5 becomes 128.
uint32_t packed(double r, double g, double b) {
  auto byte = [](double v) { return uint32_t(std::clamp(v, 0.0, 1.0) * 255 + 0.5); };
  return 0xff000000u | byte(r) << 16 | byte(g) << 8 | byte(b);
}

}  // namespace

// Pixel sizes are rounded up: 10.5 units at density 1.5 give 16 pixels. The context is made from
// the surface, so surface_ must be declared before cairo_ in the class.
Canvas::Canvas(double w, double h, double density, uint32_t seed, bool mask)
    : width(w),
      height(h),
      surface_(
          cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(std::ceil(w * density)), int(std::ceil(h * density)))),
      cairo_(cairo_create(surface_)),
      numbers_(seed),
      mask_(mask) {
  cairo_scale(cairo_, density, density);
  cairo_set_line_join(cairo_, CAIRO_LINE_JOIN_ROUND);
  cairo_set_line_cap(cairo_, CAIRO_LINE_CAP_ROUND);
}

Canvas::~Canvas() {
  cairo_destroy(cairo_);
  cairo_surface_destroy(surface_);
}

// Only the colour is replaced in a mask; alpha stays, so soft edges and see-through paint remain
// so.
Color Canvas::shown(Color color) const { return mask_ ? Color(material_ ? 0xffffff : 0, color.a) : color; }

// Shapes begun one after another without a paint between them gather in one path and are painted
// together.
void Canvas::begin() {
  if (painted_) cairo_new_path(cairo_);
  painted_ = false;
}

Canvas& Canvas::move(double x, double y) {
  begin();
  cairo_move_to(cairo_, x, y);
  return *this;
}

// Does not call begin(), so it extends the present path even after a paint; a new shape has to
// start with move().
Canvas& Canvas::line(double x, double y) {
  cairo_line_to(cairo_, x, y);
  return *this;
}

Canvas& Canvas::curve(double x1, double y1, double x2, double y2, double x, double y) {
  cairo_curve_to(cairo_, x1, y1, x2, y2, x, y);
  return *this;
}

Canvas& Canvas::close() {
  cairo_close_path(cairo_);
  return *this;
}

// The matrix is restored before any stroke, so the pen is not squashed with the circle. Neither
// radius may be 0, since cairo rejects a matrix it cannot invert.
Canvas& Canvas::ellipse(double x, double y, double rx, double ry) {
  begin();
  cairo_save(cairo_);
  cairo_translate(cairo_, x, y);
  cairo_scale(cairo_, rx, ry);
  cairo_new_sub_path(cairo_);
  cairo_arc(cairo_, 0, 0, 1, 0, 2 * PI);
  cairo_close_path(cairo_);
  cairo_restore(cairo_);
  return *this;
}

// With an unpainted path open, cairo joins its current point to the start of the arc by a straight
// line.
Canvas& Canvas::arc(double x, double y, double r, double from, double to) {
  begin();
  cairo_arc(cairo_, x, y, r, from, to);
  return *this;
}

Canvas& Canvas::rect(double x, double y, double w, double h) {
  begin();
  cairo_rectangle(cairo_, x, y, w, h);
  return *this;
}

// The radius is held to half the shorter side: 10 by 4 with radius 3 uses 2. Cairo adds the
// straight sides between the arcs itself.
Canvas& Canvas::round(double x, double y, double w, double h, double r) {
  begin();
  r = std::min({r, w / 2, h / 2});
  cairo_new_sub_path(cairo_);
  cairo_arc(cairo_, x + w - r, y + r, r, -PI / 2, 0);
  cairo_arc(cairo_, x + w - r, y + h - r, r, 0, PI / 2);
  cairo_arc(cairo_, x + r, y + h - r, r, PI / 2, PI);
  cairo_arc(cairo_, x + r, y + r, r, PI, 1.5 * PI);
  return close();
}

// The arcs are centred on the corners themselves and run backwards, so they bite into the
// rectangle.
Canvas& Canvas::notched(double x, double y, double w, double h, double r) {
  begin();
  r = std::min({r, w / 2, h / 2});
  cairo_new_sub_path(cairo_);
  cairo_arc_negative(cairo_, x + w, y, r, PI, PI / 2);
  cairo_arc_negative(cairo_, x + w, y + h, r, 1.5 * PI, PI);
  cairo_arc_negative(cairo_, x, y + h, r, 0, -PI / 2);
  cairo_arc_negative(cairo_, x, y, r, PI / 2, 0);
  return close();
}

Canvas& Canvas::polygon(const std::vector<Point>& points) {
  move(points[0].x, points[0].y);
  for (const Point& p : points) line(p.x, p.y);
  return close();
}

// The curve passes through all points, which must not be empty. Each control point lies a sixth of
// the distance between the neighbours away: an open line through (0,0), (6,0), (12,6) starts with
// controls (1,0) and (4,-1).
Canvas& Canvas::smooth(const std::vector<Point>& points, bool closed) {
  int count = int(points.size());
  // A closed line wraps round to its other end; an open one repeats its end points as the missing
  // neighbours.
  auto at = [&](int i) { return closed ? points[(i + count) % count] : points[std::clamp(i, 0, count - 1)]; };
  move(points[0].x, points[0].y);
  for (int i = 0; i < (closed ? count : count - 1); i++) {
    Point a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
    curve(b.x + (c.x - a.x) / 6, b.y + (c.y - a.y) / 6, c.x - (d.x - b.x) / 6, c.y - (d.y - b.y) / 6, c.x, c.y);
  }
  return closed ? close() : *this;
}

Canvas& Canvas::text(const std::string& text, double x, double y, double size, const std::string& font) {
  begin();
  cairo_select_font_face(cairo_, font.c_str(), CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
  cairo_set_font_size(cairo_, size);
  cairo_text_extents_t extents;
  cairo_text_extents(cairo_, text.c_str(), &extents);
  // Centres the visible ink, not the advance width: with x 50, width 20 and bearing 2 the origin
  // is 38 and the ink spans 40 to 60.
  cairo_move_to(cairo_, x - extents.width / 2 - extents.x_bearing, y - extents.height / 2 - extents.y_bearing);
  cairo_text_path(cairo_, text.c_str());
  return *this;
}

// The blurred silhouette serves as height: where it rises towards the bottom right, the surface faces the light.
Canvas& Canvas::form(Color color, const Form& how) {
  // Drawn in mask mode as well, so a mask and a picture with equal seeds and calls keep the same
  // sequence of wobbles.
  int seed = int(numbers_() & 0xffff);
  cairo_matrix_t matrix;
  cairo_get_matrix(cairo_, &matrix);
  // The root of the determinant gives pixels per unit whatever the rotation, and a mean when the
  // axes differ.
  double scale = std::sqrt(std::abs(matrix.xx * matrix.yy - matrix.xy * matrix.yx));
  Outline outline = outlineOf(cairo_, how.wobble * scale, seed);
  double size = std::min(outline.right - outline.left, outline.bottom - outline.top);
  // The blur is 11% of the shorter side, within limits: at scale 2 and soft 1, 100 pixels give 11,
  // while 400 would give 44 and are held to 26. The margin leaves room for the silhouette to fade
  // outside the shape.
  int radius = std::clamp(int(size * 0.11 * how.soft), 1, int(12 * scale) + 2), margin = 2 * radius + 2;
  int left = int(outline.left) - margin, w = int(outline.right) + margin - left;
  int top = int(outline.top) - margin, h = int(outline.bottom) + margin - top;
  cairo_save(cairo_);
  // The outline is already in pixels, so the caller's matrix must not be applied again.
  cairo_identity_matrix(cairo_);
  if (mask_) {
    outline.trace(cairo_);
    setColor(cairo_, shown(color));
    cairo_fill(cairo_);
  } else if (!outline.lines.empty()) {
    cairo_surface_t* mask = cairo_image_surface_create(CAIRO_FORMAT_A8, w, h);
    cairo_t* on = cairo_create(mask);
    cairo_translate(on, -left, -top);
    outline.trace(on);
    cairo_fill(on);
    cairo_destroy(on);
    cairo_surface_flush(mask);
    const uint8_t* cover = cairo_image_surface_get_data(mask);
    int maskStride = cairo_image_surface_get_stride(mask);

    std::vector<float> height(size_t(w) * h), line;
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) height[y * w + x] = cover[y * maskStride + x] / 255.0f;
    // Rows first, then columns with a step of w; together they blur in both directions.
    for (int y = 0; y < h; y++) blurLine(&height[y * w], w, 1, radius, line);
    for (int x = 0; x < w; x++) blurLine(&height[x], h, w, radius, line);

    cairo_surface_t* body = cairo_image_surface_create(CAIRO_FORMAT_RGB24, w, h);
    uint8_t* pixels = cairo_image_surface_get_data(body);
    int stride = cairo_image_surface_get_stride(body), reach = std::max(1, radius);
    // An alpha of 0 in how.lit means that none was chosen, and a lighter tone of the colour is
    // used.
    Color lit = how.lit.a > 0 ? how.lit : color.light(0.75), shade = color.dark(0.8);
    auto heightAt = [&](int x, int y) { return x < 0 || y < 0 || x >= w || y >= h ? 0.0f : height[y * w + x]; };
    for (int y = 0; y < h; y++) {
      uint32_t* row = reinterpret_cast<uint32_t*>(pixels + y * stride);
      for (int x = 0; x < w; x++) {
        if (!cover[y * maskStride + x]) continue;
        // Positive along the top left edge, negative along the bottom right, and 0 where the
        // surface is flat. A slope of 0.5 with light 1 gives 0.31 before grain, so the colour
        // moves 31% towards lit.
        double slope = heightAt(x + reach, y + reach) - heightAt(x - reach, y - reach);
        // The seed shifts where the grain is read, so that forms differ in their texture.
        double rough = 0.05 * how.grain * grain().at(x + seed, y + seed / 3);
        double t = how.light * slope * 0.62 + rough;
        Color c = t > 0 ? color.mix(lit, std::min(1.0, t)) : color.mix(shade, std::min(1.0, -t));
        row[x] = packed(c.r, c.g, c.b);
      }
    }
    cairo_surface_mark_dirty(body);
    outline.trace(cairo_);
    cairo_set_source_surface(cairo_, body, left, top);
    // The body has no alpha channel, so transparency is applied by painting through a clip.
    if (color.a < 1) {
      cairo_save(cairo_);
      cairo_clip(cairo_);
      cairo_paint_with_alpha(cairo_, color.a);
      cairo_restore(cairo_);
    } else {
      cairo_fill(cairo_);
    }
    cairo_surface_destroy(body);
    cairo_surface_destroy(mask);
  }
  if (how.line > 0) {
    // Drawn twice, a little apart, the line swells on the side away from the light.
    Color ink = how.ink.a > 0 ? how.ink : color.dark(0.8).alpha(0.92);
    setColor(cairo_, shown(ink));
    // The matrix is the identity here, so the width is scaled by hand. A line of 2 at scale 2 is
    // stroked 3.2 pixels wide, then again 0.64 right and 0.8 down.
    cairo_set_line_width(cairo_, how.line * scale * 0.8);
    outline.trace(cairo_);
    cairo_stroke(cairo_);
    cairo_translate(cairo_, how.line * scale * 0.16, how.line * scale * 0.2);
    outline.trace(cairo_);
    cairo_stroke(cairo_);
  }
  cairo_restore(cairo_);
  // Restoring does not bring back a path. It is rebuilt from the uneven outline in the caller's
  // units, so later paints and clips follow the drawn edge.
  cairo_new_path(cairo_);
  for (size_t i = 0; i < outline.lines.size(); i++) {
    for (Point p : outline.lines[i]) {
      cairo_device_to_user(cairo_, &p.x, &p.y);
      cairo_line_to(cairo_, p.x, p.y);
    }
    if (outline.closed[i]) cairo_close_path(cairo_);
    cairo_new_sub_path(cairo_);
  }
  painted_ = true;
  return *this;
}

Canvas& Canvas::fill(Color color) {
  setColor(cairo_, shown(color));
  cairo_fill_preserve(cairo_);
  painted_ = true;
  return *this;
}

// Takes over the pattern and destroys it, so callers must pass a fresh one and not use it again.
Canvas& Canvas::fillWith(cairo_pattern_t* pattern, std::initializer_list<Stop> stops) {
  for (const Stop& s : stops) {
    Color color = shown(s.color);
    cairo_pattern_add_color_stop_rgba(pattern, s.at, color.r, color.g, color.b, color.a);
  }
  cairo_set_source(cairo_, pattern);
  cairo_fill_preserve(cairo_);
  cairo_pattern_destroy(pattern);
  painted_ = true;
  return *this;
}

// The stops run from 0 at the top to 1 at the bottom of the whole path, all its gathered shapes
// included.
Canvas& Canvas::fillDown(std::initializer_list<Stop> stops) {
  double left, top, right, bottom;
  cairo_path_extents(cairo_, &left, &top, &right, &bottom);
  return fillWith(cairo_pattern_create_linear(0, top, 0, bottom), stops);
}

Canvas& Canvas::fillAcross(std::initializer_list<Stop> stops) {
  double left, top, right, bottom;
  cairo_path_extents(cairo_, &left, &top, &right, &bottom);
  return fillWith(cairo_pattern_create_linear(left, 0, right, 0), stops);
}

Canvas& Canvas::fillRound(double x, double y, double r, std::initializer_list<Stop> stops) {
  return fillWith(cairo_pattern_create_radial(x, y, 0, x, y, r), stops);
}

Canvas& Canvas::stroke(Color color, double width) {
  setColor(cairo_, shown(color));
  cairo_set_line_width(cairo_, width);
  cairo_stroke_preserve(cairo_);
  painted_ = true;
  return *this;
}

Canvas& Canvas::multiply(cairo_surface_t* texture, double strength, double scale) {
  if (mask_) return *this;
  cairo_pattern_t* pattern = cairo_pattern_create_for_surface(texture);
  cairo_matrix_t matrix;
  // A pattern matrix leads from canvas to texture, so a larger scale makes the texture smaller: at
  // 2, a texture of 256 pixels repeats every 128 units.
  cairo_matrix_init_scale(&matrix, scale, scale);
  cairo_pattern_set_matrix(pattern, &matrix);
  cairo_pattern_set_extend(pattern, CAIRO_EXTEND_REPEAT);
  cairo_save(cairo_);
  cairo_clip_preserve(cairo_);
  cairo_set_operator(cairo_, CAIRO_OPERATOR_MULTIPLY);
  cairo_set_source(cairo_, pattern);
  cairo_paint_with_alpha(cairo_, strength);
  cairo_restore(cairo_);
  cairo_pattern_destroy(pattern);
  painted_ = true;
  return *this;
}

// Works in pixels, not units, and overwrites the whole image as opaque, whatever the path, clip or
// mask mode.
void Canvas::eachPixel(const std::function<Color(int x, int y)>& color) {
  cairo_surface_flush(surface_);
  int stride = cairo_image_surface_get_stride(surface_);
  for (int y = 0; y < cairo_image_surface_get_height(surface_); y++) {
    auto* row = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface_) + y * stride);
    for (int x = 0; x < cairo_image_surface_get_width(surface_); x++) {
      Color c = color(x, y);
      row[x] = packed(c.r, c.g, c.b);
    }
  }
  cairo_surface_mark_dirty(surface_);
}

// Draws the copies that reach the canvas, so that edges match when it is tiled. At width 100, x 5
// and reach 10, the columns at 5 and 105 are drawn and -95 is skipped.
void Canvas::repeated(double x, double y, double reach, const std::function<void(double x, double y)>& draw) {
  for (double dx : {-width, 0.0, width}) {
    for (double dy : {-height, 0.0, height}) {
      double px = x + dx, py = y + dy;
      if (px > -reach && px < width + reach && py > -reach && py < height + reach) draw(px, py);
    }
  }
}

// Scaling the axes stretches the round gradient into an ellipse along with the circle.
void Canvas::shadow(double x, double y, double rx, double ry, double strength) {
  at(x, y, 1, 0, [&] {
    cairo_scale(cairo_, rx, ry);
    circle(0, 0, 1).fillRound(0, 0, 1,
                              {{0, Color(0x060a12, strength)},
                               {0.45, Color(0x060a12, strength * 0.8)},
                               {0.75, Color(0x060a12, strength * 0.28)},
                               {1, Color(0x060a12, 0)}});
  });
}

// The flag is set before the callback so that its first shape drops the caller's path, and after
// it so that the next shape drops the callback's.
void Canvas::at(double x, double y, double scale, double angle, const std::function<void()>& draw) {
  cairo_save(cairo_);
  cairo_translate(cairo_, x, y);
  cairo_rotate(cairo_, angle);
  cairo_scale(cairo_, scale, scale);
  painted_ = true;
  draw();
  cairo_restore(cairo_);
  painted_ = true;
}

// Mirrors about the vertical line at x: with x 50, a point at 60 lands at 40.
void Canvas::flipped(double x, const std::function<void()>& draw) {
  cairo_save(cairo_);
  cairo_translate(cairo_, 2 * x, 0);
  cairo_scale(cairo_, -1, 1);
  painted_ = true;
  draw();
  cairo_restore(cairo_);
  painted_ = true;
}

// Clipping uses up the current path, so the shape has to be built just before. Nested calls narrow
// the area to the overlap.
void Canvas::inside(const std::function<void()>& draw) {
  cairo_save(cairo_);
  cairo_clip(cairo_);
  draw();
  cairo_restore(cairo_);
  painted_ = true;
}

void Canvas::material(const std::function<void()>& draw) {
  // Keeping the earlier value lets calls nest without the inner one ending the outer.
  bool before = std::exchange(material_, true);
  draw();
  material_ = before;
}

void Canvas::erase(const std::function<void()>& draw) {
  cairo_save(cairo_);
  // Only the alpha of what is drawn counts, not its colour: half opaque paint removes half of what
  // is there.
  cairo_set_operator(cairo_, CAIRO_OPERATOR_DEST_OUT);
  painted_ = true;
  draw();
  cairo_restore(cairo_);
  painted_ = true;
}

}  // namespace Art
