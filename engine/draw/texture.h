#pragma once
#include <span>

#include "core/object/object.h"
#include "engine/draw/image.h"

namespace Tolvaran::Engine {

enum class Filter : uint8_t { Nearest, Smooth, Reduced };  // Reduced: smooth also when drawn much smaller
enum class Wrap : uint8_t { Clamp, Repeat };

// A picture that can be drawn. What code writes into it is seen after apply().
class Texture : public Object {
 public:
  Texture(int width, int height, Color32 fill = {0, 0, 0, 0});
  explicit Texture(Image image, bool premultiplied = false);
  // `load` gives an image with its reduced ones, all multiplied by alpha. It is called when something is drawn; the
  // pixels are not kept.
  static Ref<Texture> ofSheet(int width, int height, std::function<std::vector<Image>()> load);
  // Cameras and canvases can draw into it. Its pixels are not readable.
  static Ref<Texture> target(int width, int height);
  ~Texture() override;

  int id() const { return id_; }
  uint64_t revision() const { return uint64_t(id_) << 32 | changes_; }  // tells whether it still looks the same
  int width() const { return width_; }
  int height() const { return height_; }
  bool readable() const { return !image_.empty(); }
  bool premultiplied() const { return premultiplied_; }

  // (0, 0) is the lowest left pixel. Outside the picture nothing is written, and the nearest pixel is read.
  Color32 pixel(int x, int y) const;
  void setPixel(int x, int y, Color32 color);
  const Image& image() const { return image_; }
  Image& image() { return image_; }
  void setBytes(std::span<const uint8_t> pixels);  // one for each pixel: its alpha and all its colours
  void apply() { apply(0, 0, width_, height_); }
  void apply(int x, int y, int width, int height);  // only this part was written

  void setFilter(Filter filter);
  void setWrap(Wrap wrap);
  Filter filter() const { return filter_; }

  // Which reduced copy of the texture to draw from, 0 being the full size, when so many of its pixels fall on one drawn
  // pixel.
  int levelFor(float pixels) const;
  unsigned name(int level = 0);  // for the graphics context; 0 without one
  unsigned frameBuffer();        // of a target
  Image capture();               // what is on the graphics card

  static Texture* white();

 private:
  struct Empty {};
  explicit Texture(Empty);
  void renew();
  void upload();
  void uploadLevels(const std::vector<Image>& levels);
  void forget();
  void setParameters(unsigned name) const;

  int id_, width_ = 0, height_ = 0, levels_ = 1;
  uint32_t changes_ = 0;
  Image image_;
  std::function<std::vector<Image>()> load_;
  struct Part {
    int left = 0, low = 0, right = 0, high = 0;
  } changed_;
  bool premultiplied_ = false, target_ = false, reshaped_ = true;
  Filter filter_ = Filter::Smooth;
  Wrap wrap_ = Wrap::Clamp;
  // A texture of its own for each size: choosing one for a whole picture is much faster than for each pixel.
  // What repeats is seen at many sizes at once, and leaves it to the graphics card.
  std::vector<unsigned> names_;
  unsigned frameBuffer_ = 0;
  int generation_ = 0;
};

}  // namespace Tolvaran::Engine
