#pragma once
#include "core/math/color.h"
#include "core/prelude.h"

namespace Tolvaran::Engine {

// Pixels in memory. Row 0 is the lowest one, as on the map and in textures.
struct Image {
  int width = 0, height = 0;
  std::vector<Color32> pixels;

  Image() = default;
  Image(int width, int height, Color32 fill = {0, 0, 0, 0})
      : width(width), height(height), pixels(size_t(width) * height, fill) {}

  Color32& at(int x, int y) { return pixels[size_t(y) * width + x]; }
  const Color32& at(int x, int y) const { return pixels[size_t(y) * width + x]; }
  bool empty() const { return pixels.empty(); }
  void premultiply();
};

// Each part of one multiplied by the same part of the other.
inline Color32 times(Color32 a, Color32 b) {
  auto part = [](int x, int y) { return uint8_t((x * y + 127) / 255); };
  return {part(a.r, b.r), part(a.g, b.g), part(a.b, b.b), part(a.a, b.a)};
}

// The image followed by ever smaller ones, each half as wide and high.
std::vector<Image> reducedImages(Image image);

// None when the file is missing, damaged or too large. May be called from any thread.
std::optional<Image> loadPng(const std::string& path);
std::optional<std::pair<int, int>> pngSize(const std::string& path);
std::optional<Image> decodePng(std::string_view bytes, uint64_t mostPixels);
std::vector<uint8_t> encodePng(const Image& image);
bool savePng(const std::string& path, const Image& image);

}  // namespace Tolvaran::Engine
