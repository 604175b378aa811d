/*
 * Reads, writes and resizes pictures. Loading goes through read, which limits the bytes, and
 * decode, which limits the pixels and shrinks what is larger than wanted. LoadTexture2DByIO turns
 * a failed decoding into an exception, which LoadTexture2D catches, logs and notes against the
 * file. Saving and resizing get their pixels from pixelsOf.
 */
#include "view/texture_files.h"

#include <turbojpeg.h>

#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/log/log.h"
#include "mods/mod_faults.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {
namespace {

using Engine::Image;
using Engine::Texture;

// A texture that isn't readable is captured instead, so callers get an image in either case.
Image pixelsOf(Texture* texture) { return texture->readable() ? texture->image() : texture->capture(); }

std::string encodeJpeg(const Image& image, int quality) {
  std::unique_ptr<void, decltype(&tjDestroy)> encoder(tjInitCompress(), tjDestroy);
  // Being null, it makes TurboJPEG allocate the buffer, which therefore has to go back through
  // tjFree.
  unsigned char* bytes = nullptr;
  unsigned long size = 0;
  int result = tjCompress2(encoder.get(), reinterpret_cast<const unsigned char*>(image.pixels.data()), image.width, 0,
                           image.height, TJPF_RGBA, &bytes, &size, TJSAMP_420, quality, TJFLAG_BOTTOMUP);
  std::string jpeg(reinterpret_cast<char*>(bytes), result == 0 ? size : 0);
  // Freed before the throw below, since the string holds its own copy by now.
  tjFree(bytes);
  if (result != 0) throw std::runtime_error(tjGetErrorStr2(encoder.get()));
  return jpeg;
}

// Each goes over the whole picture, which a few bytes can ask for.
int64_t passesOfJpeg(const std::string& bytes) {
  // Counts the markers FF DA, each of which starts a scan.
  int64_t passes = 0;
  for (size_t at = 0; (at = bytes.find("\xFF\xDA", at)) != std::string::npos; at += 2) ++passes;
  return passes;
}

Image decodeJpeg(const std::string& bytes, int64_t mostPixels) {
  std::unique_ptr<void, decltype(&tjDestroy)> decoder(tjInitDecompress(), tjDestroy);
  auto data = reinterpret_cast<const unsigned char*>(bytes.data());
  int width = 0, height = 0, sampling = 0, colors = 0;
  auto check = [&](int result) {
    if (result != 0) throw std::runtime_error(tjGetErrorStr2(decoder.get()));
  };
  // The header alone gives the size, so both limits are checked before memory for the pixels is
  // taken.
  check(tjDecompressHeader3(decoder.get(), data, bytes.size(), &width, &height, &sampling, &colors));
  const int64_t pixels = int64_t(width) * height;
  if (pixels > mostPixels) throw std::runtime_error("the picture is too large");
  constexpr int64_t UsualPasses = 16;  // of the largest picture
  // A picture of 2^26 pixels may have 16 passes, one of 2^24 may have 64. Smaller pictures may
  // have more, up to the decoder's own limit on scans.
  if (pixels * passesOfJpeg(bytes) > UsualPasses * TextureFiles::MostPixels)
    throw std::runtime_error("the picture has too many passes");
  Image image(width, height);
  check(tjDecompress2(decoder.get(), data, bytes.size(), reinterpret_cast<unsigned char*>(image.pixels.data()), width,
                      0, height, TJPF_RGBA, TJFLAG_BOTTOMUP | TJFLAG_LIMITSCANS));
  return image;
}

// Each new pixel is the mean of those that it covers. Strangers' pictures are large, so they are summed up plainly.
Image resized(const Image& source, const Rect& part, int width, int height) {
  Image out(width, height);
  // Cuts a side into count runs of source pixels: 5 pixels into 2 give 0 to 2 and 2 to 5. When a
  // picture is enlarged, from + 1 keeps each run at least one pixel long, so the mean never
  // divides by zero. The limit has to be at least 1.
  const auto spans = [](float start, float length, int count, int limit) {
    std::vector<std::pair<int, int>> all;
    for (int i = 0; i < count; ++i) {
      const int from = std::clamp(int(start + length * i / count), 0, limit - 1);
      all.emplace_back(from, std::clamp(int(start + length * (i + 1) / count), from + 1, limit));
    }
    return all;
  };
  const auto columns = spans(part.x, part.width, width, source.width);
  Color32* next = out.pixels.data();
  for (const auto [low, high] : spans(part.y, part.height, height, source.height)) {
    for (const auto [left, right] : columns) {
      // With 32 bits a sum could overflow after some 16.8 million white pixels, and a large
      // picture shrunk to very few pixels has that many under one.
      uint64_t r = 0, g = 0, b = 0, a = 0;
      for (int j = low; j < high; ++j) {
        const Color32* pixel = &source.at(left, j);
        for (const Color32* end = pixel + (right - left); pixel != end; ++pixel) {
          r += pixel->r;
          g += pixel->g;
          b += pixel->b;
          a += pixel->a;
        }
      }
      const uint64_t count = uint64_t(high - low) * uint64_t(right - left);
      // Half of the count is added to round to the nearest: 1 and 2 give (3 + 1) / 2 = 2.
      const auto mean = [count](uint64_t sum) { return uint8_t((sum + count / 2) / count); };
      *next++ = {mean(r), mean(g), mean(b), mean(a)};
    }
  }
  return out;
}

}  // namespace

void TextureFiles::SaveTextureToJpgFile(Texture* texture, const std::string& fileName, int quality) {
  saveJpeg(pixelsOf(texture), fileName, quality);
}

void TextureFiles::saveJpeg(const Image& image, const std::string& fileName, int quality) {
  writeFile(fileName, encodeJpeg(image, quality));
}

void TextureFiles::SaveTextureToPngFile(Texture* texture, const std::string& fileName) {
  auto bytes = encodePng(pixelsOf(texture));
  writeFile(fileName, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

Ref<Texture> TextureFiles::LoadTexture2DByIO(const std::string& path) {
  auto bytes = read(path);
  if (!bytes) return nullptr;
  Ref<Texture> texture = decode(*bytes);
  // The decoder's own message is lost by now, as decode turns its exceptions into null.
  if (!texture) throw std::runtime_error(TFMgr::Get("无法将数据解码为纹理: ").str() + path);
  return texture;
}

std::optional<std::string> TextureFiles::read(const std::string& path, int64_t mostPixels) {
  // Room for uncompressed pixels and 1 MiB of other data: 257 MiB for the default limit.
  constexpr int64_t BytesOfPixel = 4, OtherBytes = 1 << 20;
  return readFile(path, mostPixels * BytesOfPixel + OtherBytes);
}

static Image shrunkImage(Image image, float mostPixels) {
  const float pixels = float(image.width) * float(image.height);
  if (pixels <= mostPixels) return image;
  // The root spreads the cut over both sides: 4000 by 1000 with a limit of a million gets 0.5,
  // thus 2000 by 500. A very thin picture keeps a side of 1.
  const float scale = std::sqrt(mostPixels / pixels);
  return resized(image, Rect{0, 0, float(image.width), float(image.height)}, std::max(1, int(image.width * scale)),
                 std::max(1, int(image.height * scale)));
}

Ref<Texture> TextureFiles::decode(const std::string& bytes, int64_t mostPixels, float mostKept) {
  try {
    // The first two bytes of a JPEG decide; all else is tried as PNG.
    const bool isJpeg = bytes.starts_with("\xFF\xD8");
    auto image = isJpeg ? decodeJpeg(bytes, mostPixels) : Engine::decodePng(bytes, uint64_t(mostPixels));
    return image ? make<Texture>(shrunkImage(std::move(*image), mostKept)) : nullptr;
  } catch (const std::exception&) { return nullptr; }
}

Ref<Texture> TextureFiles::LoadTexture2D(std::string_view localpath) {
  Str file = ModsMgr::Instance->GetFileExist(localpath);
  if (file.isNull()) return nullptr;
  // An earlier fault is forgotten before the new try, so a file that loads now has none left.
  ModFaults::forget(file.str());
  try {
    return LoadTexture2DByIO(file.str());
  } catch (const std::exception& e) {
    KLog::Err("{0}", TFMgr::Get("加载文件时发生错误: {0}\n错误: {1}", {file, e.what()}));
    ModFaults::note(file.str(), e.what());
  }
  return nullptr;
}

Ref<Texture> TextureFiles::ResizeTexture(Texture* source, int width, int height) {
  Image image = pixelsOf(source);
  return new Texture(resized(image, Rect{0, 0, float(image.width), float(image.height)}, width, height));
}

Ref<Texture> TextureFiles::ResizeTexture(Engine::Sprite* sprite, int width, int height, std::optional<Rect> part) {
  // Without a part only the sprite's own rectangle is taken, not the whole sheet that it may lie
  // on.
  return new Texture(resized(pixelsOf(sprite->texture()), part.value_or(sprite->rect()), width, height));
}

Ref<Texture> TextureFiles::shrunk(Texture* texture, float mostPixels) {
  const float pixels = float(texture->width()) * float(texture->height());
  if (pixels <= mostPixels) return texture;
  // Takes image() without the capture of pixelsOf, so the texture has to be readable.
  return new Texture(shrunkImage(std::move(texture->image()), mostPixels));
}

void TextureFiles::SetLayer(Engine::SceneObject* object, int layer, bool child) {
  object->layer = layer;
  if (!child) return;
  // Passes true on, so the layer reaches the whole tree below the object.
  for (auto& below : object->children()) SetLayer(below, layer, true);
}

}  // namespace Tolvaran
