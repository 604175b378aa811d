#pragma once
#include "engine/draw/painter.h"
#include "engine/draw/sprite.h"

namespace Tolvaran::Engine {

class TextRun;

struct Flip {
  bool x = false, y = false;
};

// How much of a picture is shown: a part from one side, or a turn like a clock hand's.
enum class Reveal : uint8_t { All, FromLeft, FromBottom, Clockwise };

// Flat drawing over the screen or into a target. Coordinates are those of the place set last; y points down.
class Canvas {
 public:
  void begin(int width, int height);
  void finish(Texture* target = nullptr) { painter_.finish({target}); }

  // Place, alpha, grey and light hold for what is drawn after them.
  void setPlace(const Affine& toPixels) { place_ = toPixels; }
  const Affine& place() const { return place_; }
  void setAlpha(float alpha) { alpha_ = alpha; }
  void setGrey(bool grey) { grey_ = grey; }
  void setLight(bool light) { light_ = light; }  // only brightens what is there
  void pushClip(const Rect& pixels);             // narrows the clip that holds
  void pushClip(const Rect& box, const Affine& toPixels);
  void popClip();
  const Rect& clip() const { return clips_.back(); }

  void fill(const Rect& rect, Color32 color);
  void outline(const Rect& rect, float width, Color32 color);
  void polygon(std::span<const Vec2> convex, Color32 color);
  void line(std::span<const Vec2> points, float width, Color32 color);
  void picture(const Sprite& sprite, const Rect& rect, Color32 tint = {255, 255, 255, 255}, Flip flip = {},
               Reveal reveal = Reveal::All, float amount = 1);
  // The borders keep their size times `scale`, the rest is stretched.
  void ninePart(const Sprite& sprite, const Rect& rect, Color32 tint = {255, 255, 255, 255}, float scale = 1);
  // The mask is laid out like the picture's texture; where it is white, the picture takes the colour.
  void dyed(const Sprite& sprite, Texture* mask, Color32 color, const Rect& rect);
  // `start` is on the base line. With a rim, the letters are drawn that much wider: draw it first, in another colour.
  void text(const TextRun& run, Vec2 start, Color32 color, float rim = 0);

  size_t batchCount() const { return painter_.batchCount(); }

 private:
  struct Corner {
    Vec2 at, uv;
  };
  void shape(const Paint& paint, std::span<const Corner> convex, Color32 color, Color32 extra = {0, 0, 0, 0});
  static std::array<Corner, 4> corners(const Texture& texture, const Rect& rect, const Rect& source);

  Painter painter_;
  Affine place_;
  float alpha_ = 1;
  bool grey_ = false, light_ = false;
  std::vector<Rect> clips_;
};

}  // namespace Tolvaran::Engine
