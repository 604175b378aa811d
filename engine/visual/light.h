#pragma once
#include "engine/light/light_map.h"
#include "engine/visual/drawable.h"

namespace Tolvaran::Engine {

// A lamp, a fire, a glowing thing.
class Light : public Component {
  GAME_CLASS(Light)
 public:
  float radius = 4;
  float strength = 1;
  Color color{1, 0.8f, 0.5f, 1};
  float flicker = 0;     // the part of its strength that comes and goes, as a flame's does
  bool indoors = false;  // where there is less daylight to outshine it
  bool adds = true;      // to others; without it any number together is as bright as one

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  friend class LightRenderer;
  static inline std::vector<Light*> all_;
};

// Day colour, lamps and fog over the map.
class LightRenderer : public Drawable {
  GAME_CLASS(LightRenderer)
 public:
  HIDDEN LightMap map;
  bool showsLamps = true;

  HIDDEN void draw(DrawQueue& queue) override;
};

}  // namespace Tolvaran::Engine
