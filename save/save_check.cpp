#include "save/save_check.h"

#include <unordered_map>
#include <unordered_set>

#include "core/json/lost_names.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "game/world.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "save/records/sl_cmds.h"
#include "save/records/sl_game.h"
#include "save/records/sl_modifiers.h"
#include "save/records/sl_rpg_map.h"
#include "save/records/sl_things.h"
#include "save/records/sl_world.h"
#include "save/save_head.h"
#include "save/save_losses.h"
#include "story/modifiers/modifier_base.h"
#include "things/thing_kinds.h"
#include "work/lock_tool.h"
#include "work/orders/command.h"
#include "world/sect_tasks/school_task_data.h"

namespace Tolvaran {

namespace {

void need(bool given, std::string_view what) {
  if (!given) throw std::runtime_error("the save lacks " + std::string(what));
}

// The lists and tables of records have no gaps. Among the game's own objects some have them: an auction's list of
// bidders has null for the player.
bool hasNoGaps(const Class& c) {
  return c.name.starts_with("Tolvaran.SaveLoad.") || &c == WeatherMapData::classInfo() ||
         &c == SchoolTaskData::classInfo();
}

// In some lists of storage slots and walls each entry belongs to what stands at the same place in another list. Their
// loader passes over gaps.
bool standsByItsPlace(const Type& list, const Class& held) {
  return list.kind == Kind::List && (held.shortName().starts_with("SL_Compress") || &held == LockTool::classInfo());
}

// Takes out what couldn't be read. Only a save may lack something: the rest of it plays on.
void closeGaps(Container& c, const Class& held, const char* name) {
  need(LostNames::listening, std::string("an entry of ") + name);
  if (!LostNames::hasAny(held.shortName())) LostNames::note(held.shortName(), held.shortName());
  SaveLosses::some = true;
  const void* key;
  void* place;
  if (c.type->kind == Kind::Dict) {
    for (size_t at = 0; c.next(at, key, place);)
      if (!load(*c.type->element, place).counted()) c.remove(key);
    return;
  }
  std::vector<Value> there;
  for (size_t at = 0; c.next(at, key, place);)
    if (Value element = load(*c.type->element, place); element.counted()) there.push_back(element);
  c.clear();
  for (auto& element : there) store(*c.type->element, c.add(nullptr), element);
}

void checkGaps(const Type& type, Object* o, const char* name, std::unordered_set<Object*>& seen, bool whole = false) {
  if (!o) return;
  if (type.kind == Kind::Object) {
    if (dynamic_cast<DefBase*>(o) || !seen.insert(o).second) return;
    if (auto lock = as<LockTool>(o)) lock->Fix();
    const bool noGaps = hasNoGaps(*o->getClass());
    for (auto& member : o->getClass()->saved)
      if (member.field && isCounted(member.type->kind))
        checkGaps(*member.type, member.get(o).counted(), member.name, seen, noGaps);
  } else if (type.kind != Kind::Func && type.element && isCounted(type.element->kind)) {
    const Class* held = type.element->getClass();
    const bool needed = whole && held && !standsByItsPlace(*static_cast<Container*>(o)->type, *held);
    bool gaps = false;
    const void* key;
    void* place;
    for (size_t at = 0; static_cast<Container*>(o)->next(at, key, place);) {
      Object* element = load(*type.element, place).counted();
      gaps |= needed && !element;
      checkGaps(*type.element, element, name, seen, whole);
    }
    if (gaps) closeGaps(*static_cast<Container*>(o), *held, name);
  }
}

void checkThings(SL_Things& saved, int cells) {
  auto isOutside = [cells](int key) { return key < 0 || key >= cells; };
  // A script can make anything of a thing. Who has saved since then still has the rest.
  saved.Things.RemoveAll([&](auto& thing) {
    if (thing->AtG && isOutside(thing->Key)) thing->Key = thing->LastWalkable;
    auto npc = as<Npc>(thing);
    if (fitsItsKind(*thing) && (!npc || isWhole(*npc)) && !(thing->AtG && isOutside(thing->Key))) return false;
    if (npc && !npc->AtG && !npc->FightBody) return true;  // had just left: older saves hold such people
    LostNames::note("ThingDef", thing->def->Name.sv());
    return SaveLosses::some = true;
  });
  for (auto& plants : {saved.SmallPlants, saved.SmallHides})
    for (auto& [name, keys] : plants) {
      std::unordered_map<int, int> inCell;  // thousands in one would take minutes to give way to one another
      keys.RemoveAll([&](int key) { return isOutside(key) || ++inCell[key] > 10; });
    }
}

}  // namespace

void checkRecord(Object* record) {
  std::unordered_set<Object*> seen;
  checkGaps(typeOf<Ref<Object>>, record, "a record", seen);
}

bool isWhole(Npc& npc) {
  NpcPropertyMgr* self = npc.PropertyMgr;
  return npc.def && npc.Bag && npc.FightBody && npc.JobEngine && self && self->BaseData && self->SkillData &&
         self->Practice;
}

constexpr int LargestSide = 512;
void checkMapSize(int side) { need(side >= 1 && side <= LargestSide, "the size of its map"); }

static void checkOrders(SL_CMDs& saved) {
  for (auto& order : saved.CMDs) {
    need(order->m_cLock, "the lock of an order");
    if (order->m_cKey < 0 || order->m_cKey >= LargestSide * LargestSide) order->m_cKey = 0;  // that of its thing counts
  }
}

// A script can set the clock so far off that it stands still, or that no time fits into it any more.
static void checkClock(World& clock, double mostDays) {
  const auto isPossible = [mostDays](double days) { return days >= 0 && days <= mostDays; };
  const double passed = clock.TolSecondD / DaySeconds;
  if (!isPossible(clock.DayCount)) clock.DayCount = isPossible(passed) ? int(passed) : 0;
  if (!isPossible(passed)) clock.TolSecondD = clock.DayCount * double(DaySeconds);  // else a script may count days anew
  clock.YearDayCount = std::max(clock.YearDayCount, 0);
  clock.YearCount = std::max(clock.YearCount, 0);
  clock.DaySecond = std::clamp(clock.DaySecond, 0.f, DaySeconds);
  clock.TolSecondTemp = std::clamp(clock.TolSecondTemp, 0.f, 1.f);
}

// Whoever comes home has his effects with the numbers that they have there, and the sect goes on from the highest.
static void checkNumbers(SL_MODIFIERS& saved) {
  const auto isPossible = [](int number) { return number >= 0 && number <= 1'000'000'000; };
  need(isPossible(saved.id), "room for the numbers of its effects");
  for (auto& [id, modifier] : saved.data)
    need(isPossible(id) && isPossible(modifier->ID), "room for the numbers of its effects");
}

void checkMap(SL_RPGMap* map, int side) {
  need(map && map->Things && map->Areas && map->cmds && map->world && map->world->map, "a part of its map");
  need(map->world->map->Size == side, "the size that is given");
  checkClock(*map->world, 10'000);  // the party's times, which go by it there, are told to half a second then
  SaveLosses::drop(*map->Things, *map->cmds, nullptr);
  checkRecord(map);
  if (map->Modifiers) checkNumbers(*map->Modifiers);
  checkOrders(*map->cmds);
  checkThings(*map->Things, side * side);
}

void checkSave(SL_GAME* game) {
  need(game && game->World && game->World->world, "its world");
  SL_World& saved = *game->World;
  need(saved.world->map, "its map");
  need(saved.world->Weather, "its weather");
  need(saved.world->Warehouse, "its stores");
  need(saved.thing, "its things");
  need(saved.areas, "its areas");
  need(saved.cmds, "its orders");
  saved.world->GameMode = modeOfSave(saved.world->GameMode);
  checkClock(*saved.world, 1'000'000);  // nobody plays so long
  SaveLosses::drop(*saved.thing, *saved.cmds, game->Jobs);
  checkRecord(game);
  checkOrders(*saved.cmds);
  checkThings(*saved.thing, saved.world->map->Size * saved.world->map->Size);
}

}  // namespace Tolvaran
