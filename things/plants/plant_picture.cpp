// How a plant looks: as a tile of the ground, as a piece of a mountain, or as a picture of its own.
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/stage/map_picture.h"
#include "game/stage/stage.h"
#include "map/enums/grid_dir.h"
#include "map/enums/tile_map_type.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "things/collier_data.h"
#include "things/enums/plant_state.h"
#include "things/plants/plant_thing.h"

namespace Tolvaran {

using enum g_emTileMapType;
using enum g_emPlantState;

static bool isWhite(Color c) { return c == Color{1, 1, 1, 1}; }

bool PlantThing::get_IsLingTex() const { return plant() && plant()->TexLing; }

// Picks the picture by LingTexIdx, which CheckGrowAndHarvest keeps up to date. Stage 0 has none,
// and updateSprite then falls back on the def's TexPath.
Str PlantThing::GetLingTex() const {
  if (!get_IsLingTex()) return nullptr;
  LingTex& tex = *plant()->TexLing;
  const Str stages[] = {nullptr, tex.GrowTex1, tex.HarvestTex0, tex.HarvestTex1, tex.HarvestTex2};
  return stages[std::clamp(LingTexIdx, 0, 4)];
}

// Empty means the usual picture. A withering plant goes on showing its ripe one until the crop has
// lost its value, when wither() asks for a redraw.
Str PlantThing::GetNormalTex() const {
  if (m_cPlantState == HarvestedDie) return plant()->HarvestedTexPath;
  bool ripe = (m_cPlantState == Riped || m_cPlantState == Wither) && GetHarvestValue() > 0;
  return ripe ? plant()->RipedTexPath : Str();
}

void PlantThing::UpdateTex(bool must) {
  if (!plant()) return;
  if (plant()->Tile)
    updateTile(must);
  else if (View)
    updateSprite(must);
}

void PlantThing::updateTile(bool must) {
  needUpdateTex = false;
  PlantTile& tile = *plant()->Tile;
  int id = 0;
  if (m_cPlantState != g_emPlantState::Hide) {
    auto tiles = tile.Tex;
    bool ripe = (m_cPlantState == Wither || m_cPlantState == Riped) && GetHarvestValue() > 0;
    if (m_cPlantState == HarvestedDie && !tile.Harvested.empty()) tiles = tile.Harvested;
    if (ripe && !tile.Riped.empty()) tiles = tile.Riped;
    id = GetPlantTile(tiles, GlowPlant);
  }
  if (id == lasttile && !must) return;
  mapPicture().SetTileData(tile.Layer, Key, 0, id);
  lasttile = id;
}

void PlantThing::updateSprite(bool must) {
  needUpdateTex = false;
  if (m_cPlantState == g_emPlantState::Hide) {
    // Forgotten, so that the picture is set again when the plant comes back.
    lasttex = nullptr;
    return View->ChangeMainSpr(nullptr);
  }
  // Stubs and withering plants take the normal picture even if they have spirit ones.
  bool spirit = get_IsLingTex() && m_cPlantState != HarvestedDie && m_cPlantState != Wither;
  Str path = spirit ? GetLingTex() : GetNormalTex();
  if (path.empty()) path = def->TexPath;  // the view takes one of its variants
  if (path == lasttex && !must) return;
  View->ChangeMainSpr(path);
  lasttex = path;
}

// The same plant always shows the same variant.
int PlantThing::GetPlantTile(const List<Ref<PlantLightTile>>& tiles, bool light) const {
  if (tiles.empty()) return 0;
  // One step of a linear congruential generator, then its halves are swapped, so that the better
  // mixed upper bits decide the remainder. With four variants, ID 1 gives index 2 and ID 2 gives
  // index 0.
  uint32_t mixed = uint32_t(ID) * 1103515245u + 12345u;
  auto hash = int32_t(mixed >> 16 | mixed << 16);
  // Widened first, because the smallest int32_t has no positive counterpart.
  return tiles[std::abs(int64_t(hash)) % tiles.Count()]->GetTile(light);
}

// --- Size and shadow ---

float PlantThing::growthSize() const {
  // With sizes from 0.4 to 1.2, a plant with progress 25 has size 0.6.
  return lerp(std::max(plant()->VisualSizeMin, 0.f), std::max(plant()->VisualSizeMax, 0.f), GrowProgress / 100);
}

// A grown plant without spirit pictures is skipped unless it withers or must is set, as its size
// no longer changes. Spirit pictures from stage 2 on are drawn at full scale, whatever the growth.
void PlantThing::UpdateSize(bool must) {
  if (!View || !plant()) return;
  float size = growthSize();
  // CutRemove sets a stub's growth to 0, which would shrink it to the smallest size.
  if (plant()->Kind == g_emPlantKind::HighPlant && m_cPlantState == HarvestedDie) size = 0.6f;
  if (get_IsLingTex())
    View->SetScale(LingTexIdx >= 2 ? 1 : size);
  else if (must || !m_bGrowUp || m_cPlantState == Wither)
    View->SetScale(size, must);
  else
    return;
  if (def->CastShadow > 0) CastOrCleanShadow(false);
}

// --- Mountains ---

bool PlantThing::isMine() const { return plant() && plant()->Kind == g_emPlantKind::Mine; }

// Null at the edge of the map, where the key is below 1, and where no plant stands.
PlantThing* PlantThing::GetGridDirPlant(g_emGridDir dir) const {
  int key = GridMgr::Inst->GetGrid(Key, dir);
  return key < 1 ? nullptr : as<PlantThing>(get_map()->Things->GetThingAtGrid(key, g_emThingType::Plant));
}

// A mountain shows its wall only where none stands before it.
bool PlantThing::IsSkipSetTileLayer() const {
  auto below = isMine() ? GetGridDirPlant(g_emGridDir::Down) : nullptr;
  return below && below->isMine();
}

// hidePlantBuildingTile remembers whether the wall is hidden; asked for what already holds,
// nothing is drawn. The mountain below calls this when it appears and when it goes.
void PlantThing::setWallTile(bool shown) {
  if (hidePlantBuildingTile != shown) return;
  hidePlantBuildingTile = !shown;
  mapPicture().SetTileData(PlantBuilding, Key, 0, shown ? def->TileID : 0);
}

void PlantThing::UpdateMineShadow() {
  if (def->TileID == 0) return;
  auto around = GridMgr::Inst->GetNeighbor(Key);
  // Rock with rock on all sides gets -1 in place of its wall; a single open neighbour is enough
  // for the wall to be set.
  bool inside = std::all_of(around.begin(), around.end(), [this](int key) {
    auto plant = as<PlantThing>(get_map()->Things->GetThingAtGrid(key, g_emThingType::Plant));
    return plant && plant->isMine();
  });
  mapPicture().SetTileData(PlantBuilding, Key, 0, inside ? -1 : def->TileID);
}

// --- Drawing ---

void PlantThing::makeView() {
  // OnDraw may come here twice for a plant with both a TileID and a TexPath.
  if (View) return;
  View = Stage::Get().MakePlant(this);
  View->Init(this);
}

// There are three ways through here: a tile without light is set on the ground and gets no view,
// so it returns early; a def with a TileID sets its layers; one with a TexPath gets a picture. The
// last two can both apply.
void PlantThing::OnDraw(bool) {
  if (Key < 1 || !plant()) return;
  hidePlantBuildingTile = false;
  Color tint = def->get_Color();
  if (plant()->Tile && !(def->Light && def->Light->Value > 0)) {
    lasttile = GetPlantTile(plant()->Tile->Tex, false);
    mapPicture().SetTileData(plant()->Tile->Layer, Key, LastRenderKey, lasttile);
    if (!isWhite(tint)) mapPicture().SetTileColor(plant()->Tile->Layer, Key, LastRenderKey, tint);
    return;
  }
  if (def->TileID > 0) {
    // Rock hides its own wall behind a neighbour below, and further down tells the one above to do
    // the same, so the result doesn't depend on which of the two is drawn first.
    hidePlantBuildingTile = IsSkipSetTileLayer();
    std::vector<std::pair<g_emTileMapType, int>> layers;
    if (!hidePlantBuildingTile) layers.push_back({PlantBuilding, def->TileID});
    if (isMine()) layers.insert(layers.end(), {{PlantBuildingTop, def->TileID}, {PlantBuildingEdge, -39}});
    for (auto [layer, tile] : layers) {
      mapPicture().SetTileData(layer, Key, LastRenderKey, tile);
      if (!isWhite(tint) && layer != PlantBuildingEdge) mapPicture().SetTileColor(layer, Key, LastRenderKey, tint);
    }
    makeView();
    if (auto above = isMine() ? GetGridDirPlant(g_emGridDir::Up) : nullptr; above && above->isMine())
      above->setWallTile(false);
  }
  if (def->TexPath.empty()) return;
  makeView();
  if (plant()->Kind == g_emPlantKind::HighPlant) View->SetSprSortingLayer("PlantHigh");
  if (plant()->Kind == g_emPlantKind::LowPlant) View->SetSprSortingLayer("PlantLow");
  UpdateSize(std::exchange(MustSetScale, false));
  updateSprite(false);
  View->SetPostion(Pos);
  View->ShowGlow(false);
}

void PlantThing::OnClearDraw() {
  if (Key < 1 || !plant()) return;
  // The wall above was hidden because of this one and shows again now.
  if (auto above = isMine() ? GetGridDirPlant(g_emGridDir::Up) : nullptr; above && above->isMine())
    above->setWallTile(true);
  hidePlantBuildingTile = false;
  if (plant()->Tile) {
    mapPicture().SetTileData(plant()->Tile->Layer, Key, 0, 0);
    mapPicture().SetTileColor(plant()->Tile->Layer, Key, 0, {1, 1, 1, 1});  // a fire has blackened it
    lasttile = 0;
  }
  if (def->TileID > 0) {
    mapPicture().SetTileData(PlantBuilding, Key, 0, 0);
    mapPicture().SetTileColor(PlantBuilding, Key, 0, {1, 1, 1, 1});
    if (isMine()) {
      mapPicture().SetTileData(PlantBuildingTop, Key, 0, 0);
      mapPicture().SetTileData(PlantBuildingEdge, Key, 0, 0);
      mapPicture().SetTileColor(PlantBuildingTop, Key, 0, {1, 1, 1, 1});
    }
  }
  if (View) View->Leave();
  View = nullptr;
}

void PlantThing::OnSelected(bool select) {
  IsSelected = select;
  List<int> cells = GetObstacle();
  const int mark = isMine() && def->TileID > 0 ? 7 : 6;  // rock is seen from above
  for (int key : cells.empty() ? List<int>{Key} : cells)
    mapPicture().SetTileData(BuildingShow, key, 0, select ? mark : 0);
  if (ColliderData)
    for (Vec2 cell : ColliderData->Workspaces)
      mapPicture().SetTileData(BuildingShow, ColliderData->GetKey(Key, cell), 0, select ? 3 : 0);
  if (View) View->OnSelected(select);
}

void PlantThing::OnEnterRoom(AreaRoom*) { UpdateTex(true); }
void PlantThing::OnLeaveRoom() { UpdateTex(true); }
void PlantThing::CastOrCleanShadow(bool clean) { Thing::CastOrCleanShadow(clean); }

// Rate 1 is the unburnt look and 0 the burnt one; a tile at 0.25 is a quarter of the way from
// FireColor to white.
void PlantThing::SetFireHpRate(float rate) {
  if (plant() && plant()->Tile) {
    Color burnt = GameDefine::FireColor;
    mapPicture().SetTileColor(plant()->Tile->Layer, Key, 0, lerp(burnt, Color{1, 1, 1, 1}, rate));
  } else if (View) {
    View->ChangeMainSprHpRate(rate);
  }
}

}  // namespace Tolvaran
