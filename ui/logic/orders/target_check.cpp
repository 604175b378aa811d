/*
 * Decides whether the thing or cell under the pointer can be the target of the current order. The
 * check splits by the kind of thing that the mode wants: without a kind the cell is judged along
 * with what lies on it, otherwise the thing itself. Where a cell stands for something on it,
 * take() stores that find in real, so the target may differ from what was pointed at. A refusal
 * either carries a reason for the player or is a bare false, which stays silent.
 */
#include "ui/logic/orders/target_check.h"
#include "assets/tf_mgr.h"
#include "defs/building_data.h"
#include "defs/enums/building_state.h"
#include "defs/enums/collider_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/plant_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/map_touch_cache.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/things_bag.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "work/lock_tool.h"
#include "work/orders/people_commands.h"

namespace Tolvaran::Orders {

using Kind = g_emThingType;

constexpr const char* Unreachable = "地点不可达";

Verdict refuse(const char* why) { return {false, TFMgr::Get(why)}; }

// What lies on a shelf that nobody has reserved
static List<Ref<ItemThing>> offeredOnShelf(int key) {
  auto shelf = buildingAt(key);
  return hasTag(shelf, "ItemShelf") && shelf->Bag && isFree(shelf) ? shelf->Bag->m_lisItems : List<Ref<ItemThing>>();
}

// Mines are plant things too but don't count as growing, so lingSource() has to name them
// separately.
static bool grows(Thing* t) {
  auto kind = t->def->Plant ? t->def->Plant->Kind : g_emPlantKind::None;
  return kind == g_emPlantKind::HighPlant || kind == g_emPlantKind::LowPlant;
}

// The first of the mode's things stands for the whole group. Without things the actor is null, and
// me is meant for actors that are people.
TargetCheck::TargetCheck(UILogicMode_IndividualCommand& mode, int key, Thing* t, bool forList)
    : mode(mode),
      type(mode.Type),
      key(key),
      t(t),
      forList(forList),
      actor(mode.things.Count() ? mode.things[0].get() : nullptr),
      me(as<Npc>(actor)) {}

Verdict TargetCheck::take(Thing* target) {
  real = target;
  return true;
}

Verdict TargetCheck::run() {
  // A hidden thing can be picked from a list during a fight if it lies on an unreserved shelf. On
  // the map it is treated as absent, so the check goes on with the cell alone.
  if (t && t->get_IsHide()) {
    if (forList)
      return GameWatch::Instance()->Mode == g_emGameMode::Fight && offeredOnShelf(key).Contains(as<ItemThing>(t));
    t = nullptr;
  }
  auto kind = mode.GetThingType();
  if (kind == Kind::None) return ofCell();
  // A thing of the wrong kind is refused silently, since merely pointing at it is no mistake worth
  // a message.
  if (!t || t->ThingType != kind) return false;
  if (auto npc = as<Npc>(t)) return ofNpc(*npc);
  if (auto item = as<ItemThing>(t)) return item->get_FreeCount() > 0 ? ofItem(*item) : refuse("没有多余的个数");
  if (auto building = as<BuildingThing>(t)) return ofBuilding(*building);
  return grows(t) && !hasTag(t, "_LittleRock") ? demand(isFree(t), "该植物正在被使用") : false;
}

// --- Cells, and whatever is on them ---

Verdict TargetCheck::ofCell() {
  auto there = buildingAt(key);
  bool walled = there && there->def->ColliderKind == g_emColliderKind::NoPass;
  // Comes before the switch, so a type that seeks a place never reaches the cases below.
  if (seeksPlace(type)) return place();
  switch (type) {
    case Type::MoveNpc:
    case Type::MoveTo:
    case Type::MulMoveTo: return walled || key < 0 ? refuse(Unreachable) : walk();
    case Type::RPG_MoveNPC: return demand(!walled && World::Instance->map->CheckGridWalkAble(key), Unreachable);
    case Type::SYS_MoveItem:
      // The cell must hold no item, and a building there is accepted only if it is a shelf with
      // nothing in it.
      return !thingAt(key, Kind::Item) &&
             (!there || (hasTag(there, "ItemShelf") && there->Bag && there->Bag->m_lisItems.empty()));
    case Type::Attack:
    case Type::MulAttack: return attack();
    case Type::RPG_QuickAtkNpc: {
      auto npc = npcHere();
      bool fair = npc && !npc->get_IsPlayerThing() && !npc->get_IsDeath() &&
                  !npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_GODMODE);
      return fair ? take(npc) : false;
    }
    case Type::YunYang: return nurture();
    case Type::RobItem: return rob();
    case Type::GoFishing: return fishing();
    case Type::AbsorbLing_Thing: return lingSource();
    case Type::MakeSoulCrystal: return soulCrystal();
    default: return true;
  }
}

// To cultivate there
Verdict TargetCheck::place() {
  auto building = buildingAt(key);
  if (!building) return demand(!World::Instance->map->IsInDark(key, true) && canReach(actor, key, true), Unreachable);
  // Someone already inside the building may stay even if it is reserved or full. Anyone else needs
  // it unreserved and with a work space left.
  bool room = (me && me->InBuilding == building) || (isFree(building) && building->CheckWorkSpace(true) > 0);
  return room && hasTag(building, "Practice") && building->GetWalkAbleTouchGrid(actor) > 0
             ? take(building)
             : refuse("不适合或者已被占用");
}

Verdict TargetCheck::walk() {
  constexpr int StandSearch = 5;
  auto& map = *World::Instance->map;
  auto& grid = *GridMgr::Inst;
  // A blocked cell is still accepted if the actor can reach one near it. The callback returns
  // false at the first such cell, which cuts the search short, and the negation turns that into a
  // yes.
  if (!map.CheckGridWalkAble(key))
    return demand(!grid.DoAroundKey(key, StandSearch, [&](int, int near) { return !canReach(actor, near); }),
                  Unreachable);
  // Outside a fight, or when a group moves, a walkable cell is enough. Otherwise the cell must
  // also share its path flag with the middle of the map or with the actor, so a cut-off pocket is
  // refused.
  if (World::Instance->GameMode != g_emGameMode::Fight || type == Type::MulMoveTo) return true;
  auto joined = [&](int other) { return map.pathTouch->GetFlag(key) == map.pathTouch->GetFlag(other); };
  return demand(joined(grid.P2Key(grid.Size / 2, grid.Size / 2)) || joined(actor->Key), Unreachable);
}

// Open water with a place to stand two cells away
Verdict TargetCheck::fishing() {
  auto& map = *World::Instance->map;
  auto at = [&](int dx, int dy) {
    return GridMgr::Inst->Pos2Grid(GridMgr::Inst->Grid2Pos(key) + Vec3(float(dx), float(dy)));
  };
  auto water = [&](int dx, int dy) {
    // A cell beyond the map counts as no water, so its terrain is never asked for.
    auto terrain = map.CheckKeyVaild(at(dx, dy)) ? map.Terrain->GetTerrain(at(dx, dy)) : nullptr;
    return terrain && terrain->get_IsWater();
  };
  auto bank = [&](int dx, int dy) { return canReach(actor, at(dx, dy), true); };
  if (auto mark = thingAt(key, Kind::CMD); mark && !isFree(mark)) return refuse("此处已经有人占用，无法垂钓");
  // Water must continue along both axes, so a channel one cell wide doesn't do. Water at (0,0),
  // (1,0) and (0,-1) with a reachable bank at (-2,0) passes.
  return water(0, 0) && (water(-1, 0) || water(1, 0)) && (water(0, -1) || water(0, 1)) &&
         (bank(-2, 0) || bank(2, 0) || bank(0, -2) || bank(0, 2));
}

Npc* TargetCheck::npcHere() {
  // A given thing that isn't a person yields null, without a search around the cell for someone
  // else.
  return t ? as<Npc>(t) : GameUlt::GetAttackTargetByPos2(GridMgr::Inst->Grid2Pos(key), actor);
}

Verdict TargetCheck::attack() {
  // A person comes before a building. One who can't be attacked doesn't end the check, as the
  // building in the same cell may still do.
  if (auto npc = npcHere(); npc && attackable(*npc)) return take(npc);
  auto building = t ? as<BuildingThing>(t) : buildingAt(key);
  if (building && building->get_IsSelectAble() && building->def->Building->NoFight < 1 &&
      building->CheckWorkingAfterPutdown())
    return take(building);
  return refuse("该对象不能被攻击");
}

Verdict TargetCheck::nurture() {
  auto plant = as<PlantThing>(actor);
  if (!World::Instance->map->IsInDark(key, true))
    for (auto kind : {Kind::Npc, Kind::Item})
      if (auto food = t ? t : thingAt(key, kind); food && food->ThingType == kind && plant->CanYunYang(food))
        return take(food);
  return refuse("无法蕴养");
}

Verdict TargetCheck::rob() {
  // Orders to rob that are still waiting count as filled cells: with 3 cells free and 3 such
  // orders, a fourth is refused.
  if (me->GetBagCellFree() <= me->CheckCommand("RobItem").Count()) return refuse("背包格已满");
  if (auto item = as<ItemThing>(t ? t : thingAt(key, Kind::Item))) {
    // The stack must be wholly unreserved. With 4 of 5 free it is locked, even though something
    // could be taken.
    if (item->get_FreeCount() == item->Count) return take(item);
    auto takesIt = [item](Command* order) { return as<CommandRobItem>(order)->ItemId == item->ID; };
    // An order that was given this moment needs no complaint.
    return std::ranges::any_of(me->CheckCommand("RobItem"), takesIt) ? false : refuse("物品被锁定");
  }
  // Without a loose item in the cell the shelf becomes the target, not one of the items on it.
  return offeredOnShelf(key).Count() ? take(buildingAt(key)) : false;
}

Verdict TargetCheck::lingSource() {
  auto& map = *World::Instance->map;
  Thing* source = buildingAt(key);
  bool reachable = source && source->GetWalkAbleTouchGrid(actor) > 0;
  if (!source) {
    source = thingAt(key, Kind::Plant);
    if (!source || !(grows(source) || (source->def->Plant && source->def->Plant->Kind == g_emPlantKind::Mine)))
      return false;
    // Plants have no cells of their own to touch from, unlike the building above, so a path to the
    // cell's edge is looked for instead.
    reachable = !map.IsInDark(key) && map.CheckPath(actor, key, g_emPathEndMode::Touch) >= 1;
  }
  if (!reachable) return refuse(Unreachable);
  return source->get_LingV() > 0 ? take(source) : refuse("该物体没有灵气");
}

Verdict TargetCheck::soulCrystal() {
  if (auto npc = npcHere()) {
    // An empty text means that nothing speaks against it. A person's verdict is final, and things
    // in the same cell aren't considered after it.
    Str against = CheckNpcSoulCrystal(npc, actor);
    return against.empty() ? take(npc) : Verdict(false, against);
  }
  Thing* thing = t;
  // A given thing skips the search. Otherwise the first one found decides, with buildings before
  // plants and plants before items.
  for (auto kind : {Kind::Building, Kind::Plant, Kind::Item})
    if (!thing) thing = thingAt(key, kind);
  if (!thing) return false;
  return TongLingMgr::Instance->IsJingGuai(thing->ID) ? take(thing) : refuse("该对象不能被凝珀");
}

// --- Buildings ---

Verdict TargetCheck::ofBuilding(BuildingThing& building) {
  // Separates two refusals: a building without the tag is unfit for good, while a fitting one that
  // is occupied, not working or without a work space is reported as busy.
  auto use = [&](const char* tag, const char* unfit, bool idle) {
    if (!building.IsValid || !hasTag(&building, tag)) return refuse(unfit);
    return demand(
        idle && building.get_BuildingState() == g_emBuildingState::Working && building.CheckWorkSpace(true) > 0,
        "该建筑正忙");
  };
  auto tasks = building.ProduceMachine.get();
  switch (type) {
    // Refining dan needs an empty task list, whereas the next case is content with a building that
    // can produce at all.
    case Type::RefiningDan: return use("RefiningDan", "不能用来炼丹", tasks && tasks->GetTaskCount() == 0);
    case Type::RefiningFabao2: return use("Refining", "不能用来炼宝", tasks);
    case Type::Bury: return use("Bury", "不能用来埋葬", isFree(&building));
    default: return shelf(building);
  }
}

Verdict TargetCheck::shelf(BuildingThing& building) {
  // Kept in a member so that the caller can tell having nothing left to place from a shelf that
  // doesn't suit.
  exhausted = notYetOnShelves(actor) < 1;
  if (exhausted) return refuse("没有多余的个数");
  if (!building.CheckWorkingAfterPutdown()) return false;
  if (!hasTag(&building, "ItemShelf") || !building.Bag) return refuse("不能放置在此处");
  // Two carrying orders at a time are the limit for one shelf.
  if (building.CheckCommand("BagCarryItem").Count() >= 2) return false;
  return {true, TFMgr::Get("放置物品到置物台")};
}

}  // namespace Tolvaran::Orders
