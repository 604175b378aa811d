#pragma once
// Draws the map itself: painted ground, tiles, light and fog. Pictures of things stand on it by themselves.
#include "defs/enums/thing_dir.h"
#include "engine/visual/light.h"
#include "engine/visual/line_renderer.h"
#include "engine/visual/tile_layer_renderer.h"
#include "engine/visual/weather.h"
#include "game/stage/map_picture.h"
#include "view/effects/effect_pool.h"
#include "view/map/house_roofs.h"
#include "view/map/line_view.h"
#include "view/map/ling_mist.h"
#include "view/map/map_light.h"
#include "view/map/map_sprites.h"
#include "view/map/mini_map_render.h"
#include "view/map/shadow_render.h"
#include "view/map/small_life.h"
#include "view/map/terrain_bursh_helper.h"
#include "view/map/unknown_land.h"

namespace Tolvaran {

class MapRender : public MapPicture {
  GAME_CLASS(MapRender)
 public:
  static inline Ref<MapRender> Instance;
  HIDDEN static constexpr Color UsualNoon{1, 1, 1, 1}, UsualNight{0.3f, 0.35f, 0.5f, 1};

  Engine::Handle<TerrainBurshHelper> Terrain1, Terrain2;  // the ground, and what lies on it
  Ref<MiniMapRender> MiniMap;
  Ref<ShadowRender> Shadow;
  Ref<MapLight> mapLight;
  Engine::Handle<Engine::LightRenderer> Lights;
  Engine::Handle<Engine::SceneObject> NpcRoot;
  Engine::Handle<Engine::SceneObject> MouseLight;          // the player's lantern, under the pointer
  Engine::Handle<Tolvaran::LineView> LineView, LineView2;  // over everything; under the interface's marks
  Color NoonColor = UsualNoon, NightColor = UsualNight;

  void Init(BiomeDef* biomedef, int size) override;
  void Destroy() override;
  void SetTileData(g_emTileMapType maptype, int key, int oldkey, int id, g_emThingDir dir = g_emThingDir::Down,
                   Color color = {1, 1, 1, 1}) override;
  void SetTileColor(g_emTileMapType maptype, int key, int oldkey, Color color) override;
  void CleanTileData(g_emTileMapType type) override;
  void MarkMiniMap(int key, int kind) override;
  void DrawTerrain(int key, TerrainDef* t, bool update = true) override;
  void DrawTerrain(Map* map) override;
  void ClearTerrain(int key, int layer) override;
  void RenderFloor(int key, int tiled, g_emThingDir dir, OrNull<ThingDef> stuff) override;
  void RemoveFloor(int key) override;
  void UpdateTerrain() override;
  void UpdateSkyColor(OrNull<BiomeDef> biomedef) override;
  void UpdateLingTex() override;
  void AddDust(int key) override;
  void RemoveDust(int key) override;
  void AddGridShadow(int key, OrNull<Thing> caster) override;
  void RemoveGridShadow(int key, OrNull<Thing> caster) override;
  void AddXianHe() override;
  void Strike(int key, float weight, float complexity) override;
  HIDDEN std::function<void()> SaveRender(const Str& folder) override;
  void SaveGround(const Str& folder) override;
  void LoadGround(const Str& folder) override;
  void UpdateBrushLayer(OrNull<BiomeDef> biomedef) override;

  // Planning modes have neither night nor shadows, while any of them is open.
  int get_SetWhiteSky() const { return _whiteSky; }
  void set_SetWhiteSky(int count) { _whiteSky = std::max(count, 0); }
  HIDDEN Engine::TileLayer* GetTilemap(g_emTileMapType maptype) const;
  HIDDEN void Strike(Vec3 start, Vec3 end, float complexity, bool hit = true);

  void HideRoofs(bool hidden) { noRoofs_ = hidden; }
  float roofOver(Vec2 at) const { return roofs_.over(at); }
  void ShowTilemaps(bool shown);  // walls, floors and all else that is laid in tiles
  void ShowSnow() { snowChanged_ = true; }
  void Update(float dt);  // each frame; real seconds

 private:
  void drawTerrain(int x, int y, TerrainDef* t, const Str& stuff, g_emThingDir dir);
  void updateSky();
  void updateFog();
  void updateWeather();
  void updateSnow();
  void showFire(int key, int power);
  void openFront();
  void OnSpreadChange(Thing*, const List<Value>& objs);
  void listen(bool on);
  void takeBothOrNone();

  std::unordered_map<int, Ref<MapSprite>> m_mapDust;
  std::unordered_map<int, HeldEffect> m_mapFire;
  std::vector<Engine::Handle<Engine::TileLayerRenderer>> tilemaps_;
  Engine::Handle<Engine::SceneObject> root_;
  int size_ = 0;
  int _whiteSky = 0;
  bool noRoofs_ = false;
  bool _updateTerrain = false;
  float _updateTerrainTime = 0;
  uint32_t fogShown_ = 0;
  Engine::Handle<Engine::Weather> weather_;
  SmallLife life_;
  LingMist ling_;
  UnknownLand unknown_;
  HouseRoofs roofs_;
  int openRoom_ = 0;      // under the pointer
  Color noon_{1, 1, 1};   // under the weather of the day
  float flash_ = 0;       // of lightning
  float untilFlash_ = 0;  // seconds, in a thunderstorm
  std::string_view heard_;
  Ref<Engine::Texture> snow_;
  bool snowChanged_ = true;
  float snowOnThings_ = -1;  // as shown
  bool begins_ = true;       // what burns and falls from the sky is there at once
  int firstStep_ = -1;       // of the world that was seen
  bool listening_ = false;
};

}  // namespace Tolvaran
