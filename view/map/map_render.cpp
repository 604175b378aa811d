/*
 * Builds the scene of one map and keeps it in step with the world. Init makes the layers in a
 * fixed order and Destroy takes them down, so Init can be called again for another map. Ground
 * with a render layer is painted with brushes into two masks, the rest is laid as tiles; a cell's
 * key is x + size * y throughout. Changes of single cells are gathered and sent on by Update after
 * a pause, while drawing a whole map sends them at once. Painted ground can be saved and taken
 * back, and then just the tiles are laid anew.
 */
#include "view/map/map_render.h"

#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/files/script_reach.h"
#include "core/text/format.h"
#include "defs/biome_def.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "engine/tiles/ground.h"
#include "engine/tiles/map_layers.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_ult.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/enums/tile_map_type.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "map/running.h"
#include "map/spread_map_data.h"
#include "map/terrain_data.h"
#include "map/terrain_mgr.h"
#include "map/things_data.h"
#include "save/player_settings.h"
#include "save/save_mgr.h"
#include "things/thing_mgr.h"
#include "view/map/camera_look.h"
#include "view/map/map_camera.h"
#include "view/map/painted.h"
#include "view/map/places.h"
#include "view/map/render_pool.h"
#include "view/npc/npc_view.h"
#include "view/overlay.h"
#include "view/things/building_view.h"
#include "view/things/plant_view.h"

namespace Tolvaran {

class Terrain2;

using namespace Engine;
using enum g_emTileMapType;

namespace {

constexpr float UploadAfter = 0.5f;  // seconds after the last change of the ground

SceneObject* childOf(SceneObject* root, const char* name) { return SceneObject::create(name, root); }

// Beside the pictures of a map: by which kinds of ground they were painted.
std::string kindsFile(const Str& pictures) { return TerrainBurshHelper::masksIn(pictures) + "kinds.txt"; }

// A digest, since a mod that comes, changes or goes may give the ground another look.
std::string kindsOfGround() {
  // These are the fields that drawTerrain paints by. If it comes to depend on another, that
  // belongs in here too, or outdated pictures would pass as right.
  std::string looks;
  for (auto& [name, kind] : TerrainMgr::m_mapTerrainDefs)
    looks += formatText("{0} {1} {2} {3}\n", name, kind->RenderLayer, kind->NextBase, kind->ColorTxt);
  return hexText(md5(looks));
}

// The folder where pictures of the sect's own map are kept, if they are still right; other maps keep none.
Str savedPictures() {
  if (GameMain::Instance && GameMain::Instance->get_SpecialMap()) return {};
  const Str folder = SaveMgr::GetSaveCacheDir();
  if (folder.empty()) return {};
  try {
    const std::string kinds = kindsOfGround();
    // An error while reading costs no more than the pictures: the empty result makes the ground be
    // painted again.
    if (readFile(kindsFile(folder), int64_t(kinds.size())) == kinds) return folder;
  } catch (const std::system_error& e) { KLog::Warn("{0}", e.what()); }
  return {};
}

// White stands for no tint, and is the answer whenever a link from the thing to its material is
// missing.
Color floorColor(ThingDef* stuff) {
  return stuff && stuff->Item && stuff->Item->BeMaterial ? stuff->Item->BeMaterial->get_ColorWhenBeFloor()
                                                         : Color{1, 1, 1, 1};
}

int quarterTurns(g_emThingDir dir) {
  switch (dir) {
    case g_emThingDir::Up: return 2;
    case g_emThingDir::Left: return 1;
    case g_emThingDir::Right: return 3;
    default: return 0;
  }
}

}  // namespace

// --- Beginning and end ---

void MapRender::Init(BiomeDef* biomedef, int size) {
  // Comes before anything is set, because it drops the old scene and, if this object is the
  // Instance, clears that too.
  Destroy();
  Instance = this;
  size_ = size;
  mapSide = float(size);
  root_ = SceneObject::create("map");
  MapCamera::open();
  childOf(root_, "_sprites")->add<MapSprites>();
  NpcRoot = childOf(root_, "_npcroot");
  LineView = childOf(root_, "lines")->add<Tolvaran::LineView>();
  LineView2 = childOf(root_, "more lines")->add<Tolvaran::LineView>();
  Lights = childOf(root_, "light")->add<LightRenderer>();
  MouseLight = childOf(root_, "mouse light");
  MouseLight->add<Light>([](Light& lantern) {
    lantern.radius = 3;
    lantern.strength = 0.5f;
  });
  weather_ = childOf(root_, "weather")->add<Engine::Weather>();
  weather_->sheltered = [size](Vec2 at) {
    // Without the test of x, a place right of the map would count as the start of the next row:
    // with size 128, (128, 5) has the same key as (0, 6). Testing before the cast matters as well,
    // since -0.5 would become cell 0.
    return at.x >= 0 && at.y >= 0 && at.x < float(size) && AreaMgr::Instance->roomAt(int(at.x) + size * int(at.y));
  };
  weather_->sortingLayer = SortingLayer::Default;
  weather_->object()->layer = CameraLook::WeatherLayer;

  Str saved = savedPictures();
  Terrain1 = childOf(root_, "ground")->add<TerrainBurshHelper>();
  Terrain2 = childOf(root_, "upper ground")->add<TerrainBurshHelper>();
  Terrain1->DrawColorMask = true;
  Terrain1->Init(size, "m1", saved);
  Terrain2->Init(size, "m2", saved);
  takeBothOrNone();
  Terrain2->sharedMaterial()->setNumber(propertyId("_Base"), 0);
  UpdateBrushLayer(biomedef);

  // GetTilemap takes the value of g_emTileMapType as an index into this list, so makeMapLayers has
  // to give the layers in the order of that enum.
  tilemaps_.clear();
  for (auto& layer : makeMapLayers(size)) {
    auto shown = childOf(root_, layer->name.c_str())->add<TileLayerRenderer>();
    Vec2 at = layer->origin + CellMiddle;  // their pictures count from there
    shown->tiles = layer;
    shown->object()->setLocalPosition({at.x, at.y, 0});
    tilemaps_.emplace_back(shown);
  }
  Shadow = new ShadowRender(size);
  mapLight = new MapLight(size);
  roofs_.Init(size);
  // The painter uses Shadow, mapLight and the roof layer without asking whether they exist, so it
  // is set up after them.
  Painted::by(root_, [this](DrawQueue& queue) {
    Shadow->tiles()->draw(queue);
    ling_.draw(queue);
    life_.draw(queue);
    roofs_.draw(queue, *GetTilemap(PlantBuildingRoof), openRoom_);
    mapLight->draw(queue);
    unknown_.draw(queue);
  });
  MiniMap = new MiniMapRender;
  MiniMap->Init(size);
  UpdateSkyColor(biomedef);
  fogShown_ = ~0u;
  noon_ = NoonColor;
  snow_ = nullptr;
  snowChanged_ = true;
  snowOnThings_ = -1;
  // Together these make Update show the fires that already burn when the map appears.
  begins_ = true;
  firstStep_ = -1;
  listen(true);
}

// Can be called before any Init and twice in a row: listen does nothing if it is already off, and
// the root is tested.
void MapRender::Destroy() {
  listen(false);
  RenderPool::clear();
  MapSprites::clear();
  Overlay::get().clearLabels();
  NpcView::Clear();
  PlantView::Clear();
  m_mapDust.clear();
  m_mapFire.clear();
  heard_ = {};
  tilemaps_.clear();
  if (root_) root_->destroy();
  root_ = nullptr;
  MiniMap = nullptr;
  ling_.hide();
  _whiteSky = 0;
  noRoofs_ = false;
  // Another map picture may have taken the place meanwhile, and it must keep it.
  if (Instance == this) Instance = nullptr;
}

void MapRender::listen(bool on) {
  // The exchange makes repeated calls harmless, so the handler is never registered twice. Without
  // an EventMgr the flag stays as it was.
  if (!EventMgr::Instance || on == std::exchange(listening_, on)) return;
  auto fire = method(this, &MapRender::OnSpreadChange);
  if (on)
    EventMgr::Instance->RegisterEvent(g_emEvent::SpreadChange, fire);
  else
    EventMgr::Instance->RemoveEvent(g_emEvent::SpreadChange, fire);
}

void MapRender::UpdateBrushLayer(BiomeDef* biomedef) {
  auto prepare = [](TerrainBurshHelper* layer, BiomeRenderLayer* looks) {
    if (!looks) return;
    const Str textures[] = {looks->Texture0, looks->Texture1, looks->Texture2, looks->Texture3};
    const Str colors[] = {looks->Color0, looks->Color1, looks->Color2, looks->Color3};
    std::array<Ref<Texture>, 4> grounds;
    for (size_t i = 0; i < 4; ++i) {
      // A name that came before shares its texture instead of being fetched again, and whatever is
      // still missing takes the first ground. The names a, b, a and an empty one give a, b, a, a.
      if (size_t same = std::ranges::find(textures, textures[i]) - textures; same < i)
        grounds[i] = grounds[same];
      else if (!textures[i].empty())
        grounds[i] = Pictures::texture(textures[i]);
      // The material counts its colours from 1, so Color0 goes to _Color1. An empty text leaves
      // the colour that is set.
      if (!colors[i].empty()) layer->SetColor("_Color" + std::to_string(i + 1), GameUlt::HtmlString2Color(colors[i]));
      if (!grounds[i]) grounds[i] = grounds[0];
    }
    layer->SetTexture(0, combineGrounds(grounds));
  };
  // Without a biome the ground keeps its present look.
  if (!biomedef) return;
  prepare(Terrain1, biomedef->BurshLayer1);
  prepare(Terrain2, biomedef->BurshLayer2);
}

// The digest is taken now, while the files are written when the returned function is called. It is
// empty before Init, so it has to be tested before the call.
std::function<void()> MapRender::SaveRender(const Str& folder) {
  if (!Terrain1) return {};
  return [folder = folder.str(), kinds = kindsOfGround(), lower = Terrain1->SaveMap(folder),
          upper = Terrain2->SaveMap(folder)] {
    upper();
    lower();
    writeFile(kindsFile(folder), kinds);  // the last: if it exists, they are complete
  };
}

void MapRender::SaveGround(const Str& folder) {
  if (!Terrain1) return;
  // The colour mask belongs to the lower ground, for which Init turned it on; the upper one gets
  // an empty path for it.
  Terrain1->saveMasks(folder + "/t1.png", folder + "/color.png");
  Terrain2->saveMasks(folder + "/t2.png", {});
}

// No digest is compared here, unlike for the pictures that Init looks for.
void MapRender::LoadGround(const Str& folder) {
  if (!Terrain1) return;
  Terrain1->loadMasks(folder + "/t1.png", folder + "/color.png");
  Terrain2->loadMasks(folder + "/t2.png", {});
  takeBothOrNone();
  if (!Terrain1->fromLoad && !folder.empty() && ScriptActs::now())
    KLog::Err("No ground for this map lies in {0}", folder);
  if (Map* map = currentMap()) DrawTerrain(map);  // without pictures that fit, the ground is white now
}

// If one of the two ground layers can't be loaded, both are painted again.
void MapRender::takeBothOrNone() {
  // DrawTerrain asks the lower ground alone whether it was loaded. With a mixed pair it would skip
  // painting a blank layer, or paint over a loaded one.
  if (Terrain1->fromLoad != Terrain2->fromLoad)
    for (auto& layer : {Terrain1, Terrain2}) layer->loadMasks({}, {});
}

// The wall in front would hide half of whoever stands behind it in the house that the player looks into.
void MapRender::openFront() {
  const Vec2 pointer = MouseLight ? MouseLight->position().xy() : Vec2{-1, -1};
  const bool onMap = pointer.x >= 0 && pointer.y >= 0 && pointer.x < float(size_) && pointer.y < float(size_);
  AreaRoom* room = onMap && AreaMgr::Instance && !isLoading()
                       ? AreaMgr::Instance->roomAt(int(pointer.x) + int(pointer.y) * size_)
                       : nullptr;
  openRoom_ = room ? room->ID : 0;
  std::set<int> front;
  // The front wall lies one row below a cell of the room, at key - size_: with size 128, cell 1290
  // at (10, 10) looks at 1162 at (10, 9). It counts if IsAround says that it borders the room.
  if (room)
    for (int key : room->m_lisGrids)
      if (room->IsAround(key - size_)) front.insert(key - size_);
  // Handed over even when empty, so that walls become solid again once the pointer has left the
  // house.
  for (auto type : {PlantBuildingTop, PlantBuildingRoof}) GetTilemap(type)->setFaint(front);
}

void MapRender::Update(float dt) {
  if (!root_) return;
  // DrawTerrain sets the time back with each change, so a row of strokes is sent once, half a
  // second after the last. The time also runs during loading, but the sending waits until that is
  // over.
  if (_updateTerrain && (_updateTerrainTime -= dt) <= 0 && !isLoading()) {
    _updateTerrain = false;
    UpdateTerrain();
  }
  if (MiniMap) MiniMap->Update(dt);
  GetTilemap(PlantBuildingRoof)->visible = PlayerSettings::HideRoof.on() && !noRoofs_;
  openFront();
  updateSky();
  updateFog();
  updateWeather();
  updateSnow();
  Map* map = currentMap();
  if (!begins_ || !map || !map->Spread || isLoading()) return;
  int step = World::Instance->FrameCount;
  if (firstStep_ < 0) firstStep_ = step;
  // Frames within the first step repeat the fires, and the first frame of the next step shows them
  // a last time. If the step was 100, the frame that meets 101 clears the flag, and later frames
  // return above.
  begins_ = step == firstStep_;  // the next one decides between rain and snow
  for (auto [key, power] : map->Spread->fires()) showFire(key, power);
}

// --- Tiles ---

void MapRender::ShowTilemaps(bool shown) {
  for (auto& layer : tilemaps_)
    if (layer) layer->visible = shown;
}

// Gives null for a kind without a layer and for a renderer that is gone.
Engine::TileLayer* MapRender::GetTilemap(g_emTileMapType maptype) const {
  auto index = size_t(maptype);
  return index < tilemaps_.size() && tilemaps_[index] ? tilemaps_[index]->tiles.get() : nullptr;
}

void MapRender::SetTileData(g_emTileMapType maptype, int key, int oldkey, int id, g_emThingDir dir, Color color) {
  // Snow lies in a layer of its own with one kind of tile, so it follows the floor as it is laid,
  // moved and removed.
  if (maptype == Floor) SetTileData(FloorSnow, key, oldkey, id != 0 ? 1 : 0);
  TileLayer* layer = GetTilemap(maptype);
  if (!layer || maptype == PlantBuildingEdge) return;
  Map* map = maptype == PlantBuildingRoof ? currentMap() : nullptr;
  // A side door gets no roof tile, whatever was asked for.
  if (map && map->Things && BuildingView::isSideDoor(map->Things->GetThingAtGrid(key, g_emThingType::Building))) id = 0;
  if (maptype == PlantBuilding && id < 0) id = 0;  // within a mountain no face is seen
  // An oldkey of 0 means that there is no old cell, so cell 0 can't be cleared this way. A
  // negative key with an oldkey just clears the old cell.
  if (oldkey > 0) layer->set(oldkey % size_, oldkey / size_, 0);
  if (key < 0 || key >= size_ * size_) return;
  layer->set(key % size_, key / size_, id, quarterTurns(dir));
  // White is taken as no wish and isn't passed on. To take a tint away, call SetTileColor.
  if (color != Color{1, 1, 1, 1}) SetTileColor(maptype, key, 0, color);
}

void MapRender::SetTileColor(g_emTileMapType maptype, int key, int oldkey, Color color) {
  TileLayer* layer = GetTilemap(maptype);
  if (!layer) return;
  if (oldkey > 0) layer->setColor(oldkey % size_, oldkey / size_, {255, 255, 255, 255});
  if (key >= 0) layer->setColor(key % size_, key / size_, color);
}

void MapRender::CleanTileData(g_emTileMapType type) {
  if (TileLayer* layer = GetTilemap(type)) layer->clear();
}

void MapRender::RenderFloor(int key, int tiled, g_emThingDir dir, ThingDef* stuff) {
  SetTileData(Floor, key, 0, tiled, dir);
  // Set separately, since SetTileData would pass over white and an earlier stain could remain.
  SetTileColor(Floor, key, 0, floorColor(stuff));
}

void MapRender::RemoveFloor(int key) { SetTileData(Floor, key, 0, 0); }

void MapRender::MarkMiniMap(int key, int kind) {
  if (!MiniMap) return;
  // Kind 0 removes the mark and lets the cell show its ground again.
  if (kind)
    MiniMap->SetPoint(key, MiniMapType(kind));
  else
    MiniMap->UpdateTerrain(key);
}

// --- Ground ---

void MapRender::drawTerrain(int x, int y, TerrainDef* t, const Str& stuff, g_emThingDir dir) {
  if (!t || !Terrain1) return;
  // The last digit is the brush: a RenderLayer of 23 paints with brush 3. GetLayer then tells
  // which of the two grounds takes it.
  int index = t->RenderLayer % 10;
  if (t->RenderLayer < 1) {
    if (t->TiledID == 0) return;
    int key = x + size_ * y;
    // Ground that is laid as a floor tile replaces the terrain tiles of its cell, so these are
    // emptied first.
    SetTileData(TerrainTop, key, 0, 0);
    SetTileData(TerrainUnder, key, 0, 0);
    ThingDef* material = stuff.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, stuff);
    RenderFloor(key, t->TiledID, dir, material);
  } else if (t->GetLayer() == 1) {
    Terrain1->DrawBrush(x, y, index, t->get_Color());
    // Brush 0 empties the upper ground, as in ClearTerrain; otherwise what lay there would still
    // cover the new ground.
    if (t->NextBase > 0) Terrain2->DrawBrush(x, y, 0, t->get_Color());
  } else if (t->GetLayer() == 2) {
    Terrain2->DrawBrush(x, y, index, t->get_Color());
    Terrain1->DrawBrush(x, y, 0, t->get_Color(), -1, true);
  }
}

void MapRender::DrawTerrain(int key, TerrainDef* t, bool update) {
  drawTerrain(key % size_, key / size_, t, {}, g_emThingDir::Down);
  // Whoever passes false has to call UpdateTerrain after the last cell.
  if (!update) return;
  _updateTerrain = true;
  _updateTerrainTime = UploadAfter;
}

void MapRender::DrawTerrain(Map* map) {
  if (!Terrain1) return;
  for (int x = 0; x < size_; ++x)
    for (int y = 0; y < size_; ++y) {
      Str stuff;
      g_emThingDir dir = g_emThingDir::Down;
      TerrainDef* ground = map->Terrain->GetTerrain(x, y, stuff, dir);
      TerrainDef* under = map->Terrain->GetTerrainUnder(x, y);
      bool painted = Terrain1->fromLoad;
      // What lies under is painted first, so that the ground of the cell has the last word.
      if (under && !painted) drawTerrain(x, y, under, {}, g_emThingDir::Down);
      // Loaded pictures already hold the painted kinds, but not the tiles, so ground without a
      // render layer is laid in either case.
      if (ground && !(painted && ground->RenderLayer > 0)) drawTerrain(x, y, ground, stuff, dir);
    }
  UpdateTerrain();
  if (MiniMap) MiniMap->DrawTerrain();
  if (MapCamera::Instance && map->BornCenter > 0) MapCamera::Instance->LookKey(map->BornCenter);
}

void MapRender::ClearTerrain(int key, int layer) {
  // The lower ground can't be emptied, so other layer numbers do nothing.
  if (layer == 2 && Terrain2) Terrain2->DrawBrush(key % size_, key / size_, 0, {1, 1, 1, 1});
}

void MapRender::UpdateTerrain() {
  if (!Terrain1) return;
  Terrain1->UpdateMask();
  Terrain2->UpdateMask();
}

void MapRender::UpdateLingTex() {
  // The current map can differ in size from the one that this picture was made for, and its values
  // wouldn't fit the cells here.
  if (Map* map = currentMap(); map && map->Ling && map->Size == size_) ling_.show(*map);
}

}  // namespace Tolvaran

#include "view/map/map_render.inc"
