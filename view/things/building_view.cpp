#include "view/things/building_view.h"

#include "defs/building_data.h"
#include "defs/game_define.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "engine/scene/scene_object.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/terrain_mgr.h"
#include "map/things_data.h"
#include "things/buildings/building_thing.h"
#include "things/collier_data.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using namespace Engine;
using enum g_emTileMapType;

namespace {

constexpr float DoorWidth = 1.2f;
constexpr Vec2 DoorPlace{0, -0.08f};
constexpr float BeforeWalls = -1.3f;  // and roofs
constexpr int RoofEdge = -37;

ItemDataBeMaterial* materialOf(ThingDef* stuff) {
  return stuff && stuff->Item ? stuff->Item->BeMaterial.get() : nullptr;
}

bool hasLabel(ThingDef* stuff, g_emItemLable label) { return stuff && stuff->Item && stuff->Item->Lable == label; }

const char* suffixOf(g_emThingDir dir) {
  switch (dir) {
    case g_emThingDir::Up: return "_B";
    case g_emThingDir::Down: return "_F";
    case g_emThingDir::Left:
    case g_emThingDir::Right: return "_R";
    default: return "";
  }
}

float alphaOf(g_emBuildingState state) {
  using enum g_emBuildingState;
  switch (state) {
    case WaitMove:
    case Working: return 1;
    case WaitChangeMats: return 0.6f;
    case WaitMats: return 0.5f;
    default: return 0.35f;
  }
}

// Pictures with a mask take the colour of their material where the mask is white.
Material* dyeFor(const Str& picture) {
  static auto& all = *new std::unordered_map<Texture*, Ref<Material>>;
  Texture* mask = Pictures::maskOf(picture);
  if (!mask) return nullptr;
  auto& material = all[mask];
  if (!material) {
    material = make<Material>("Dyed");
    material->setTexture(propertyId("_Mask"), mask);
  }
  return material;
}

}  // namespace

BuildingThing& BuildingView::building() const { return *static_cast<BuildingThing*>(thing_); }

ThingDef* BuildingView::stuff() const {
  return thing_->NewStuffDef ? thing_->NewStuffDef.get() : thing_->StuffDef.get();
}

void BuildingView::Init(Thing* t) {
  ThingView::Init(t);
  sprite_ = make<MapSprite>();
  extras_.setHeadHeight(1.3f);
  if (!t->def->Building->Produces.empty() || t->def->Building->ProduceKind != g_emProduceKind::None) extras_.name(t);
  putSprite(t->Pos);
}

void BuildingView::Leave() {
  if (thing_) clearTiles();
  sprite_ = nullptr;
  scaffold_.clear();
  ThingView::Leave();
}

void BuildingView::PickUp() {
  if (thing_) clearTiles();
  ThingView::PickUp();
}

float BuildingView::markWidth() const {
  auto collider = thing_->ColliderData;
  return collider && !collider->BaseWall.empty() ? float(std::max(collider->MaxX, collider->MaxY)) : 1;
}

// --- Place ---

Vec2 BuildingView::placeOn(const List<int>& cells) {
  int side = GridMgr::Inst->Size, left = side, right = 0, low = side;
  for (int key : cells) {
    left = std::min(left, key % side);
    right = std::max(right, key % side);
    low = std::min(low, key / side);
  }
  return Vec2{float(left + right) / 2, float(low)} + CellMiddle;
}

void BuildingView::putSprite(Vec3 pos) {
  List<int> cells = thing_->GetObstacle();
  Vec2 place = cells.Count() > 1 ? placeOn(cells) : toPicture(pos);
  bool door = thing_->def->Building->IsDoor > 0;  // in the opening of its wall
  sprite_->offset = door ? DoorPlace : offset_ + Vec2{0, Foot};
  sprite_->back = door ? BeforeWalls : 0;
  sprite_->moveTo(place);
}

void BuildingView::SetPostion(Vec3 pos) {
  ThingView::SetPostion(pos);
  if (sprite_) putSprite(pos);
}

void BuildingView::SetOffset(Vec3 offset) {
  offset_ = offset.xy();
  if (sprite_) putSprite(thing_->Pos);
}

void BuildingView::Rot(g_emThingDir) { ReSetSpr(); }

// --- State ---

void BuildingView::ChangeState(g_emBuildingState state) {
  using enum g_emBuildingState;
  alpha_ = alphaOf(state);
  if (state == Working || state == WaitMove) {
    DestoruAni();
    TrunOnLight();
  }
  if (state == WaitingMats || state == ChangeMats) CreateBuildAni();
  if (state == Destroied) {
    DestoruAni();
    clearTiles();
    sprite_->sprite = Pictures::get("res/sprs/rock/ruin" + std::to_string(1 + thing_->ID % 3));
    sprite_->material = nullptr;
    sprite_->color = {255, 255, 255, 255};
    return;
  }
  if (thing_->def->TileID != 0 || thing_->def->Building->IsFloor > 0)
    drawTiles(alpha_);
  else if (name_.empty() && !thing_->def->TexPath.empty())
    ChangeSpr(thing_->def->TexPath, true);
  refreshColor();
}

// --- Picture ---

Str BuildingView::GetBaseSprPath(const Str& name, ThingDef* stuff, g_emThingDir dir, ThingDef* def) {
  using enum g_emItemLable;
  if ((hasLabel(stuff, Wood) || hasLabel(stuff, WoodBlock)) && Pictures::exists(name + "_Wood")) return name + "_Wood";
  if (hasLabel(stuff, BambooBlock) && Pictures::exists(name + "_Bamboo")) return name + "_Bamboo";
  if (def && def->Building && def->Building->GetAutoOrientation() > 0) return name;
  Str turned = name + suffixOf(dir);
  return Pictures::exists(turned) ? turned : name;
}

void BuildingView::ChangeSpr(const Str& name, bool fix) {
  if (name.empty() || !sprite_) return;
  name_ = name;
  fixed_ = fix;
  g_emThingDir dir = thing_->def->Building->GetViewDir(thing_->Dir);
  if (ThingMgr::buildrotfix.Contains(thing_->def->Name)) {
    if (dir == g_emThingDir::Left)
      dir = g_emThingDir::Right;
    else if (dir == g_emThingDir::Right)
      dir = g_emThingDir::Left;
  }
  Str base = variantOf(name, thing_->ID);
  Str path = fix ? GetBaseSprPath(base, stuff(), dir, thing_->def) : base;
  if (path.sv().ends_with("_Right") && !Pictures::exists(path)) path = path.sv().substr(0, path.size() - 4);
  sprite_->sprite = Pictures::get(path);
  sprite_->flipX = dir == g_emThingDir::Left && path.sv().ends_with("_R");
  sprite_->material = dyeFor(path);
  bool wideDoor = thing_->def->Building->IsDoor > 0 && !path.sv().ends_with("_R");
  sprite_->scale = Vec2{wideDoor ? DoorWidth : 1, 1} * thing_->def->TexScale;
  refreshColor();
}

void BuildingView::ReSetSpr() {
  ChangeSpr(name_, fixed_);
  if (thing_->def->TileID != 0) drawTiles(alpha_);
}

void BuildingView::refreshColor() {
  if (!sprite_) return;
  auto material = thing_->def->Building->NoColor > 0 ? nullptr : materialOf(stuff());
  Color own = thing_->def->get_Color(), dye = material ? material->get_ColorWhenBeMain() : own;
  Color light = lerp({shade_, shade_, shade_, 1}, GameDefine::FireColor, burnt_);
  sprite_->color = (sprite_->material ? light : light * own).withAlpha(alpha_);
  sprite_->extra = sprite_->material ? Color32(dye) : Color32{0, 0, 0, 0};
}

void BuildingView::ShowFengshui() {
  // None, then from the best to the worst
  constexpr Color Tints[] = {{1, 1, 1, 1},        {1, 0.85f, 0.3f, 1}, {0.4f, 1, 0.5f, 1},   {0.7f, 1, 0.75f, 1},
                             {1, 0.75f, 0.7f, 1}, {1, 0.45f, 0.4f, 1}, {0.7f, 0.2f, 0.3f, 1}};
  if (sprite_) sprite_->color = Tints[std::clamp(int(building().get_FengShui()), 0, 6)].withAlpha(alpha_);
}

void BuildingView::ResetColor() {
  burnt_ = 1 - std::clamp(thing_->Hp / std::max(thing_->get_MaxHp(), 1.f), 0.f, 1.f);
  refreshColor();
}
void BuildingView::OnFire() { ResetColor(); }
void BuildingView::OverFire() { ResetColor(); }

void BuildingView::EnterRoom() {
  shade_ = 0.8f;
  refreshColor();
}
void BuildingView::LeaveRoom() {
  shade_ = 1;
  refreshColor();
}

void BuildingView::OnWorkBegin() { ChangeSpr(thing_->def->Building->WorkTexPath, true); }
void BuildingView::OnWorkEnd() {
  if (!thing_->def->Building->WorkTexPath.empty()) ChangeSpr(thing_->def->TexPath, true);
}
void BuildingView::OnDriveBegin() {
  if (auto drive = thing_->def->Building->Drive) ChangeSpr(drive->DrivingTexPath, true);
}
void BuildingView::OnDriveEnd() {
  auto drive = thing_->def->Building->Drive;
  if (drive && !drive->DrivingTexPath.empty()) ChangeSpr(thing_->def->TexPath, true);
}

void BuildingView::OnShowRoof(bool) {}

void BuildingView::SendViewMessage(const Str& name, const Value& value) {
  if (name == "SetTitle") extras_.say(value.toText(), 1e9f);
}

// --- Under construction ---

void BuildingView::CreateBuildAni() {
  if (!scaffold_.empty()) return;
  List<int> cells = thing_->GetObstacle();
  if (cells.empty()) cells = {thing_->Key};
  for (int key : cells) {
    auto heap = make<MapSprite>();
    heap->sprite = Pictures::get("res/sprs/item/woodblock");
    heap->layer = SortingLayer::Item;
    heap->offset = {0, -0.25f};
    heap->moveTo(toPicture(GridMgr::Inst->Grid2Pos(key)));
    scaffold_.push_back(heap);
  }
}

// The building becomes clearer as it grows.
void BuildingView::UpdateBuildAnis() {
  if (!sprite_ || !thing_) return;
  alpha_ = 0.35f + 0.6f * std::clamp(building().BuildPercentage, 0.f, 1.f);
  refreshColor();
}

void BuildingView::DestoruAni() { scaffold_.clear(); }

// --- Tiles ---

BuildingView::Tiles BuildingView::tiles() const {
  ThingDef& def = *thing_->def;
  BuildingData& data = *def.Building;
  Tiles t{data.IsFloor > 0 ? Floor : data.IsRoof > 0 ? PlantBuildingRoof : PlantBuilding, def.TileID, def.get_Color()};
  auto material = materialOf(stuff());
  if (data.IsFloor > 0) {
    if (auto ground = TerrainMgr::GetTerraniDef(data.FloorDefName)) t.id = ground->TiledID;
    if (material) t.color = material->get_ColorWhenBeFloor();
    return t;
  }
  if (!material) return t;
  if (data.BeMade && data.BeMade->InheritStuffTileID > 0 && material->BuildingTileIDWhenBeMain != 0)
    t.id = material->BuildingTileIDWhenBeMain;
  else if (data.NoColor > 0)
    return t;
  t.color = data.IsRoof > 0 ? material->get_ColorWhenBeRoof() : material->get_ColorWhenBeMain();
  return t;
}

BuildingThing* BuildingView::neighbour(g_emGridDir dir) const {
  int key = GridMgr::Inst->GetGrid(thing_->Key, dir);
  return key < 1 ? nullptr : as<BuildingThing>(thing_->get_map()->Things->GetThingAtGrid(key, g_emThingType::Building));
}

bool BuildingView::isRoomWall(BuildingThing* other) const {
  return other && other->def->TileID != 0 && other->def->Building->CanMakeRoom > 0;
}

// A wall hides the face of the one behind it.
void BuildingView::drawTiles(float alpha) {
  Tiles t = tiles();
  if (t.id == 0) return;
  int key = thing_->Key;
  Color color = t.color.withAlpha(alpha);
  bool wall = isRoomWall(&building()) && t.layer == PlantBuilding;
  bool covered = wall && isRoomWall(neighbour(g_emGridDir::Down));
  mapPicture().SetTileData(t.layer, key, 0, covered ? 0 : t.id, thing_->Dir);
  mapPicture().SetTileColor(t.layer, key, 0, color);
  if (!wall) return;
  mapPicture().SetTileData(PlantBuildingTop, key, 0, t.id);
  mapPicture().SetTileColor(PlantBuildingTop, key, 0, color);
  mapPicture().SetTileData(PlantBuildingEdge, key, 0, RoofEdge);
  if (auto behind = neighbour(g_emGridDir::Up); isRoomWall(behind))
    mapPicture().SetTileData(PlantBuilding, behind->Key, 0, 0);
}

void BuildingView::clearTiles() {
  Tiles t = tiles();
  int key = thing_->LastRenderKey > 0 ? thing_->LastRenderKey : thing_->Key;
  if (t.id == 0 || t.layer != PlantBuilding) return;  // floors and roofs stay
  for (auto layer : {PlantBuilding, PlantBuildingTop, PlantBuildingEdge}) {
    mapPicture().SetTileData(layer, key, 0, 0);
    mapPicture().SetTileColor(layer, key, 0, {1, 1, 1, 1});
  }
  auto behind = neighbour(g_emGridDir::Up);
  if (!isRoomWall(behind)) return;
  if (auto view = as<BuildingView>(behind->View.get())) view->showFace();
}

void BuildingView::showFace() {
  Tiles t = tiles();
  mapPicture().SetTileData(t.layer, thing_->Key, 0, t.id);
  mapPicture().SetTileColor(t.layer, thing_->Key, 0, t.color.withAlpha(alpha_));
}

}  // namespace Tolvaran

#include "view/things/building_view.inc"
