#pragma once
// What effects look like and sound like: Settings/Display/Effects.txt, a line for each layer of an effect.
#include "engine/draw/sprite.h"

namespace Tolvaran {

struct EffectLayer {
  Ref<Engine::Sprite> sprite;
  int burst = 0;        // pieces at once
  float perSecond = 0;  // and all the time
  float life = 0;       // of a piece; 0: as long as the effect
  float from = 1, to = 1;
  Vec2 stretch{1, 1};
  float height = 0, spread = 0;  // where pieces begin
  float rise = 0, scatter = 0, gravity = 0, spin = 0;
  Color color{1, 1, 1, 1};
  bool glowing = false, onGround = false;
  bool inward = false;    // pieces are drawn to the middle
  bool circling = false;  // and go round it
  bool headed = false;    // they point the way that the effect flies
  bool wanders = false;   // the wind plays with them
};

struct EffectLooks {
  std::vector<EffectLayer> layers;
  float light = 0;  // radius
  Str sound;
  bool always = false;  // seen even where people's effects are switched off

  static const EffectLooks& of(const Str& path);  // an unknown one is noted once, and glows
  static void forgetAll();                        // those of mods may have changed; only while no map is shown
};

}  // namespace Tolvaran
