#include "engine/draw/image.h"

#include <png.h>

#include <filesystem>

#include "core/files/file_io.h"
#include "core/files/there.h"
#include "core/log/log.h"

namespace Tolvaran::Engine {
namespace {

constexpr uint64_t mostPixels = 1 << 26;  // a quarter of a gigabyte; a file of a few kilobytes can ask for any number

std::optional<Image> finishReading(png_image& png) {
  std::optional<Image> image;
  if (uint64_t(png.width) * png.height <= mostPixels) {
    png.format = PNG_FORMAT_RGBA;
    image.emplace(int(png.width), int(png.height));
    // A negative stride turns the rows over.
    if (!png_image_finish_read(&png, nullptr, image->pixels.data(), -int(png.width * 4), nullptr)) image.reset();
  }
  png_image_free(&png);
  return image;
}

png_image describe(const Image& image) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = uint32_t(image.width);
  png.height = uint32_t(image.height);
  png.format = PNG_FORMAT_RGBA;
  png.flags = PNG_IMAGE_FLAG_FAST;
  return png;
}

}  // namespace

void Image::premultiply() {
  for (Color32& p : pixels)
    if (p.a < 255) p = times(p, {p.a, p.a, p.a, 255});
}

std::vector<Image> reducedImages(Image image) {
  std::vector<Image> levels;
  levels.push_back(std::move(image));
  while (levels.back().width > 1 || levels.back().height > 1) {
    const Image& from = levels.back();
    Image to(std::max(from.width / 2, 1), std::max(from.height / 2, 1));
    int right = from.width > 1, up = from.height > 1 ? from.width : 0;
    for (int y = 0; y < to.height; y++) {
      const Color32* source = &from.pixels[size_t(from.height > 1 ? 2 * y : 0) * from.width];
      Color32* target = &to.pixels[size_t(y) * to.width];
      for (int x = 0; x < to.width; x++, source += 1 + right) {
        Color32 a = source[0], b = source[right], c = source[up], d = source[up + right];
        target[x] = {uint8_t((a.r + b.r + c.r + d.r + 2) / 4), uint8_t((a.g + b.g + c.g + d.g + 2) / 4),
                     uint8_t((a.b + b.b + c.b + d.b + 2) / 4), uint8_t((a.a + b.a + c.a + d.a + 2) / 4)};
      }
    }
    levels.push_back(std::move(to));
  }
  return levels;
}

std::optional<Image> loadPng(const std::string& path) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!isFile(path) || !png_image_begin_read_from_file(&png, path.c_str())) return {};
  return finishReading(png);
}

std::optional<std::pair<int, int>> pngSize(const std::string& path) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!isFile(path) || !png_image_begin_read_from_file(&png, path.c_str())) return {};
  std::pair<int, int> size(int(png.width), int(png.height));
  png_image_free(&png);
  return size;
}

std::optional<Image> decodePng(const void* data, size_t size) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&png, data, size)) return {};
  return finishReading(png);
}

std::vector<uint8_t> encodePng(const Image& image) {
  png_image png = describe(image);
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
  std::vector<uint8_t> bytes(size);
  if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, image.pixels.data(), -image.width * 4, nullptr))
    size = 0;
  bytes.resize(size);
  return bytes;
}

bool savePng(const std::string& path, const Image& image) {
  std::vector<uint8_t> bytes = encodePng(image);
  if (bytes.empty()) return false;
  try {
    writeFile(path, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    return true;
  } catch (const std::system_error& e) {
    KLog::Err("{0}", e.what());
    return false;
  }
}

}  // namespace Tolvaran::Engine
