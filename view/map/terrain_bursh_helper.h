#pragma once
// One layer of painted ground: masks tell where which of its four grounds lies, and in which colour.
#include "engine/visual/drawable.h"

namespace Tolvaran {

class TerrainBurshHelper : public Engine::Drawable {
  GAME_CLASS(TerrainBurshHelper)
 public:
  int MapSize = 256;
  bool DrawColorMask = false;  // paints the colours too; one layer does
  Color tint{1, 1, 1, 1};      // of the season
  bool fromLoad = false;       // painted as it was saved

  // Empty grounds let the layer below be seen.
  HIDDEN void Init(int size, const Str& id, const Str& savedIn);
  HIDDEN static std::string masksIn(const Str& pictures) { return pictures.str() + "/mmr/"; }  // of a save
  // Copies the masks, since the game paints on; what comes back writes them, on any thread.
  HIDDEN std::function<void()> SaveMap(const Str& dir) const;
  HIDDEN void saveMasks(const Str& maskFile, const Str& colorFile);
  HIDDEN void loadMasks(const Str& maskFile, const Str& colorFile);  // what is missing or doesn't fit is blank
  // justcolor: the ground stays what it is.
  void DrawBrush(int PuX, int PuY, int index, Color vcolor, int brushindex = -1, bool justcolor = false);
  void UpdateMask();
  HIDDEN void SetTexture(int index, Engine::Texture* texture);
  void SetColor(const Str& name, Color c);
  HIDDEN void SetSnowTex(Engine::Texture* texture);

  HIDDEN void draw(Engine::DrawQueue& queue) override;

 protected:
  void onDestroy() override { colormask = nullptr; }

 private:
  Ref<Engine::Texture> mask;
  static inline Ref<Engine::Texture> colormask;  // of all layers
  Str m_id;
};

}  // namespace Tolvaran
