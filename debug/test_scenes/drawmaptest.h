#pragma once
#include "engine/draw/texture.h"
#include "engine/scene/component.h"

namespace Tolvaran {

class TerrainDef;

// Paints kinds of ground into a mask with soft stamps.
class drawmaptest : public Engine::Component {
  GAME_CLASS(drawmaptest)
 public:
  static inline Ref<drawmaptest> Instance;  // the newest one

  int MapSize = 256;  // cells from side to side
  int mapMask = 2;    // pixels of a cell
  HIDDEN Ref<Engine::Texture> mask;
  HIDDEN std::vector<Ref<Engine::Texture>> brushs;

  void DrawBrush(int PuX, int PuY, TerrainDef* def);
  void DrawBrush(int PuX, int PuY, Color c);
  void UpdateMask();  // shows what was painted, and saves it as "mask.png"

 protected:
  void onCreate() override;
  void onDestroy() override;
};

}  // namespace Tolvaran
