// Random choices among the definitions.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/enums/season.h"
#include "npc/enums/prestige_rank.h"
#include "npc/population/noted_lists.h"
#include "practice/random_gongs/text_name.h"
#include "things/buildings/fengshui_item_special.h"
#include "things/enums/room_kind.h"
#include "things/item_thing.h"
#include "things/items_of_game.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// The first that passes, from a random place on and round the end. Noted ones may be gone.
template <class Test>
static Str anyOf(const List<Str>& names, GMathUtl::RandomType t, const Test& test) {
  // An empty list ends here before any random number is taken, so it leaves the stream t where it
  // was.
  int count = names.Count();
  if (count == 0) return nullptr;
  // Looked up once for the whole search. ContainsKey has to come before GetDef and the test,
  // because a noted name need not have a definition.
  const auto items = ThingMgr::s_mapThingDefs.get(int(g_emThingType::Item));
  // The upper end of RandomRange is left out, so start runs from 0 to count - 1. With five names
  // and start 3 the loop visits 3, 4, 0, 1, 2. A name that follows rejected ones is also reached
  // from their places, so the chances are even only when all pass.
  int start = World::RandomRange(1, count + 1, t) - 1;
  for (int i = 0; i < count; ++i)
    if (Str name = names[(start + i) % count];
        items.ContainsKey(name) && test(ThingMgr::Instance->GetDef(g_emThingType::Item, name)))
      return name;
  // Reached after one full round in which each name lacked a definition or failed the test.
  return nullptr;
}

// If there is none between these rates, any will do.
template <class Rate>
static Str anyOf(const List<Str>& names, GMathUtl::RandomType t, int least, int most, const Rate& rateOf) {
  // Limits of 0 and 12 or wider count as no limit and skip the search by rate, while 3 to 5 runs
  // it first.
  if (least > 0 || most < 12) {
    Str name = anyOf(names, t, [&](ThingDef* def) { return least <= rateOf(def) && rateOf(def) <= most; });
    if (!name.isNull()) return name;
  }
  // This search draws a new start, so a failed search by rate takes two numbers from t. It doesn't
  // ask for the rate, so a name rated -1 can come out of it.
  return anyOf(names, t, [](auto) { return true; });
}

// Gives -1 to items marked NotRandom, which is below any least of 0 or more, so a search by rate
// passes over them. A definition without item data keeps its plain Rate.
static int rateToDraw(ThingDef* def) { return !def->Item || def->Item->NotRandom == 0 ? def->Rate : -1; }

// Prefers the names noted for the label and turns to the current label map only if nothing is
// noted for it.
static List<Str> itemsOf(g_emItemLable label) {
  const auto* noted = NotedLists::ratesOf(label);
  return noted ? noted->Keys() : ThingMgr::mapLable2ItemName.get(label);
}

// Makes the key under which materials are noted, such as "Materials/7" for a label with the number
// 7. Both addItems and RandomStuffItemDefname build it here, so the two have to keep using the
// same form.
static Str listOfMaterials(g_emItemLable label) { return formatText("Materials/{0}", int(label)); }

// Notes the rates of items by label and the names of materials by list. With withoutMods set, only
// names found in itemsOfGame are taken.
void NotedLists::addItems(bool withoutMods) {
  const auto counts = [&](const Str& name) { return !withoutMods || itemsOfGame.Contains(name); };
  for (auto& [label, items] : ThingMgr::mapLable2ItemName) {
    // A label that is already noted keeps its rates, so a second call doesn't change them.
    if (itemRates.ContainsKey(label)) continue;
    // The entry is made before the names are looked at, so a label is noted even when none of its
    // names count.
    auto& rates = itemRates[label] = Dict<Str, int>::make();
    for (auto& name : items)
      if (counts(name)) rates[name] = rateToDraw(ThingMgr::Instance->GetDef(g_emThingType::Item, name));
  }
  // The materials are captured by a name of their own, since a structured binding can't be
  // captured directly under every language standard.
  for (auto& [label, materials] : ThingMgr::mapLable2StuffItemName)
    add(listOfMaterials(label), [&, &materials = materials] {
      // The names are removed from a copy, so that the list in mapLable2StuffItemName keeps its
      // length.
      auto noted = materials.copy();
      noted.RemoveAll([&](auto& name) { return !counts(name); });
      return noted;
    });
}

// Names and rates come from the same source: if the label is noted, both are the noted ones,
// otherwise both come from the current definitions.
Str ThingMgr::RandomItemDefname(g_emItemLable lable, int minr, int maxr, RandomType t) {
  const auto* noted = NotedLists::ratesOf(lable);
  return anyOf(itemsOf(lable), t, minr, maxr,
               [&](ThingDef* def) { return noted ? noted->get(def->Name) : rateToDraw(def); });
}

// Materials are judged by their plain Rate, so NotRandom has no say here, unlike in
// RandomItemDefname.
Str ThingMgr::RandomStuffItemDefname(g_emItemLable lable, int minrate, int maxrate, RandomType rt) {
  return anyOf(NotedLists::of(listOfMaterials(lable), mapLable2StuffItemName.get(lable)), rt, minrate, maxrate,
               [](ThingDef* def) { return def->Rate; });
}

Str ThingMgr::RandomClothDefname(g_emItemLable lable, g_emSeason sesson) {
  // This is the search without a fallback: if no garment suits the season, the result is null.
  return anyOf(itemsOf(lable), {}, [&](ThingDef* def) {
    if (!def->Item || !def->Item->Equip || def->Item->NotRandom >= 1 || def->OtherWorld >= 1) return false;
    EquipData& equip = *def->Item->Equip;
    // The seasons overlap. A garment with TemperatureMinAdd -5 and TemperatureMaxAdd 3 passes for
    // winter (-5 <= -4), for summer (3 >= 2) and for the rest of the year (3 < 4 and -5 > -6).
    if (sesson == g_emSeason::Winter) return equip.TemperatureMinAdd <= -4;
    if (sesson == g_emSeason::Summer) return equip.TemperatureMaxAdd >= 2;
    return equip.TemperatureMaxAdd < 4 && equip.TemperatureMinAdd > -6;
  });
}

Str ThingMgr::RandomItemDefname() {
  // Ten draws at most, each from the full list, so null can come back even though suitable items
  // exist. Callers have to expect it.
  for (int tries = 0; tries < 10 && !s_AllItemNames.empty(); ++tries) {
    Str name = s_AllItemNames[World::RandomRange(0, s_AllItemNames.Count())];
    ThingDef* def = GetDef(g_emThingType::Item, name);
    // Only names that end in "Base" are passed over here, while anyDef refuses the word anywhere
    // in a name.
    if (def->Item && def->Item->NotRandom < 1 && !name.sv().ends_with("Base")) return name;
  }
  return nullptr;
}

// --- Buildings and plants ---

template <class Aspect>
static Str anyDef(g_emThingType type, const Str& lost, GMathUtl::RandomType t, Aspect aspect, bool needtongling) {
  // Walks round the definitions of one type from a random start, as anyOf does with names. The
  // aspect hands out the part of the definition that holds NotRandom, so buildings and plants
  // share the search.
  auto names = ThingMgr::s_mapThingDefs.get(int(type)).Keys();
  int count = names.Count();
  if (count == 0) return nullptr;
  int start = World::RandomRange(1, count + 1, t) - 1;
  for (int i = 0; i < count; ++i) {
    Str name = names[(start + i) % count];
    ThingDef* def = ThingMgr::Instance->GetDef(type, name);
    auto data = aspect(def);
    if (!data || name.sv().find("Base") != name.sv().npos || name == lost || def->_ThingName.empty()) continue;
    // NotDoTongLing matters only if the caller asked for needtongling.
    if (data->NotRandom == 0 && (!needtongling || def->NotDoTongLing < 1)) return name;
  }
  return nullptr;
}

Str ThingMgr::RandomBuildingDefname(bool needtongling, RandomType t) {
  return anyDef(
      g_emThingType::Building, "SYS_LOASBUILDING", t, [](ThingDef* def) { return def->Building.get(); }, needtongling);
}

Str ThingMgr::RandomPlantDefname(bool needtongling, RandomType t) {
  return anyDef(
      g_emThingType::Plant, "SYS_LOSTPLANT", t, [](ThingDef* def) { return def->Plant.get(); }, needtongling);
}

// --- Fengshui ---

List<Str> ThingMgr::RandomFesnghuiItemSpecialType(Dwy::GRandom* random, int count) {
  // Types are drawn from a copy and taken out once drawn, so no entry is used twice and
  // FengshuiSpecialTypes stays whole.
  auto pool = FengshuiSpecialTypes.copy();
  auto types = List<Str>::make();
  // If count is larger than the pool, the loop ends with the pool and the list is shorter than
  // asked.
  while (types.Count() < count && !pool.empty()) {
    // RandRange is given the last index itself, whereas World::RandomRange is given the count.
    int i = random->RandRange(0, pool.Count() - 1);
    types.Add(pool[i]);
    pool.RemoveAt(i);
  }
  return types;
}

int ThingMgr::RandomFengshuiItemSpecialByType(Dwy::GRandom* random, const Str& type, g_emRoomKind kind) {
  // Collects the specials of the type that suit the room. None on either side, asked or defined,
  // fits every room.
  std::vector<int> ids;
  for (auto& [id, special] : FengshuiSpecials)
    if (special->Type == type &&
        (kind == g_emRoomKind::None || special->RoomKind == g_emRoomKind::None || special->RoomKind == kind))
      ids.push_back(id);
  // 0 stands for no match, and the random source is left untouched in that case.
  return ids.empty() ? 0 : ids[random->RandRange(0, int(ids.size()) - 1)];
}

List<int> ThingMgr::RandomFengshuiItemSpecial(Dwy::GRandom* random, int count, g_emRoomKind kind) {
  auto ids = List<int>::make();
  // Keeps one number for each type drawn, so a type with nothing for this room puts a 0 in the
  // list.
  for (auto& type : RandomFesnghuiItemSpecialType(random, count))
    ids.Add(RandomFengshuiItemSpecialByType(random, type, kind));
  return ids;
}

// --- Names of treasures ---

Str ThingMgr::RandomFabaoName(ItemThing* item, std::optional<g_emPrestigeRank> rank) {
  constexpr auto stream = RandomType::emMakeFabao;
  // Both lists are read at the first name and kept. Only the prefix is tested, so the two have to
  // be set together.
  if (!fabaoPrefix_) {
    fabaoPrefix_ = new TextName("Settings/Display/FabaoName/Prefix.txt", stream);
    fabaoMiddle_ = new TextName("Settings/Display/FabaoName/Mid.txt", stream);
  }
  // Row 1 is the general one. With an element, four times in five the row is its number plus one,
  // so element 2 reads row 3, which is index 2 for any().
  int row = 1;
  if (auto kind = item->get_ElementKind(); kind != g_emElementKind::None && World::RandomRate(0.8f))
    row = int(kind) + 1;
  Str prefix = fabaoPrefix_->any(row - 1, stream);
  // Drawn even if the rank decides the row below, so the stream moves on equally with and without
  // a rank.
  row = World::RandomRange(1, 4, stream);
  // An absent rank fails all three tests, and the row drawn above stands.
  if (rank == g_emPrestigeRank::None) row = 1;
  if (rank && *rank > g_emPrestigeRank::Rank0) row = 2;
  if (rank && *rank < g_emPrestigeRank::Rank01) row = 3;
  Str middle = fabaoMiddle_->any(row - 1, stream);
  // The suffixes are keys parted by commas. They are trimmed before the lookup, so blanks after a
  // comma do no harm.
  auto suffixes = splitText(item->def->Item->FabaoSuffix, ",");
  Str suffix = TFMgr::Get(trimmed(suffixes[World::RandomRange(0, int(suffixes.size()), stream)]));
  Str blank = TFMgr::Instance->get_SpaceConnectStr();
  // The middle is dropped if it is empty or repeats the prefix, which also avoids a doubled blank.
  return middle.empty() || middle == prefix ? prefix + blank + suffix : prefix + blank + middle + blank + suffix;
}

}  // namespace Tolvaran
