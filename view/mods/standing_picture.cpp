/*
 * Moves the origin of a loose file's picture to the middle of its lower edge, in a new sprite with
 * the same texture and scale.
 */
#include "view/mods/standing_picture.h"

#include "engine/assets/loose_assets.h"
#include "engine/draw/pictures.h"

namespace Tolvaran {

Ref<Engine::Sprite> standingPicture(const Str& name) {
  Engine::Sprite* picture = Engine::Pictures::get(name);
  if (!picture || !Engine::LooseAssets::namesAFile(name.sv())) return picture;
  const Vec2 foot{picture->rect().width / 2, 0};
  return make<Engine::Sprite>(picture->texture(), picture->rect(), foot, picture->pixelsPerUnit());
}

}  // namespace Tolvaran
