#include "view/mods/standing_picture.h"

#include "engine/assets/loose_assets.h"
#include "engine/draw/pictures.h"

namespace Tolvaran {

Engine::Sprite* standingPicture(const Str& name) {
  Engine::Sprite* picture = Engine::Pictures::get(name);
  if (!picture || !Engine::LooseAssets::namesAFile(name.sv())) return picture;
  static std::unordered_map<int, Ref<Engine::Sprite>> standing;  // by the picture
  auto& found = standing[picture->id()];
  if (!found)
    found = make<Engine::Sprite>(picture->texture(), picture->rect(), Vec2{picture->rect().width / 2, 0},
                                 picture->pixelsPerUnit());
  return found;
}

}  // namespace Tolvaran
