#pragma once
// Pictures that players make: photos, blueprints, masks of the ground.
#include "engine/draw/sprite.h"
#include "engine/scene/scene_object.h"

namespace Tolvaran {

struct TextureFiles {
  static void SaveTextureToJpgFile(Engine::Texture* texture, const std::string& fileName, int quality = 30);
  static void saveJpeg(const Engine::Image& image, const std::string& fileName, int quality = 30);
  static void SaveTextureToPngFile(Engine::Texture* texture, const std::string& fileName);
  // PNG or JPEG, whatever the file is called. Null when there is no such file; a damaged one is an error.
  static Ref<Engine::Texture> LoadTexture2DByIO(const std::string& path);
  static constexpr int64_t MostPixels = 1 << 26;
  // Null if it is neither. Of a larger picture than `mostKept`, so many pixels remain: textures that nobody needs stay
  // in memory for a while.
  static Ref<Engine::Texture> decode(const std::string& bytes, int64_t mostPixels = MostPixels,
                                     float mostKept = MostPixels);
  // A file that is longer than a picture of so many pixels can be is an error.
  static std::optional<std::string> read(const std::string& path, int64_t mostPixels = MostPixels);
  // The copy that counts among those of the game and its mods. A damaged one is logged and gives null.
  static Ref<Engine::Texture> LoadTexture2D(std::string_view localpath);

  static Ref<Engine::Texture> ResizeTexture(Engine::Texture* source, int width, int height);
  static Ref<Engine::Texture> ResizeTexture(Engine::Sprite* sprite, int width, int height,
                                            std::optional<Rect> part = {});
  // With at most so many pixels; the picture itself if it has no more. Else that one is left without any: it stays
  // until the frame ends, and a mod can show a hundred of them at once.
  static Ref<Engine::Texture> shrunk(Engine::Texture* texture, float mostPixels);

  static void SetLayer(Engine::SceneObject* object, int layer, bool child = false);
};

}  // namespace Tolvaran
