#include "view/texture_files.h"

#include "core/files/file_io.h"
#include "core/files/file_util.h"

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
