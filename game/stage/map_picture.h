#pragma once
#include "defs/enums/thing_dir.h"

namespace Tolvaran {

class BiomeDef;
class Map;
class TerrainDef;
class Thing;
class ThingDef;
enum class g_emTileMapType;

// The picture of the map: tiles, painted ground, light in the sky. The silent version does nothing.
class MapPicture : public Object {
  GAME_CLASS(MapPicture)
 public:
  virtual void Init(BiomeDef*, int /*size*/) {}
  virtual void Destroy() {}
  virtual void SetTileData(g_emTileMapType, int /*key*/, int /*oldKey*/, int /*id*/, g_emThingDir = g_emThingDir::Down,
                           Color = {1, 1, 1, 1}) {}
  virtual void SetTileColor(g_emTileMapType, int /*key*/, int /*oldKey*/, Color) {}
  virtual void MarkMiniMap(int /*key*/, int /*kind*/) {}
  virtual void CleanTileData(g_emTileMapType) {}
  virtual void DrawTerrain(int /*key*/, TerrainDef*, bool /*update*/ = true) {}
  virtual void DrawTerrain(Map*) {}
  virtual void ClearTerrain(int /*key*/, int /*layer*/) {}
  virtual void RenderFloor(int /*key*/, int /*tile*/, g_emThingDir, OrNull<ThingDef> /*stuff*/) {}
  virtual void RemoveFloor(int /*key*/) {}
  virtual void UpdateTerrain() {}
  virtual void UpdateSkyColor(BiomeDef*) {}
  virtual void UpdateLingTex() {}
  virtual void AddDust(int /*key*/) {}
  virtual void RemoveDust(int /*key*/) {}
  virtual void AddGridShadow(int /*key*/, OrNull<Thing>) {}
  virtual void RemoveGridShadow(int /*key*/, OrNull<Thing>) {}
  virtual void AddXianHe() {}
  virtual void Strike(int /*key*/, float /*weight*/, float /*complexity*/) {}
  // The painted ground of this moment. What comes back writes it, on any thread; empty if there is none.
  HIDDEN virtual std::function<void()> SaveRender(const Str& /*folder*/) { return {}; }
  // The painted ground of a hand-made map. Where its pictures are missing, it is painted from the terrain.
  virtual void SaveGround(const Str& /*folder*/) {}
  virtual void LoadGround(const Str& /*folder*/) {}
  virtual void UpdateBrushLayer(BiomeDef*) {}
};

}  // namespace Tolvaran
