#pragma once
#include "core/object/list.h"
#include "core/object/marks.h"
#include "engine/draw/sprite.h"

namespace Tolvaran::UI {

// What a loader shows: a part of a texture, and how the game wants it drawn.
class Picture : public Object {
 public:
  Picture() = default;
  explicit Picture(Engine::Sprite* sprite) : sprite(sprite) {}

  Ref<Engine::Sprite> sprite;
  std::string shader;
  Color stuffColor{1, 1, 1, 1};  // where the mask is white; over all without a mask
  Ref<Engine::Texture> mask;
  Ref<Picture> above;            // with a mask, too: another layer in the same place, with a colour of its own
  std::vector<int> spriteCodes;  // the game counts who uses them
  bool autoRelease = false;      // given back when the window hides
};

}  // namespace Tolvaran::UI
