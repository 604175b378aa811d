/*
 * Reads and writes PNG pictures and makes the smaller levels of a texture. In memory the bottom
 * row comes first, so rows are turned over on reading and on writing. Pictures from files go
 * straight to libpng, while those from bytes are first cut down to the chunks that are needed and
 * checked for how much they unpack to. Failure gives an empty result, not an exception from here.
 */
#include "engine/draw/image.h"

#include <png.h>
#include <zlib.h>

#include <filesystem>

#include "core/files/file_io.h"
#include "core/files/there.h"
#include "core/log/log.h"

namespace Tolvaran::Engine {
namespace {

constexpr uint64_t MostPixels = 1 << 26;  // a quarter of a gigabyte; a file of a few kilobytes can ask for any number

// Expects a picture whose header has been read, and frees the library's state whether reading
// succeeds or not. The size is checked before memory is taken for the pixels.
std::optional<Image> finishReading(png_image& png) {
  std::optional<Image> image;
  if (uint64_t(png.width) * png.height <= MostPixels) {
    png.format = PNG_FORMAT_RGBA;
    image.emplace(int(png.width), int(png.height));
    // A negative stride turns the rows over.
    if (!png_image_finish_read(&png, nullptr, image->pixels.data(), -int(png.width * 4), nullptr)) image.reset();
  }
  png_image_free(&png);
  return image;
}

uint32_t numberAt(std::string_view png, size_t place) {
  return png_get_uint_32(reinterpret_cast<png_const_bytep>(png.data()) + place);
}

// The library goes on unpacking behind the last row, and two megabytes can hold two gigabytes of nothing.
class PackedRows {
 public:
  explicit PackedRows(uint64_t most) : left_(most) { inflateInit(&stream_); }
  ~PackedRows() { inflateEnd(&stream_); }
  PackedRows(const PackedRows&) = delete;

  // Whether there is still no more than a picture needs. What is damaged is the library's to find.
  bool take(std::string_view packed) {
    stream_.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream_.avail_in = uInt(packed.size());
    // A full output buffer means that more may be waiting even with no input left, so the loop
    // goes on. At the first call the output size is still zero, which lets it begin.
    for (int result = Z_OK; result == Z_OK && (stream_.avail_in > 0 || stream_.avail_out == 0);) {
      stream_.next_out = unpacked_;
      stream_.avail_out = sizeof(unpacked_);
      result = inflate(&stream_, Z_NO_FLUSH);
      const uint64_t size = sizeof(unpacked_) - stream_.avail_out;
      if (size > left_) return false;
      left_ -= size;
    }
    return true;
  }

 private:
  z_stream stream_{};
  uint64_t left_;
  Bytef unpacked_[1 << 15];
};

// The picture without its texts and the like: the library unpacks all of them, and a few kilobytes of each can be
// megabytes. Nothing if it is too large, or holds far more rows than it says.
std::string withoutTexts(std::string_view png, uint64_t mostPixels) {
  constexpr size_t Signature = 8, Around = 12, Width = 16, Height = 20;  // around a chunk: its size, name and checksum
  constexpr std::string_view Colours[] = {"tRNS", "gAMA", "cHRM", "sRGB", "sBIT"};
  // Width and height end at byte 24. Anything shorter gives an empty string, which the library
  // then refuses.
  if (png.size() < Height + 4) return {};
  constexpr uint64_t MostOfPixel = 8, MostOfRow = 32, Others = 1 << 16;
  const uint64_t width = numberAt(png, Width), height = numberAt(png, Height);
  if (width * height > mostPixels) return {};
  // Room for the widest pixels of 8 bytes, something extra for each row, and a fixed rest: 100 by
  // 100 pixels may unpack to 80000 + 3200 + 65536 bytes.
  PackedRows rows(width * height * MostOfPixel + height * MostOfRow + Others);
  std::string needed(png.substr(0, Signature));
  needed.reserve(png.size());
  bool hasProfile = false;
  for (size_t at = Signature; at + Around <= png.size();) {
    // A chunk may claim more bytes than follow; it is then cut at the end. The loop's condition
    // leaves at least 12, so the name can be read and the subtraction below does not go under
    // zero.
    const size_t size = std::min(size_t(numberAt(png, at)) + Around, png.size() - at);
    const std::string_view chunk = png.substr(at, size), name = chunk.substr(4, 4);
    if (name == "IDAT" && !rows.take(chunk.substr(8, size - Around))) return {};
    // Only the first colour profile is kept, so repeated ones are not unpacked again and again.
    const bool isProfile = name == "iCCP" && !std::exchange(hasProfile, true);
    // In PNG a capital first letter marks a chunk that a reader may not skip.
    const bool mustBeKnown = name[0] >= 'A' && name[0] <= 'Z';
    if (mustBeKnown || isProfile || std::ranges::count(Colours, name) > 0) needed += chunk;
    at += size;
  }
  return needed;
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

// Must run once per picture: a second pass would darken half-transparent pixels again. Opaque ones
// are skipped, as they would not change.
void Image::premultiply() {
  for (Color32& p : pixels)
    if (p.a < 255) p = times(p, {p.a, p.a, p.a, 255});
}

// Gives the picture itself and then halves down to a single pixel: 5 by 2, 2 by 1, 1 by 1. With an
// odd size the last column or row is left out of the average.
std::vector<Image> reducedImages(Image image) {
  std::vector<Image> levels;
  levels.push_back(std::move(image));
  while (levels.back().width > 1 || levels.back().height > 1) {
    const Image& from = levels.back();
    Image to(std::max(from.width / 2, 1), std::max(from.height / 2, 1));
    // Steps to the neighbours in the row and in the next row. Where a side is only one pixel long
    // the step is zero, and the same pixel counts twice instead of reading past the end.
    int right = from.width > 1, up = from.height > 1 ? from.width : 0;
    for (int y = 0; y < to.height; y++) {
      const Color32* source = &from.pixels[size_t(from.height > 1 ? 2 * y : 0) * from.width];
      Color32* target = &to.pixels[size_t(y) * to.width];
      for (int x = 0; x < to.width; x++, source += 1 + right) {
        Color32 a = source[0], b = source[right], c = source[up], d = source[up + right];
        // Adding 2 rounds to the nearest: 1, 1, 2, 2 gives 2 rather than 1.
        target[x] = {uint8_t((a.r + b.r + c.r + d.r + 2) / 4), uint8_t((a.g + b.g + c.g + d.g + 2) / 4),
                     uint8_t((a.b + b.b + c.b + d.b + 2) / 4), uint8_t((a.a + b.a + c.a + d.a + 2) / 4)};
      }
    }
    // This may move the list's elements, so the reference to the last level must not be used after
    // it.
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

// Reads only the header, so it costs little even for large pictures and does not apply the pixel
// limit.
std::optional<std::pair<int, int>> pngSize(const std::string& path) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!isFile(path) || !png_image_begin_read_from_file(&png, path.c_str())) return {};
  std::pair<int, int> size(int(png.width), int(png.height));
  png_image_free(&png);
  return size;
}

std::optional<Image> decodePng(std::string_view bytes, uint64_t mostPixels) {
  // The library reads from these bytes until the picture is finished, so they have to outlive both
  // calls below.
  const std::string needed = withoutTexts(bytes, mostPixels);
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&png, needed.data(), needed.size())) return {};
  return finishReading(png);
}

std::vector<uint8_t> encodePng(const Image& image) {
  png_image png = describe(image);
  // An upper bound to write into; the writer then sets the size really used. An empty result means
  // that writing failed.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
  std::vector<uint8_t> bytes(size);
  if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, image.pixels.data(), -image.width * 4, nullptr))
    size = 0;
  bytes.resize(size);
  return bytes;
}

// A failed write is logged and reported as false; exceptions of other kinds pass through to the
// caller.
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
