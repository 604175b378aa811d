/*
 * Decides whether an NPC can act now on an order to eat, drink, rest or take a chosen item. Each
 * CouldBeFind first rules out cases by the state of the order's owner and of the asking NPC, who
 * may be two different people when one cares for the other. The searches for food, water and
 * practice food then go from the bag to the map and write what they found into the order's Params.
 * SourceKind tells how to read the rest: a thing in Source, or a cell in SourceCell.
 */
#include "work/orders/need_commands.h"

#include "defs/enums/npc_specail_flag.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/population/race_def.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/tag_data.h"
#include "things/things_bag.h"
#include "work/enums/time_planning.h"
#include "work/gone.h"
#include "work/toils/toil_on.h"
#include "work/water.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Flag = g_emNpcSpecailFlag;
using Need = g_emNeedType;
static bool gone(Npc* npc) { return !npc || npc->IsCorpse || npc->get_IsDeath(); }

// The race's own tag is fetched once, when the test is built. An item without food data passes
// only if asItIs is false. Food with a tag passes only for the race whose ExtraFoodTag is the
// same, and with asItIs it also needs EatDirectable above 0.
Fn<bool(ItemThing*)> eatableFor(Npc* eater, bool asItIs) {
  return [own = eater->get_Race()->ExtraFoodTag, asItIs](ItemThing* item) {
    auto food = item->def->Item ? item->def->Item->Food.get() : nullptr;
    if (!food) return !asItIs;
    return (food->FoodTag.empty() || food->FoodTag == own) && (!asItIs || food->EatDirectable > 0);
  };
}

static int tagOf(Thing* thing, const Str& tag) { return thing->TagData ? thing->TagData->GetTagLevel(tag) : 0; }

// --- Food ---

ItemThing* CommandEatFood::BetterFood(ItemThing* bagfood, const Str& tag, ItemThing* extrafood, const Str& extratag) {
  if (!bagfood || !extrafood) return bagfood ? bagfood : extrafood;
  // A tie goes to the race's extra food: levels 3 and 3 give extrafood, 4 and 3 give bagfood.
  return tagOf(bagfood, tag) > tagOf(extrafood, extratag) ? bagfood : extrafood;
}

void CommandEatFood::leaveToOthers(Npc* npc) {
  if (Command* food = npc->CheckCommandSingle("EatFood")) food->UnLockAllByOwner(npc);
}

// Level 3 and above eats at any hour. At level 2 a disciple still waits until food is down to 29,
// others eat at once. Below that a worker eats only in the Eat period and at 70 or less, so 70
// passes and 71 does not; other ranks need FLAG_BODYPRACTICE_NEEDFOOD.
bool CommandEatFood::timeToEat(Npc* hungry, int level) const {
  float food = hungry->Needs->GetNeedValue(Need::Food);
  if (level >= 3) return true;
  if (level == 2) return !hungry->get_IsDisciple() || food <= 29;
  if (hungry->Rank != g_emNpcRank::Worker) return hungry->HasSpecialFlag(Flag::FLAG_BODYPRACTICE_NEEDFOOD);
  return SchoolMgr::Instance->GetTimePlanning() == g_emTimePlanning::Eat && food <= 70;
}

bool CommandEatFood::CouldBeFind(Npc* npc) {
  auto hungry = as<Npc>(get_OwnerThing());
  if (gone(hungry)) return false;
  int level = hungry->Needs->GetNeedLevel(Need::Food);
  // Those that are neither of a smart race nor LingShou eat from their own cell, with no search.
  // The Params are written before the level is tested, so they change even when the answer is no.
  if (!hungry->get_IsSmartRace() && !hungry->get_IsLingShou()) {
    set(Param::SourceCell, hungry->Key);
    set(Param::SourceKind, OwnCell);
    return level > 2;
  }
  if (!timeToEat(hungry, level)) return false;
  // Whoever feeds himself must be able to act and not have automatic eating turned off. Somebody
  // else may help only an owner who cannot act or is in FLAG_TREATSLEEP, and not a LingShou.
  if (npc == hungry) {
    if (!npc->get_CanDoAction() || npc->get_NoAutoEat()) return false;
  } else if ((hungry->get_CanDoAction() && !hungry->HasSpecialFlag(Flag::FLAG_TREATSLEEP)) ||
             hungry->get_IsLingShou()) {
    return false;
  }
  Str tag = hungry->get_IsDisciple() && !hungry->CloseDanFrist ? "DiscipleFood" : "Food";
  Str extra = hungry->get_Race()->ExtraFoodTag;
  bool choosy = level < 3;
  // At level 4 the lower bound drops far below zero, so that food with a negative tag level is
  // accepted too.
  int least = level == 4 ? -9999 : 0;
  const auto fits = eatableFor(hungry, choosy);
  auto things = npc->get_map()->Things.get();
  Where where = InBag;
  // Returns the food and reports through where in which place it was found. where is set back to
  // InBag at the start because a failed first search leaves it at OnMap.
  auto search = [&](const Str& tag) {
    auto better = [&](auto&& find) {
      ItemThing* food = find(tag);
      return extra.empty() ? food : BetterFood(food, tag, find(extra), extra);
    };
    where = InBag;
    // Both tags are tried in the bag before the map is searched, so any fitting food in the bag
    // wins over better food on the map.
    ItemThing* food = better([&](const Str& t) { return npc->Bag->FindItemByTag(t, choosy, least, 9999, fits); });
    if (food) return food;
    where = OnMap;
    return better([&](const Str& t) { return things->FindItem(npc, 9999, {}, 0, choosy, t, least, 9999, fits, true); });
  };
  ItemThing* food = search(tag);
  if (!food && !choosy && tag != "Food") food = search("Food");  // a mod's dishes may be meant for workers only
  if (food) {
    set(Param::Source, food);
  } else {
    // Only level 4 falls back to grazing on fertile ground. A key below 1 means that no such cell
    // was found.
    if (level < 4) return false;
    auto fertile = [](TerrainDef* ground, int) { return ground && ground->Fertility > 0; };
    int key = npc->get_map()->Terrain->FindTerrain(npc->Key, fertile, Mode_::OnPos, 0, 50);
    if (key < 1) return false;
    set(Param::SourceCell, key);
    where = Grazing;
  }
  set(Param::SourceKind, where);
  return true;
}

// --- Water: from the bag, a well or tank, the ground, at last from open water ---

bool CommandDrinkWater::CouldBeFind(Npc* npc) {
  auto thirsty = as<Npc>(get_OwnerThing());
  if (gone(thirsty)) return false;
  // A LingShou counts as level 2 whatever its need is, so the level test below does not stop it
  // and it gets only what can be taken as it is.
  int level = thirsty->get_IsLingShou() ? 2 : thirsty->Needs->GetNeedLevel(Need::Water);
  if (level <= 1) return false;
  bool able = thirsty->get_CanDoAction();
  // The thirsty one must be able to act to drink by himself; a helper is accepted only if the
  // owner cannot act or is in FLAG_TREATSLEEP.
  if (npc == thirsty ? !able : able && !thirsty->HasSpecialFlag(Flag::FLAG_TREATSLEEP)) return false;
  const auto fits = eatableFor(thirsty, level == 2);
  bool sorted = level == 2 && !thirsty->get_IsLingShou();
  int least = level == 4 ? -9999 : 0;
  auto map = npc->get_map();
  // Returns true in every case, so that each source below can record itself and end the search in
  // one statement. The order of these statements is the order of preference.
  auto offer = [this](auto param, auto source, Where where) {
    set(param, source);
    set(Param::SourceKind, where);
    return true;
  };
  if (auto item = npc->Bag->FindItemByTag("Water", sorted, least, 9999, fits)) return offer(Param::Source, item, InBag);
  if (auto building = map->Things->FindBuilding(npc, 9999, "Water", {.free = true, .best = true, .test = hasWater}))
    return offer(Param::Source, building, FromBuilding);
  if (auto item = map->Things->FindItem(npc, 9999, {}, 0, sorted, "Water", least, 9999, fits, true))
    return offer(Param::Source, item, OnMap);
  // For an NPC of the player, water cells in the dark do not count.
  bool mine = npc->get_IsPlayerThing();
  auto isWater = [&](TerrainDef* ground, int key) {
    return ground && ground->get_IsWater() && !(mine && map->IsInDark(key, true));
  };
  int key = map->Terrain->FindTerrain(npc->Key, isWater, Mode_::Touch, 0, 25);
  // The key is tested first, so the Params stay as they were when no water is found.
  return key >= 1 && offer(Param::SourceCell, key, OpenWater);
}

// --- Rest ---

bool CommandTakeRest::CouldBeFind(Npc* npc) {
  auto owner = as<Npc>(get_OwnerThing());
  int level = npc->Needs->GetNeedLevel(Need::Rest);
  float rest = npc->Needs->GetNeedValue(Need::Rest);
  // A smart race follows the school's timetable: level 4 rests at any hour, levels 2 and 3 in a
  // None or Sleep period, and below that only workers in a Sleep period with rest at 75 or less. A
  // fight rules out all of them.
  if (owner->get_IsSmartRace()) {
    if (owner->isFighting()) return false;
    if (level >= 4) return true;
    auto plan = SchoolMgr::Instance->GetTimePlanning();
    if (level >= 2) return plan == g_emTimePlanning::None || plan == g_emTimePlanning::Sleep;
    return owner->Rank == g_emNpcRank::Worker && plan == g_emTimePlanning::Sleep && rest <= 75;
  }
  float hour = World::Instance->get_DayHour();
  // Others with little need rest only at night and below 70: with rest at 60 they may at hour 21,
  // but not at hour 12. From level 2 the hour does not matter.
  if (level <= 1 && (rest >= 70 || (hour < 20 && hour > 4))) return false;
  // An elite enemy that guards an area does not rest while its FightBody finds a next target.
  return !owner->get_IsEliteEnemy() || owner->GuardAreaId < 1 ||
         !(owner->FightBody && owner->FightBody->FindNextTarget());
}

bool CommandPracticeFood::CouldBeFind(Npc* npc) {
  auto owner = as<Npc>(get_OwnerThing());
  if (gone(owner) || !owner->get_CanDoAction() || owner->Needs->GetNeedLevel(Need::Practice) < 2) return false;
  // SourceKind is 1 for the bag and 0 for the map. It has to be set before the map search reuses
  // item, as the two cases cannot be told apart afterwards.
  ItemThing* item = npc->Bag->FindItemByTag("PracticeFood", true, 0, 9999);
  set(Param::SourceKind, item ? 1 : 0);
  if (!item) item = npc->get_map()->Things->FindItem(npc, 9999, {}, 0, true, "PracticeFood", 0, 9999, {}, true);
  set(Param::Source, item);
  return item;
}

// --- A given item ---

void CommandEatItem::given(ItemThing* item, bool whole) {
  ItemCommand::given(item);
  Devour = whole;
}

bool CommandEatItem::CheckRemoveAble() {
  auto item = get_item();
  auto owner = as<Npc>(get_OwnerThing());
  return !item || !item->AtG || !owner || owner->IsCorpse || hasLeft(owner);
}

bool CommandEatItem::CouldBeFind(Npc* npc) {
  auto owner = as<Npc>(get_OwnerThing());
  if (!owner || owner->IsCorpse) return false;
  bool able = owner->get_CanDoAction();
  // To eat it himself, the owner needs both water and food above 0. Somebody else can give it only
  // if it is not to be devoured, and a smart owner must be unable to act or in FLAG_TREATSLEEP.
  if (npc == owner) {
    if (!able || !(owner->get_IsSmartRace() || owner->get_IsLingShou())) return false;
    if (owner->Needs->GetNeedValue(Need::Water) <= 0 || owner->Needs->GetNeedValue(Need::Food) <= 0) return false;
  } else if (Devour || owner->get_IsLingShou() ||
             (owner->get_IsSmartRace() && able && !owner->HasSpecialFlag(Flag::FLAG_TREATSLEEP))) {
    return false;
  }
  auto item = get_item();
  return item && item->IsValid && CheckTouchPath(npc, item) > 0;
}

void CommandEatItem::OnFinished(bool did) {
  ItemCommand::OnFinished(did);
  // Looked up after the base class has finished; if the id no longer leads to an item, nothing is
  // noted.
  ItemThing* item = get_item();
  Thing* owner = get_OwnerThing();
  if (did && item && owner && owner->get_IsPlayerThing())
    PlayerNews::note(g_emTreasureBookCountKind::EatItem, 1, {item->def->Name});
}

}  // namespace Tolvaran

#include "work/orders/need_commands.inc"
