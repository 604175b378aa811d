/*
 * Draws a building as one sprite, with tiles, marks, ruins and effects as its state asks.
 * ChangeState decides between plan, standing building and ruins and sets the alpha; ChangeSpr
 * picks the picture, then has putSprite place it and refreshColor paint it. Fire, rooms, feng shui
 * and fading change a field and call refreshColor, which works out the whole colour afresh. Doors
 * and fades run on tweens that hold a reference to the view and check thing_ before they touch the
 * building.
 */
#include "view/things/building_view.h"

#include "defs/building_data.h"
#include "defs/enums/building_state.h"
#include "defs/enums/produce_kind.h"
#include "defs/enums/thing_dir.h"
#include "defs/item_data.h"
#include "defs/thing_collider_data.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "game/define/game_define.h"
#include "map/enums/tile_map_type.h"
#include "map/grid_mgr.h"
#include "map/running.h"
#include "things/buildings/building_helper_door.h"
#include "things/buildings/building_thing.h"
#include "things/collier_data.h"
#include "things/enums/item_lable.h"
#include "things/thing_mgr.h"
#include "view/map/map_render.h"
#include "view/mods/standing_picture.h"
#include "view/sound/map_sounds.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float DoorWidth = 1.2f, DoorStaysOpen = 1.2f;
constexpr Vec2 DoorPlace{0, -0.08f};
constexpr float BeforeWalls = -1.3f;  // and roofs
constexpr float UnderFeet = 1;
constexpr int MoveLine = 995;
constexpr Color Planned{0.55f, 0.85f, 1};

bool hasLabel(ThingDef* stuff, g_emItemLable label) { return stuff && stuff->Item && stuff->Item->Lable == label; }

// Left and Right share the picture "_R"; isMirrored has it flipped for one of them.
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
    case WaitChangeMats: return 0.5f;
    case WaitMats: return 0.4f;
    default: return 0.2f;
  }
}

std::vector<Vec2> middlesOf(const List<int>& cells) {
  std::vector<Vec2> middles;
  for (int key : cells) middles.push_back(toPicture(GridMgr::Inst->Grid2Pos(key)));
  return middles;
}

// The result is never empty: a building without obstacle cells stands on its own position.
std::vector<Vec2> feetOf(BuildingThing& building) {
  std::vector<Vec2> feet = middlesOf(building.GetObstacle());
  if (feet.empty()) feet.push_back(toPicture(building.Pos));
  return feet;
}

struct Dye {
  Ref<Material> usual, winter;
};

// Pictures with a mask take the colour of their material where the mask is white.
Dye dyeFor(const Str& picture) {
  // One pair of materials serves all pictures that share a mask. A filled `usual` shows that the
  // pair is made already.
  static auto& all = *new std::unordered_map<Texture*, Dye>;
  Texture* mask = Pictures::maskOf(picture);
  if (!mask) return {};
  Dye& dye = all[mask];
  if (dye.usual) return dye;
  dye = {make<Material>("Dyed"), make<Material>("Dyed under snow")};
  for (auto& material : {dye.usual, dye.winter}) material->setTexture(propertyId("_Mask"), mask);
  MapSprites::takesSnow(dye.winter);
  return dye;
}

}  // namespace

BuildingThing& BuildingView::building() const { return *as<BuildingThing>(thing_); }

ThingDef* BuildingView::stuff() const {
  // Where NewStuffDef is set, picture and colour go by it rather than by StuffDef.
  return thing_->NewStuffDef ? thing_->NewStuffDef.get() : thing_->StuffDef.get();
}

ItemDataBeMaterial* BuildingView::material() const { return materialOf(stuff()); }

void BuildingView::Init(Thing* t) {
  // The base comes first, since building() and putSprite read thing_, and putSprite needs the
  // sprite as well.
  ThingView::Init(t);
  sprite_ = make<MapSprite>();
  extras_.setHeadHeight(1.3f);
  ViewHelper = ViewHelperBase::of(building());
  putSprite(t->Pos);
}

// The line and the tiles are cleared while thing_ can still tell where they are; the base comes
// last.
void BuildingView::Leave() {
  if (thing_ && thing_->IsSelected) OnSelected(false);  // with the line to where it came from
  if (thing_) clearTiles();
  selectedInSight_ = nullptr;
  sprite_ = nullptr;
  BuildAnis.clear();
  Ruins.clear();
  cellMark_ = nullptr;
  ViewHelper = nullptr;
  ThingView::Leave();
}

void BuildingView::PickUp() {
  if (thing_) clearTiles();
  ThingView::PickUp();
}

// A line leads from a building that is being moved to its old place.
void BuildingView::OnSelected(bool selected) {
  ThingView::OnSelected(selected);
  selectedInSight_ = nullptr;
  if (selected && sprite_)
    selectedInSight_ =
        std::make_unique<SelectedInSight>(*sprite_, feetOf(building()), middlesOf(building().GetWorkSpaces()));
  if (!thing_ || building().MoveFrom < 1 || !MapRender::Instance) return;
  Thing* origin = selected ? ThingMgr::Instance->FindThingByID(building().MoveFrom) : nullptr;
  auto& lines = MapRender::Instance->LineView;
  if (!lines) return;
  // When the selection ends, origin is null and SetLine gets the key alone. The same happens if
  // the old building is no longer AtG.
  origin && origin->AtG ? lines->SetLine(List<Vec3>{thing_->Pos}, MoveLine, origin->Pos) : lines->SetLine(MoveLine);
}

float BuildingView::markWidth() const {
  auto collider = thing_->ColliderData;
  return collider && !collider->BaseWall.empty() ? float(std::max(collider->MaxX, collider->MaxY)) : 1;
}

// --- Place ---

Vec2 BuildingView::placeOn(const List<int>& cells) {
  // A key is row * side + column. With a side of 100, the cells 305, 306, 405 and 406 give left 5,
  // right 6 and low 3, thus 5.5 and 3 before CellMiddle is added. The list must not be empty.
  int side = GridMgr::Inst->Size, left = side, right = 0, low = side;
  for (int key : cells) {
    left = std::min(left, key % side);
    right = std::max(right, key % side);
    low = std::min(low, key / side);
  }
  return Vec2{float(left + right) / 2, float(low)} + CellMiddle;
}

// Furniture is drawn about the middle of its cells; houses and all else stand on their lower edge.
Vec2 BuildingView::offsetOf(const List<int>& cells, const Str& picture) {
  constexpr float Foot = -0.42f;
  if (Pictures::sheetOf(picture) != "buildings") return {0, Foot};
  if (cells.empty()) return {};
  // The lowest and highest keys lie in the bottom and top rows. For 305 to 406 and a side of 100
  // that is (4 - 3) / 2 = 0.5, which leads from the middle of the lower row to the middle of all.
  auto [low, high] = std::minmax_element(cells.begin(), cells.end());
  return {0, float(*high / GridMgr::Inst->Size - *low / GridMgr::Inst->Size) / 2};
}

void BuildingView::putSprite(Vec3 pos) {
  List<int> cells = thing_->GetObstacle();
  // A single cell follows the position passed in; larger buildings go by the cells that they
  // cover.
  Vec2 place = cells.Count() > 1 ? placeOn(cells) : toPicture(pos);
  if (thing_->ColliderData) place += thing_->ColliderData->fromMiddle;
  bool door = thing_->def->Building->IsDoor > 0;  // in the opening of its wall
  sprite_->offset = door ? DoorPlace + Vec2{0, isSideDoor(thing_) ? 0.25f : 0}
                         : offset_ + offsetOf(cells, sprite_->sprite ? Str(sprite_->sprite->name) : Str());
  sprite_->back = door ? BeforeWalls : building().IsVirtualBuilding ? UnderFeet : 0;
  if (auto& depth = thing_->def->Collider) {
    if (depth->OffsetZ != UNSET) sprite_->back += depth->OffsetZ;
    // MaxZ limits the whole depth, so the share that comes from the place is taken off first. This
    // has to follow OffsetZ, or the shift could exceed the limit.
    if (depth->MaxZ != UNSET) sprite_->back = std::min(sprite_->back, depth->MaxZ - depthAt(place.y));
  }
  sprite_->moveTo(place);
}

void BuildingView::SetPostion(Vec3 pos) {
  ThingView::SetPostion(pos);
  // There is no sprite before Init has made it, nor after Leave.
  if (sprite_) putSprite(pos);
}

void BuildingView::SetOffset(Vec3 offset) {
  offset_ = offset.xy();
  if (sprite_) putSprite(thing_->Pos);
}

// The direction is read again from thing_->Dir, so that has to be set before the call.
void BuildingView::Rot(g_emThingDir) { ReSetSpr(); }

// --- State ---

void BuildingView::ChangeState(g_emBuildingState state) {
  using enum g_emBuildingState;
  // The exchange stores the new planned_ and yields the old one. So the effects below come only
  // with a change: from WaitMats to Working, stood is false and "built" is shown, while from
  // WaitMove to Working it isn't.
  bool stands = state == Working || state == WaitMove, stood = !std::exchange(planned_, !stands);
  BuildingData& data = *thing_->def->Building;
  alpha_ = alphaOf(state);
  const bool works = !data.Produces.empty() || data.ProduceKind != g_emProduceKind::None;
  planInSight_ = nullptr;
  builtInSight_ = nullptr;
  if (state != Destroied && data.IsFloor < 1 && data.IsRoof < 1) {
    if (planned_)
      planInSight_ = std::make_unique<PlanInSight>(feetOf(building()));
    else
      builtInSight_ = std::make_unique<BuiltInSight>(feetOf(building()));
  }
  // Relies on the order of the enum: states up to WaitingMats show the name, and so do buildings
  // that produce something in any state.
  extras_.name(state <= WaitingMats || works ? thing_ : nullptr);
  Ruins.clear();
  cellMark_ = nullptr;
  if (planInSight_ && thing_->def->TileID == 0 && thing_->GetObstacle().Count() <= 1) markCell();
  if (ViewHelper) ViewHelper->ChangeState(stands);
  if (stands) {
    DestoruAni();
    TrunOnLight();
    if (!stood && !isLoading()) EffectPool::GetEffect("Effect/Work/built", thing_->Pos);
  }
  if (state == WaitingMats || state == ChangeMats) CreateBuildAni();
  // Set before refreshColor, which skips a sprite that isn't visible.
  sprite_->visible = state != Destroied;
  if (state == Destroied) {
    DestoruAni();
    clearTiles();
    CreateRuins();
    if (stood && !isLoading()) EffectPool::GetEffect("Effect/Work/broken", thing_->Pos);
    return;
  }
  // Only the first state picks the picture; later ones keep it, such as the one for work.
  // Buildings made of tiles and floors get no name here.
  if (thing_->def->TileID == 0 && data.IsFloor < 1 && name_.empty()) ChangeSpr(thing_->def->TexPath, true);
  refreshColor();
}

// The plan of something small and dark is hardly seen on stone or a floor.
void BuildingView::markCell() {
  cellMark_ = coverCells().front();
  cellMark_->sprite = Pictures::get("icon/square");
  // Scales the icon to the width of one cell, whatever its own size.
  cellMark_->scale = Vec2{1, 1} / cellMark_->sprite->size().x;
  cellMark_->layer = SortingLayer::Item;
  cellMark_->color = Planned;
}

// --- Picture ---

Str BuildingView::GetBaseSprPath(const Str& name, ThingDef* stuff, g_emThingDir dir, ThingDef* def) {
  using enum g_emItemLable;
  // The material goes before the direction: a wooden building with a "_Wood" picture is never
  // given a turned one. Otherwise "Chair" facing Up becomes "Chair_B" if there is such a picture,
  // and stays "Chair" if not.
  if ((hasLabel(stuff, Wood) || hasLabel(stuff, WoodBlock)) && Pictures::exists(name + "_Wood")) return name + "_Wood";
  if (hasLabel(stuff, BambooBlock) && Pictures::exists(name + "_Bamboo")) return name + "_Bamboo";
  if (def && def->Building && def->Building->GetAutoOrientation() > 0) return name;
  Str turned = name + suffixOf(dir);
  return Pictures::exists(turned) ? turned : name;
}

// Pictures are drawn for one side. Those that follow their neighbours are drawn for the other.
bool BuildingView::isMirrored(const ThingDef& def, g_emThingDir dir) {
  // Without auto orientation, Left is thus the flipped "_R"; with it, Right is flipped.
  return dir == (def.Building->GetAutoOrientation() > 0 ? g_emThingDir::Right : g_emThingDir::Left);
}

g_emThingDir BuildingView::drawnDir(ThingDef& def, g_emThingDir dir) {
  using enum g_emThingDir;
  dir = def.Building->GetViewDir(dir);
  // For the names in buildrotfix left and right are swapped, after GetViewDir; Up and Down stay.
  if (!ThingMgr::buildrotfix.Contains(def.Name)) return dir;
  return dir == Left ? Right : dir == Right ? Left : dir;
}

void BuildingView::ChangeSpr(const Str& name, bool fix) {
  // An empty name keeps the present picture, so OnWorkBegin and OnDriveBegin needn't check whether
  // there is a special one.
  if (name.empty() || !sprite_) return;
  // The plain name is kept, without variant or suffix, so that ReSetSpr can choose afresh after a
  // turn or when a door opens.
  name_ = name;
  fixed_ = fix;
  const g_emThingDir dir = drawnDir(*thing_->def, thing_->Dir);
  Str base = variantOf(name, thing_->ID);
  if (open_ && Pictures::exists(base + "_open")) base += "_open";
  Str path = fix ? GetBaseSprPath(base, stuff(), dir, thing_->def) : base;
  // Cutting four letters turns "_Right" into "_R".
  if (path.sv().ends_with("_Right") && !Pictures::exists(path)) path = path.sv().substr(0, path.size() - 4);
  sprite_->sprite = standingPicture(path);
  sprite_->flipX = isMirrored(*thing_->def, dir);
  Dye dye = dyeFor(path);
  sprite_->material = dye.usual;
  sprite_->winter = dye.winter;
  bool wideDoor = thing_->def->Building->IsDoor > 0 && !path.sv().ends_with("_R");
  sprite_->scale = Vec2{wideDoor ? DoorWidth : 1, 1} * thing_->def->TexScale;
  if (isSideDoor(thing_)) {
    // Replaces the scale from above, TexScale included.
    sprite_->scale = {1.7f, 1.3f};
    mapPicture().SetTileData(g_emTileMapType::PlantBuildingRoof, thing_->Key, 0, 0);
  }
  // Both come after the picture: the place depends on the sheet of the new sprite, and the colour
  // on whether it has a material.
  putSprite(thing_->Pos);
  refreshColor();
}

void BuildingView::ReSetSpr() {
  ChangeSpr(name_, fixed_);
  // ChangeSpr does nothing without a name, as with buildings made of tiles, yet their colour has
  // to follow too.
  refreshColor();
}

// --- Colour ---

Color BuildingView::tinted(Color own) const {
  if (bShowFengshui) return GameDefine::FengshuiColors[int(building().get_FengShui())].withAlpha(alpha_);
  // Up to an alpha of 0.55 a plan has the plan's colour alone: 0.4 gives no share of its own and
  // is shown with 0.55. At 0.75 the own colour has a share of 0.4.
  if (planned_) return lerp(Planned, own, std::max(alpha_ - 0.55f, 0.f) * 2).withAlpha(alpha_ + 0.15f);
  return lerp(own * colorfix, GameDefine::FireColor, firePercent).withAlpha(alpha_);
}

void BuildingView::refreshColor() {
  if (!sprite_ || !sprite_->visible) return;
  if (thing_->def->TileID != 0 || thing_->def->Building->IsFloor > 0) drawTiles();
  const Vec3 snow = thing_->def->Building->SnowRenderData;  // without and with all of it
  sprite_->outdoors = !thing_->AtRoom && !planned_ && snow.y > snow.x;
  auto dyed = thing_->def->Building->NoColor > 0 ? nullptr : material();
  Color own = thing_->def->get_Color(), dye = dyed ? dyed->get_ColorWhenBeMain() : own;
  // Pictures are shaded already: the full colour of dark wood would make them black.
  dye = lerp(dye, Color{1, 1, 1}, planned_ || bShowFengshui ? 0.8f : 0.06f);
  // With a mask the sprite stays white under the tint, and the material's colour goes into extra
  // for the masked part. Without one the building's own colour tints the whole picture.
  sprite_->color = tinted(sprite_->material ? Color{1, 1, 1} : own);
  sprite_->extra = sprite_->material ? Color32(dye) : Color32{0, 0, 0, 0};
}

void BuildingView::SetAphla(float v) {
  alpha_ = v;
  refreshColor();
  // The roof over a room's wall is a tile of its own and has to fade along.
  if (thing_ && !thing_->RoofDef.empty() && isRoomWall(&building()))
    mapPicture().SetTileColor(g_emTileMapType::PlantBuildingRoof, thing_->Key, 0, thing_->roofColor().withAlpha(v));
}

void BuildingView::ChangeAphla(float v) {
  constexpr float Seconds = 1.5f;
  AvTarget = v;
  // A later call with another target ends this fade through AvTarget and starts from AvCur, so
  // nothing jumps: a fade to 0.3 that is called back to 1 at 0.6 goes on from 0.6.
  Tween::value<float>(AvCur, v, Seconds, [keep = Ref<BuildingView>(this), v](float now) {
    if (keep->AvTarget != v || !keep->thing_) return;  // it is to become another
    keep->SetAphla(keep->AvCur = now);
  })->ease(Ease::OutQuad);
}

void BuildingView::OnFire() {
  unburntFor_ = 0;
  // 30 of 120 points left give 0.75. The lower bound of 1 keeps a maximum of 0 from dividing by
  // zero.
  firePercent = thing_->DontFire ? 0.3f : 1 - std::clamp(thing_->Hp / std::max(thing_->get_MaxHp(), 1.f), 0.f, 1.f);
  refreshColor();
}
void BuildingView::ResetColor() {
  // Repaints only if there was fire to take away.
  if (std::exchange(firePercent, 0.f) > 0) refreshColor();
}

void BuildingView::EnterRoom() {
  colorfix = 0.8f;
  refreshColor();
}
void BuildingView::LeaveRoom() {
  colorfix = 1;
  refreshColor();
}

void BuildingView::ShowFengshui() {
  // Also relies on the order of the states: only those after Building show it.
  bShowFengshui = thing_ && thing_->get_IsPlayerThing() && thing_->def->Building->NoFengshui < 1 &&
                  building().get_BuildingState() > g_emBuildingState::Building;
  refreshColor();
  if (bShowFengshui && ViewHelper) ViewHelper->Tint(GameDefine::FengshuiColors[int(building().get_FengShui())]);
}
void BuildingView::CloseShowFengshui() {
  if (!std::exchange(bShowFengshui, false)) return;
  refreshColor();
  if (ViewHelper) ViewHelper->Tint({1, 1, 1});
}

// --- Doors ---

bool BuildingView::isSideDoor(const Thing* t) {
  return t && t->def && t->def->Building && t->def->Building->IsDoor > 0 &&
         (t->Dir == g_emThingDir::Left || t->Dir == g_emThingDir::Right);
}

void BuildingView::LetPass() {
  // The exchange stands last, so open_ is set only for a door that is built. One that is open
  // already returns here, without a second sound or timer.
  if (!thing_ || planned_ || thing_->def->Building->IsDoor < 1 || std::exchange(open_, true)) return;
  ReSetSpr();
  MapSounds::play("sound/thing/door", toPicture(thing_->Pos), 0.5f);
  closeLater();
}

void BuildingView::closeLater() {
  Tween::wait(DoorStaysOpen)->onEnd([keep = Ref<BuildingView>(this)] {
    // While the helper's door is still open, the wait starts again. If the building has left the
    // view meanwhile, only the flag is reset.
    auto door = keep->thing_ ? as<BuildingHelperDoor>(keep->building().Helper) : nullptr;
    if (door && door->isopen) return keep->closeLater();
    keep->open_ = false;
    if (keep->thing_) keep->ReSetSpr();
  });
}

// --- Work ---

void BuildingView::OnWorkBegin() {
  ChangeSpr(thing_->def->Building->WorkTexPath, true);
  if (ViewHelper) ViewHelper->OnWorkBegin();
}
void BuildingView::OnWorkFinished(bool succeeded) {
  if (ViewHelper) ViewHelper->OnWorkFinished(succeeded);
}
void BuildingView::OnWorkEnd() {
  if (ViewHelper) ViewHelper->OnWorkEnd();
  // Only a building with a picture for work has one to take back.
  if (!thing_->def->Building->WorkTexPath.empty()) ChangeSpr(thing_->def->TexPath, true);
}
void BuildingView::OnDriveBegin() {
  if (auto drive = thing_->def->Building->Drive) ChangeSpr(drive->DrivingTexPath, true);
}
void BuildingView::OnDriveEnd() {
  auto drive = thing_->def->Building->Drive;
  if (drive && !drive->DrivingTexPath.empty()) ChangeSpr(thing_->def->TexPath, true);
}

void BuildingView::SendViewMessage(const Str& name, const Value& value) {
  if (ViewHelper) ViewHelper->OnMessage(name, value);
}

}  // namespace Tolvaran

#include "view/things/building_view.inc"
