#pragma once
#include "engine/draw/sprite.h"

namespace Tolvaran {

// The picture of something that stands on the ground, with its origin at the lower edge. The game's have theirs there;
// those of mods come with it in the middle.
Ref<Engine::Sprite> standingPicture(const Str& name);

}  // namespace Tolvaran
