/*
 * Lets a script run a mode for choosing a cell or a thing, while this class does the pointing, the
 * marks and the messages. On entry the script is told the mode's name and may set conditions, a
 * footprint, texts and lines. A new target then passes through SetCheckKey and CheckAllCollider,
 * which asks CheckKey about each covered cell, and leaves its result in lastkey, lastthing and
 * canset_. DoLua checks once more, hands the target to the script's Apply and leaves the mode.
 */
#include "ui/logic/ui_logic_mode_lua.h"
#include "core/script/g_lua_table.h"
#include "core/state/puts_back.h"
#include "core/text/string_util.h"
#include "defs/enums/building_state.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/plant_data.h"
#include "defs/thing_collider_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "practice/enums/magic_target.h"
#include "things/buildings/building_thing.h"
#include "things/collier_data.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/orders/order.h"
#include "ui/logic/ui_logic_mgr.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"
#include "view/things/plant_view.h"
#include "view/things/thing_view.h"

namespace Tolvaran {

using Wish = g_emMagicTarget;
using What = g_emThingType;

// Runs on entry before the script is called, so that what EnterMode sets is kept, and on leaving
// after LeaveMode, which still needs luaModeName. The script module itself stays loaded until
// OnDestroy.
void UILogicMode_Lua::ResetValue() {
  headMsg = checkMsg = luaModeName = {};
  def = nullptr;
  col = nullptr;
  lastkey = -1;
  targetFlag = headMsgState = 0;
  checkThingInLua = canset_ = false;
  lineStarts_.Clear();
  linkLineIds.Clear();
}

void UILogicMode_Lua::OnModeEnter(const List<Value>& objs) {
  UILogicModeBase::OnModeEnter(objs);
  if (!planning_) planning_.emplace();
  ResetValue();
  luaModeName = objs[0].toText();
  if (!luaMode) luaMode = new GLuaTable(LuaMgr::Instance->GetModule("_LogicMode"));
  luaMode->runFor(scriptBearer);
  luaMode->CallFunctionNoRs("SetUserData", this, World::Instance->map);
  luaMode->CallFunctionNoRs("EnterMode", luaModeName, objs);
  ModeScreen::enterPicking();
  ModeScreen::beginHead("");
  // Comes after EnterMode, because the check needs the script's conditions and footprint. It gives
  // the mode a first target in the middle of the view.
  if (auto camera = MapCamera::get_Instance()) SetCheckKey(GridMgr::Inst->Pos2Grid(camera->get_Pos(), true));
  if (luaModeName == "YunYang") ModeScreen::openSearch(1, {}, luaModeName);
}

void UILogicMode_Lua::OnModeLeave() {
  // Without a module the mode was not entered, or OnDestroy has already let it go.
  if (!luaMode) return;
  aim_.clear();
  marks_.clear();
  planning_.reset();
  luaMode->CallFunctionNoRs("LeaveMode", luaModeName);
  ResetValue();
  if (auto thing = std::exchange(lastthing, nullptr)) thing->Selected(false);
  ModeScreen::closeSearch();
  ModeScreen::leavePicking();
  UILogicModeBase::OnModeLeave();
  ModeScreen::endActing(isCancel);
}

void UILogicMode_Lua::OnDestroy() {
  planning_.reset();
  if (auto module = std::exchange(luaMode, nullptr)) module->Destory();
}

// --- What the script sets ---

void UILogicMode_Lua::SetKeyCondition(const Str& conditions) {
  targetFlag = 0;
  // Names are joined as bits: "InLight|Walkable" asks for both. An unknown name adds 0 and so no
  // condition.
  for (auto name : splitText(conditions.sv(), "|")) targetFlag |= int(enumOf<Wish>()->find(name).value_or(0));
}

void UILogicMode_Lua::SetHeadMsg(const Str& msg, int state) {
  headMsg = msg;
  headMsgState = state;
}

void UILogicMode_Lua::ShowThing(ThingDef* shown) {
  def = shown;
  // The def must be set before this call, as AddColliderToShow hands it on when it works out the
  // cells. A null def also removes the footprint.
  AddColliderToShow(def ? def->Collider.get() : nullptr, g_emThingDir::Down);
}

void UILogicMode_Lua::ShowThingByName(What type, const Str& defName) {
  ShowThing(ThingMgr::Instance->GetDef(type, defName, true));
}

void UILogicMode_Lua::AddColliderToShow(ThingColliderData* colliderData, g_emThingDir dir) {
  col = colliderData ? new CollierData : nullptr;
  if (col) col->Init(colliderData->GetGridsData(dir, def), colliderData->GetOffset(dir, def));
}

// --- Checks ---

// Whether the script's mode can act on this cell: no condition may fail, and one at least must apply.
bool UILogicMode_Lua::meetsConditions(int key) {
  using Flag = g_emNpcSpecailFlag;
  auto& map = *World::Instance->map;
  auto npc = Orders::thingAt(key, What::Npc);
  auto item = as<ItemThing>(Orders::thingAt(key, What::Item));
  auto building = Orders::buildingAt(key);
  bool passed = false, failed = false;
  auto test = [&](Wish wish, bool met, Thing* found = nullptr) {
    // A condition the script didn't ask for neither passes nor fails, so with no conditions at all
    // the cell is refused.
    if (!CheckFlag(wish)) return;
    (met ? passed : failed) = true;
    // The last condition tested decides the target, and those about the bare cell set it to null.
    // That is why PlayerThing and PathFind come last and pass lastthing on.
    lastthing = found;
  };
  test(Wish::InLight, !map.IsInDark(key, true));
  test(Wish::Walkable, map.CheckGridWalkAble(key));
  test(Wish::NoBuilding, !building);
  test(Wish::NoItem, !item);
  test(Wish::NoPlant, !Orders::thingAt(key, What::Plant));
  // Someone missing is no failure, and likewise for items: with "Npc|Item" a cell that holds only
  // a free item passes. A missing building does fail its condition.
  if (npc)
    test(Wish::Npc,
         !npc->HasSpecialFlag(Flag::FLAG_MAGIC) && !npc->HasSpecialFlag(Flag::BrokenNeck) &&
             !npc->HasSpecialFlag(Flag::MapExploring),
         npc);
  if (item) test(Wish::Item, item->get_FreeCount() > 0, item);
  test(Wish::Building, building && building->get_BuildingState() >= g_emBuildingState::Working, building);
  test(Wish::PlayerThing, lastthing && lastthing->get_IsPlayerThing(), lastthing);
  test(Wish::PathFind, lineStarts_.Count() && Orders::canReach(lineStarts_[0], key), lastthing);
  return passed && !failed;
}

bool UILogicMode_Lua::CheckKey(int key, InOut<Vec3> position, OrNull<Thing> thing) {
  const bool fits = CheckKey(key, thing);
  // The position is changed only when the check itself found a thing, even one that was refused;
  // otherwise the caller keeps his own.
  if (!thing && lastthing) position = lastthing->get_ViewPos();
  return fits;
}
bool UILogicMode_Lua::CheckKey(int key, Thing* thing) {
  lastthing = thing;
  // A given thing skips the conditions for the cell; only a valid key and, if wanted, the script's
  // own check are asked of it.
  if (!World::Instance->map->CheckKeyVaild(key) || (!thing && !meetsConditions(key))) return false;
  return !checkThingInLua || (luaMode && luaMode->CallFunction<bool>("CheckThing", luaModeName, key, lastthing));
}

bool UILogicMode_Lua::CheckAllCollider(int key, Thing* thing) {
  // DoLua passes lastthing itself, which CheckKey overwrites at each cell, so the given thing is
  // held here.
  Ref given = thing;
  if (lastthing) lastthing->Selected(false);
  marks_.clear();
  auto covered = col ? col->GetObstacle(key) : List<int>();
  auto show = [&](int cell, bool workspace) {
    bool fits = CheckKey(cell, given);
    marks_.tint(cell, fits ? MapMarks::Good : MapMarks::Bad, workspace);
    return fits;
  };
  bool all = covered.Count() || CheckKey(key, given);
  // Workspaces are tinted but don't count for the result. They come before the covered cells, so
  // that lastthing is left by the last covered cell.
  if (covered.Count())
    for (Vec2 space : col->Workspaces) show(col->GetKey(key, space), true);
  // No early end at a bad cell: with two cells and the first one bad, the second is still checked
  // and tinted, and the result is false.
  for (int cell : covered) all &= show(cell, false);
  if (!all) lastthing = nullptr;
  if (lastthing) lastthing->Selected(true);
  return all;
}

bool UILogicMode_Lua::CheckThing(Thing* thing) { return CheckAllCollider(thing->Key); }

bool UILogicMode_Lua::ToCheckThing(Thing* thing) {
  // The script's check may change the messages and the target; these put the old values back on
  // return, so that asking leaves no trace in them.
  const Meanwhile text(headMsg, headMsg), once(checkMsg, checkMsg);
  const Meanwhile state(headMsgState, headMsgState);
  const Meanwhile chosen(lastthing, lastthing);
  return !checkThingInLua || (luaMode && luaMode->CallFunction<bool>("CheckThing", luaModeName, thing->Key, thing));
}

// --- Pointing and confirming ---

void UILogicMode_Lua::OnClickMap(Vec3, int key, int bnt) {
  if (bnt == 0 && World::Instance->map->CheckKeyVaild(key)) SetCheckKey(key);
}

void UILogicMode_Lua::SetLineStartThing(Thing* thing, int lineid) {
  // A known id gets a new start for its line, while a negative id adds a line each time. Both
  // lists grow together, so one index serves for both.
  const int line = lineid < 0 ? -1 : linkLineIds.IndexOf(lineid);
  if (line >= 0) return void(lineStarts_[line] = thing);
  linkLineIds.Add(lineid);
  lineStarts_.Add(thing);
}

void UILogicMode_Lua::SetCheckKey(int key, Thing* thing) {
  aim_.endPointing();  // its mark lies in the layer of the footprint
  canset_ = CheckAllCollider(key, thing);
  lastkey = key;
  aim_.point(lineStarts_, lastthing, GridMgr::Inst->Grid2Pos(key), canset_);
  if (def) showGhost(key);
  // A message set during the check is shown once in place of the head message, then forgotten.
  if (Str once = std::exchange(checkMsg, {}); !once.empty()) return ModeScreen::say(once, !canset_);
  // A negative state shows the head message as a refusal, a positive one doesn't, and 0 follows
  // the outcome of the check.
  ModeScreen::say(headMsg, headMsgState < 0 || (headMsgState == 0 && !canset_));
}

void UILogicMode_Lua::showGhost(int key) {
  const Color color = canset_ ? Color{1, 1, 1, 1} : MapMarks::Bad;
  const Str picture = variantOf(def->TexPath, 0);
  if (def->Type == What::Item) return marks_.add(key, picture, color);
  if (def->Type != What::Plant || !def->Plant) return;
  const float size =
      PlantView::scaleOf(*def, std::max(def->Plant->VisualSizeMin, 0.f) / GameDefine::GetPlantLODScale(0));
  marks_.addPicture(toPicture(GridMgr::Inst->Grid2Pos(key)), picture, size, PlantView::offsetOf(*def), false, color);
}

void UILogicMode_Lua::DoLua() {
  // The map may have changed since the player pointed. If the target no longer fits, the mode
  // stays open and nothing is applied.
  if (!CheckAllCollider(lastkey, lastthing)) return;
  luaMode->CallFunctionNoRs("Apply", luaModeName, lastkey, lastthing);
  _did = true;
  UILogicMgr::Instance->ToDefaultMode();
}

// --- Making room ---

void UILogicMode_Lua::RemoveAllColLowPlant(int key) {
  auto covered = col ? col->GetObstacle(key) : List<int>();
  // Without a footprint just the one cell is cleared. Past this line col can't be null, since
  // covered cells come from it.
  if (covered.empty()) return RemovePlantToPlantLz(key);
  for (int cell : covered) RemovePlantToPlantLz(cell);
  for (Vec2 space : col->Workspaces) RemovePlantToPlantLz(col->GetKey(key, space));
}

void UILogicMode_Lua::RemovePlantToPlantLz(int key) {
  auto plant = as<PlantThing>(Orders::thingAt(key, What::Plant));
  // A plant with bLingPlant set, or of a solid kind, is left standing.
  if (!plant || plant->bLingPlant || !plant->def->Plant) return;
  if (!isSolid(plant->def->Plant->Kind)) ThingMgr::Instance->RemoveThing(plant);
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_lua.inc"
