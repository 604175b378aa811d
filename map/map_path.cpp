// Ways over the map.
#include "defs/area_type_def.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "map/a_star_utils.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/effect_map_data.h"
#include "map/enums/path_end_mode.h"
#include "map/floyd_fix.h"
#include "map/map.h"
#include "map/map_touch_cache.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/space_thing.h"
#include "work/lock_tool.h"

namespace Tolvaran {

using enum g_emPathEndMode;

constexpr size_t RememberedSteps = 25;

// The fog grid is used only if the caller asks for fog and fog isn't switched off. touch() chooses
// by the same test, so regions and costs belong to the same grid.
AStarUtils& Map::grid(bool fog) const { return fog && !isFogOff() ? *FogAstar : *Astar; }
MapTouchCache& Map::touch(bool fog) const { return fog && !isFogOff() ? *pathTouchFog : *pathTouch; }

// Adds to the cost, so a caller takes its share back by passing the negative value. Both grids get
// the change, but each cache is cleared only if setCost reports true for its own grid.
void Map::AddNodeWalkCost(int key, int value) {
  if (value == 0 || !Astar->exists(key)) return;
  if (Astar->setCost(key, Astar->cost(key) + value)) pathTouch->Clear();
  if (FogAstar->setCost(key, FogAstar->cost(key) + value)) pathTouchFog->Clear();
}

int Map::GetNodeWalkCost(int key, bool isfog) const {
  AStarUtils& cells = grid(isfog);
  return cells.exists(key) ? cells.cost(key) : 0;
}
bool Map::CheckGridWalkAble(int key, bool fogpath) const { return grid(fogpath).walkable(key); }
bool Map::CheckDatakeyWalkAble(int key) const { return Astar->walkable(key); }
bool Map::CheckDatakeyWalkAbleFog(int key) const { return FogAstar->walkable(key); }
int Map::CheckKeyLinkCount(int key) const { return Astar->exists(key) ? Astar->linkCount(key) : 0; }

// Keeps the latest 25 cells and drops the oldest at the 26th. Repeats stay in, so a cell walked
// often is drawn more often as a home in GetWalkableAround.
void Map::AddWalkAbleCache(int key) {
  auto& steps = WalkAbleCache.items();
  steps.push_back(key);
  if (steps.size() > RememberedSteps) steps.erase(steps.begin());
}

// In a fight only about half the paths are straightened, elsewhere all that ask for it, and none
// while loading.
static bool straightens(bool floyd) {
  return floyd && !isLoading() && (World::Instance->GameMode != g_emGameMode::Fight || World::RandomRate(0.5f));
}

// Null means that there is no way; an empty list that is not null means that one is there already,
// or, with justtouch, that the target can be reached.
List<int> Map::PathFind(int okey, int tkey, bool justtouch, bool fogpath, const PathStop& StopFun, bool floyd,
                        bool free) {
  if (okey == tkey) return List<int>::make();
  static const List<int> reachable = List<int>::make();
  MapTouchCache& regions = touch(fogpath);
  // While a clear is pending the flags may be out of date and could refuse a way that has just
  // opened, so a real search then leaves the answer to the grid. A justtouch query has only the
  // flags to go by.
  bool known = justtouch || regions.upToDate();
  if (known && !regions.CheckPathable(okey, tkey)) return nullptr;
  if (justtouch) return reachable;
  AStarUtils& cells = grid(fogpath);
  List<int> path = cells.FindGridPath(okey, tkey, StopFun);
  if (path.empty()) return nullptr;
  return !free && straightens(floyd) ? FloydFix::Floyd(path, cells) : path;
}

// From where it stands, or from the last cell on which it could.
static int origin(Map* map, Npc* npc, bool fogpath) {
  return map->CheckGridWalkAble(npc->Key, fogpath) ? npc->Key : npc->LastWalkable;
}

// With Opposite the search runs from the target to the npc, and the result is turned round so that
// it still leads to the target.
List<int> Map::PathFind(Npc* npc, int tkey, bool justtouch, bool fogpath, const PathStop& StopFun, bool floyd,
                        bool Opposite) {
  int start = origin(this, npc, fogpath);
  bool free = npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_FREEPATH);
  if (justtouch) return PathFind(start, tkey, true, fogpath);
  if (!Opposite) {
    List<int> path = PathFind(start, tkey, false, fogpath, StopFun, floyd, free);
    // An npc on a blocked cell first steps back to the last walkable one. Standing on 500 with 501
    // as start and as target, it gets the path 501.
    if (path && start != npc->Key) path.Insert(0, start);
    return path;
  }
  // Searched from the target, and turned round.
  List<int> path = PathFind(tkey, start, false, fogpath, StopFun, false, free);
  if (!path) return nullptr;
  path.Reverse();
  // If the search from 9 to 6 gave 8, 7, 6, turning it round gives 6, 7, 8. The start is dropped
  // and the target added: 7, 8, 9.
  if (!path.empty()) path.RemoveAt(0);
  if (path.empty() || path.last() != tkey) path.Add(tkey);
  bool stepsBack = start != npc->Key;
  if (straightens(floyd)) {
    // Straightening has to know where the way begins, so the start is put in front and taken out
    // again unless the npc must step back to it.
    path.Insert(0, start);
    FloydFix::Floyd(path, grid(fogpath));
    if (!stepsBack) path.RemoveAt(0);
  } else if (stepsBack) {
    path.Insert(0, start);
  }
  return path;
}

// --- Whether, and where, one can get to something ---

static float crowded(Map* map, int okey, int key) {
  // Lower is better. A squared distance of 9 and a cost of 1 score 10, and a lock of 2 makes that
  // 30.
  int lock = int(map->Effect->GetEffect(key, g_emMapEffectKind::MoveLock, 0));
  return float((GridMgr::Inst->sqrDistance(okey, key) + map->GetNodeWalkCost(key)) * (lock + 1));
}

// Returns the cell to walk to, or 0 if there is none. The target itself may be blocked in the
// touch modes, since a cell beside it will do.
int Map::CheckPath(int okey, int tkey, g_emPathEndMode mode, bool nearest, bool fogpath) {
  if (!KeyVaild(okey) || !KeyVaild(tkey)) return 0;
  if (okey == tkey) return tkey;
  MapTouchCache& regions = touch(fogpath);
  AStarUtils& cells = grid(fogpath);
  if (mode == OnPos) {
    bool open = cells.walkable(tkey) && cells.linkCount(tkey) > 0;
    return open && regions.CheckPathable(okey, tkey) ? tkey : 0;
  }
  if (mode != Touch && mode != TouchOnly && mode != AroundTouchOnly) return 0;

  int best = 0;
  float bestScore = std::numeric_limits<float>::max();
  // Without nearest the first reachable cell ends the search. With nearest it returns false even
  // after noting a cell, so that the rest are compared too. The cell one stands on wins at once.
  auto consider = [&](int key) {  // true: good enough
    if (key != okey && !regions.CheckPathable(okey, key)) return false;
    if (!nearest || key == okey) {
      best = key;
      return true;
    }
    if (float score = crowded(this, okey, key); score < bestScore) {
      best = key;
      bestScore = score;
    }
    return false;
  };
  // Worked out here: thousands of goals are looked at in a row, and lists of neighbours would have to come from memory.
  const int x = tkey % Size, y = tkey / Size;
  // any_of stops at the first cell that consider accepts, so the order of the offsets decides
  // which one is taken.
  auto considerBeside = [&](std::initializer_list<std::pair<int, int>> offsets) {
    return std::ranges::any_of(offsets, [&](auto& offset) {
      int key = GridMgr::Inst->P2Key(x + offset.first, y + offset.second);
      return key > 0 && consider(key);
    });
  };
  if (mode != AroundTouchOnly) {
    // Straight neighbours come before diagonal ones. Diagonals count only if these, and in Touch
    // mode the target itself, gave nothing, or if the mode is AroundTouchOnly.
    if (considerBeside({{0, -1}, {-1, 0}, {1, 0}, {0, 1}})) return best;
    if (mode == Touch && consider(tkey)) return best;
    // Needed for nearest, where the calls above return false although best may be set.
    if (best) return best;
  }
  considerBeside({{-1, 1}, {-1, -1}, {1, 1}, {1, -1}});
  return best;
}

int Map::CheckPath(Npc* npc, int tkey, g_emPathEndMode mode, bool nearest, bool fogpath, bool flycross) {
  if (tkey < 1) return 0;
  int start = npc->InBuilding ? npc->LastWalkable : origin(this, npc, false);
  int found = CheckPath(start, tkey, mode, nearest, fogpath);
  // Crossing is the last resort: only if walking failed, the caller allows it, and the npc is in
  // no room and can fly or jump.
  if (found >= 1 || !flycross || npc->AtRoom || !(npc->get_CanFly() || npc->get_CanJump())) return found;
  // Across whatever is in the way, but not into a closed room.
  AreaRoom* room = AreaMgr::Instance ? AreaMgr::Instance->roomAt(tkey) : nullptr;
  if (room && !room->get_IsConnected()) return found;
  // Nobody can land on a blocked target. Modes that need the cell itself fail; the others get a
  // walkable cell next to it.
  if (!CheckDatakeyWalkAble(tkey)) return mode == OnPos || mode == Immediately ? 0 : GetWalkableAround(tkey, 1, true);
  if (World && World->GameMode != g_emGameMode::Fight) return tkey;
  int region = pathTouch->GetFlag(tkey);  // back to where the party arrived, or within his own part of the map
  return region == pathTouch->GetFlag(BornCenter) || region == pathTouch->GetFlag(npc->Key) ? tkey : 0;
}

int Map::CheckPath(Thing* t, int tkey, g_emPathEndMode mode, bool nearest, bool fogpath) {
  if (t->ThingType == g_emThingType::Npc) return CheckPath(as<Npc>(t), tkey, mode, nearest, fogpath);
  return CheckPath(t->Key, tkey, mode, nearest, fogpath);
}

// The first reachable cell near the target without a MoveLock is taken. Locked ones are only
// scored meanwhile, and the best of them is used if no other turns up.
int Map::GetWalkAbleTouchGrid(int okey, int tkey, bool fogfind) {
  int best = 0;
  float bestScore = std::numeric_limits<float>::max();
  GridMgr::Inst->DoAroundKey(tkey, 5, [&](int, int key) {
    if (key == tkey || !KeyVaild(key) || !CheckDatakeyWalkAble(key) || !CheckPath(okey, key, OnPos, {.seen = fogfind}))
      return true;
    if (Effect->GetEffect(key, g_emMapEffectKind::MoveLock, 0) == 0) {
      best = key;
      return false;
    }
    if (float score = crowded(this, okey, key); score < bestScore) {
      best = key;
      bestScore = score;
    }
    return true;
  });
  return best;
}

// Returns the first fitting cell on the way outwards, or 0. The ring begins beyond br and is r
// wide.
int Map::GetWalkableAround(int okey, int r, bool noself, int br, const KeyTest& Con) {
  if (!noself && CheckDatakeyWalkAble(okey) && (!Con || Con(okey))) return okey;
  // Cells with a lower index are passed over: if cellsWithin(br) is 9, the indexes 0 to 7 are
  // skipped.
  int begin = GridMgr::Inst->cellsWithin(br) - 1, found = 0;
  // Where they walked last may be water by now, and nothing leads there.
  std::vector<int> homes;
  std::ranges::copy_if(WalkAbleCache, std::back_inserter(homes), [&](int key) { return CheckDatakeyWalkAble(key); });
  GridMgr::Inst->DoAroundKey(okey, r == 0 ? 0 : r + br, [&](int i, int key) {
    if (i < begin || (noself && key == okey) || !CheckDatakeyWalkAble(key) || (Con && !Con(key))) return true;
    // A candidate must lead to one of the cells walked lately, drawn anew each time, so that
    // nobody is put on a cut-off patch. With no such cell left, walkable is enough.
    if (!homes.empty()) {
      int home = homes[World::RandomRange(0, int(homes.size()))];
      if (!CheckPath(key, home, OnPos, {.seen = false})) return true;
    }
    found = key;
    return false;
  });
  return found;
}

// Unlike GetWalkableAround it gathers all fitting cells before drawing, so near and far are
// equally likely. It doesn't test whether they can be reached.
int Map::GetRandomGrid(int okey, int r, int br, bool walkable, int def, const KeyTest& Con) {
  int begin = GridMgr::Inst->cellsWithin(br) - 1;
  std::vector<int> keys;
  GridMgr::Inst->DoAroundKey(okey, r == 0 ? 0 : r + br, [&](int i, int key) {
    if (i >= begin && (!walkable || CheckDatakeyWalkAble(key)) && (!Con || Con(key))) keys.push_back(key);
    return true;
  });
  return keys.empty() ? def : keys[World::RandomRange(0, int(keys.size()))];
}

int Map::GetFreeKey(int key, int r, bool noself) { return Things->GetFreeGird(key, r, noself); }

// --- What may be put down ---

bool Map::CheckDropWater(int key) const { return KeyVaild(key) && GetNodeWalkCost(key, true) < 102; }

bool Map::GirdCanDrop(int node, int count, ThingDef* t, bool dispersed, Thing* curthing) {
  if (!KeyVaild(node) || !CheckDatakeyWalkAble(node) || Things->GetThingAtGrid(node, g_emThingType::Building))
    return false;
  Thing* plant = Things->GetThingAtGrid(node, g_emThingType::Plant);
  if (plant && plant->def->Plant->Kind == g_emPlantKind::Mine) return false;
  if (auto slot = as<SpaceThing>(Things->GetThingAtGrid(node, g_emThingType::Space))) {
    AreaBase* area = slot->get_ParentArea();
    if (area && area->def && area->def->IsStorage > 0) {
      // The whole count must fit: 5 pieces are refused where 4 are free.
      if (slot->Lock->get_FreeCount() < count) return false;
      if (ThingDef* locked = slot->get_LockThingDef()) {
        // A slot locked to a kind takes only that kind, and only if something lies there already
        // and the goods aren't dispersed.
        if (locked != t || dispersed || !slot->get_CurThing()) return false;
      }
      if (Thing* held = slot->get_CurThing(); held && !held->get_CanStack()) return false;
    }
  }
  Thing* item = Things->GetThingAtGrid(node, g_emThingType::Item);
  // An empty cell takes anything. Otherwise what lies there must stack, and so must curthing if
  // one is given.
  return !item || (item->get_CanStack() && (!curthing || curthing->get_CanStack()));
}

}  // namespace Tolvaran
