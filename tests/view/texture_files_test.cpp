#include "view/texture_files.h"

#include <zlib.h>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "tests/support/memory_taken.h"

using namespace Tolvaran;
using Engine::Texture;

TEST(TextureFiles, PicturesComeBack) {
  Ref<Texture> texture = new Texture(16, 8, {200, 100, 50});
  for (int y = 0; y < 4; ++y) {
    for (int x = 0; x < 16; ++x) texture->setPixel(x, y, {0, 0, 0});
  }
  std::string file = GFileUtil::LocateFile("picture");
  for (bool jpeg : {false, true}) {
    jpeg ? TextureFiles::SaveTextureToJpgFile(texture, file, 95) : TextureFiles::SaveTextureToPngFile(texture, file);
    auto read = TextureFiles::LoadTexture2DByIO(file);
    EXPECT_EQ(read->width(), 16);
    EXPECT_NEAR(read->pixel(3, 6).r, 200, jpeg ? 4 : 0);
    EXPECT_NEAR(read->pixel(3, 1).r, 0, jpeg ? 4 : 0);
  }
  writeFile(file, "\xFF\xD8 damaged");
  EXPECT_ANY_THROW(TextureFiles::LoadTexture2DByIO(file));
  EXPECT_FALSE(TextureFiles::LoadTexture2DByIO(file + "?"));
  auto small = TextureFiles::ResizeTexture(texture, 1, 1);
  EXPECT_EQ(small->pixel(0, 0), Color32(100, 50, 25));
}

// An empty one, whose passes say nothing: one over the means of its blocks, the others over the rest of them
static std::string jpegOfPasses(int count) {
  using namespace std::string_literals;
  constexpr int Side = 4096, Blocks = (Side / 8) * (Side / 8);
  const auto part = [](char marker, const std::string& body) {
    const size_t size = body.size() + 2;
    return "\xFF"s + marker + char(size >> 8) + char(size) + body;
  };
  const auto code = [&](char kind, char symbol) {  // "0" means the symbol
    return part('\xC4', kind + "\1"s + std::string(15, '\0') + symbol);
  };
  std::string jpeg = "\xFF\xD8" + part('\xDB', '\0' + std::string(64, '\1')) +
                     part('\xC2', "\x08\x10\0\x10\0\1\1\x11\0"s) + code(0, 0) + code(0x10, '\xE0') +
                     part('\xDA', "\1\1\0\0\0\0"s) + std::string(Blocks / 8, '\0');
  // Each value of the blocks can have its bits one by one, and 16 times nothing for 2^14 blocks.
  constexpr int Bits = 14;
  for (int i = 0; i + 1 < count; ++i) {
    const char value = char(1 + i / Bits), bit = char(Bits - 1 - i % Bits), before = i % Bits ? char(bit + 1) : 0;
    jpeg += part('\xDA', "\1\1\0"s + value + value + char(before << 4 | bit)) + std::string(30, '\0');
  }
  return jpeg + "\xFF\xD9";
}

TEST(TextureFiles, APictureOfEndlessPassesIsRefused) {
  EXPECT_TRUE(TextureFiles::decode(jpegOfPasses(12)));
  EXPECT_FALSE(TextureFiles::decode(jpegOfPasses(100)));
}

static std::string bigEndian(uint32_t number) {
  return {char(number >> 24), char(number >> 16), char(number >> 8), char(number)};
}

static std::string packed(const std::string& bytes) {
  std::string out(compressBound(bytes.size()), '\0');
  uLongf size = out.size();
  compress(reinterpret_cast<Bytef*>(out.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
  return out.substr(0, size);
}

static std::string chunk(const std::string& name, const std::string& content) {
  const std::string body = name + content;
  return bigEndian(uint32_t(content.size())) + body +
         bigEndian(uint32_t(crc32(0, reinterpret_cast<const Bytef*>(body.data()), uInt(body.size()))));
}

// Of 4 x 4 grey pixels
static std::string greyPng(const std::string& before, const std::string& rows) {
  using namespace std::string_literals;
  return "\x89PNG\r\n\x1a\n" + chunk("IHDR", bigEndian(4) + bigEndian(4) + "\x08\0\0\0\0"s) + before +
         chunk("IDAT", packed(rows)) + chunk("IEND", "");
}

TEST(TextureFiles, WhatIsPackedBesideThePixelsStaysPacked) {
  const std::string rows(4 * 5, '\0');
  const std::string text = chunk("zTXt", std::string("Comment\0\0", 9) + packed(std::string(7 << 20, 'A')));
  std::string texts;
  for (int i = 0; i < 50; ++i) texts += text;
  EXPECT_LT(memoryTaken([&] { EXPECT_TRUE(TextureFiles::decode(greyPng(texts, rows))); }), 100);
  EXPECT_FALSE(TextureFiles::decode(greyPng("", rows + std::string(7 << 20, '\0'))));
}

// All that a window of a mod's shows come within one frame, and objects that nobody needs go after it.
TEST(TextureFiles, OfManyLargePicturesOnlyTheSmallOnesStay) {
  const auto showMany = [] {
    for (int i = 0; i < 20; ++i) TextureFiles::shrunk(make<Texture>(4096, 2048), 1 << 12);
  };
  EXPECT_LT(memoryTaken(showMany), 100);
}
