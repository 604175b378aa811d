// Items that take more than a name: fish, magic treasures, books, and the weapons that NPCs share.
#include "defs/enums/element_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/by_weight.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/enums/season.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "practice/esoterica_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/progress/achievement_ids.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/items_of_game.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

// --- Fish ---

static bool bites(FishData* fish, const Str& mapname, g_emElementKind rod) {
  auto weather = World::Instance->Weather;
  // A condition that a fish leaves open, by None or an empty value, doesn't restrict it. The time
  // of day is the exception and is asked for every fish.
  return fish && (fish->Season == g_emSeason::None || fish->Season == weather->GetSeason()) &&
         (fish->NeedWeather.empty() || weather->CheckHadWeather(fish->NeedWeather)) &&
         fish->IsInTheFishTime(World::Instance->DaySecond) &&
         (fish->MapName.empty() || fish->MapName.Contains(mapname)) &&
         (fish->RodElement == g_emElementKind::None || fish->RodElement == rod);
}

ItemThing* ThingMgr::RandomFishThing(int key, const Str& mapname, const Str& water, float rotrate,
                                     g_emElementKind element, int nokey, RandomType) {
  // Without a map name or a water there is nothing to choose from, so no fish is made.
  if (mapname.empty() || water.empty()) return nullptr;
  std::vector<ThingDef*> biting;
  for (auto& name : FishMaps.get(water)) {
    ThingDef* def = GetDef(g_emThingType::Item, name);
    // Item is tested first because the fish data hangs on it. An item without fish data is turned
    // away by bites.
    if (def->Item && bites(def->Item->Fish, mapname, element)) biting.push_back(def);
  }
  // placeByWeight needs something to choose from, so an empty list ends here.
  if (biting.empty()) return nullptr;
  // The chance of each fish depends on rotrate. The others that bite count only through their own
  // rates.
  auto rate = [&](ThingDef* def) { return def->Item->Fish->GetRate(rotrate); };
  return _DoAddFishThing(key, biting[placeByWeight(biting, rate)], nokey);
}

// Serves twice: as the largest scale _DoAddFishThing can give and as the limit for a record in
// noteFish.
constexpr float MostFishScale = 6;

// The player's news of a caught fish: the handbook counts each kind and keeps its best weight, for all games. So one
// that only a mod makes so heavy is no record.
static void noteFish(ItemThing* fish) {
  const float weight = fish->FishScale * fish->get_GetFishBaseWeight();
  // With 2 noted for a fish, up to 12 can be a record. A fish that isn't in fishOfGame is measured
  // against its own weight and so passes.
  const bool mayBeRecord = weight <= MostFishScale * fishOfGame.get(fish->def->Name, weight);
  PlayerNews::count(g_emAchievementCountKind::Fish_Count);
  // This one looks at the weight alone, whether or not it may be a record.
  if (weight >= 25) PlayerNews::achieve(AchievementId::BigOne);
  // A catch that can't be a record is still reported, with weight 0.
  if (PlayerNews::caught(fish->def, mayBeRecord ? weight : 0)) PlayerNews::achieve(AchievementId::EveryFish);
}

ItemThing* ThingMgr::_DoAddFishThing(int key, ThingDef* def, int nokey) {
  // Made with key 0 and placed further down, once its size and stacking are settled.
  ItemThing* fish = AddItemThing(0, def->Name);
  float size = World::RandomNumberInNormalDistribution(1, 0.2f);
  // Small fish keep the drawn size, down to 0.1. Above 1 the excess is stretched five times: 1.2
  // gives 0.2 * 5 + 1 = 2, and 2 or more gives the full 6.
  fish->FishScale = size < 1 ? std::max(size, 0.1f) : std::min(size - 1, 1.f) * (MostFishScale - 1) + 1;
  // Has to be set before the drop below, which may stack the fish.
  if (fish->FishScale >= GameDefine::BigFishScale) fish->SetNoStackFlag(NoStackFlagDef::Fish);
  // With a key of 0 or less the fish isn't put on the map, and the caller has to find a place for
  // it.
  if (key > 0)
    World::Instance->map->DropItem(fish, key,
                                   {.found = fish->get_CanStack(), .carry = false, .stack = true, .avoid = {nokey}});
  noteFish(fish);
  return fish;
}

// --- Treasures and books ---

ItemThing* ThingMgr::RemakeFabao(ItemThing* item, ItemThing* oitem, g_emItemLable kind, float lingfix, float Qualityadd,
                                 float godrate, bool godfabao) {
  // Works on the item that was passed in and returns the same one, so AddFaBao can end with this
  // call.
  item->InitFabao(oitem, kind, lingfix, Qualityadd, godrate, false, godfabao);
  return item;
}

ItemThing* ThingMgr::AddFaBao(ItemThing* oitem, g_emItemLable kind, float lingfix, float Qualityadd, float godrate,
                              bool godfabao) {
  // Every kind other than FightFabao gets the treasure's definition.
  Str name = kind == g_emItemLable::FightFabao ? "FightFaBao" : "TreasureFabao";
  return RemakeFabao(AddItemThing(0, name, oitem->get_map()), oitem, kind, lingfix, Qualityadd, godrate, godfabao);
}

ItemThing* ThingMgr::addBook(int key, EsotericaData* art, Map* map) {
  // Checked before an item is made, so an esoterica that wasn't found leaves no blank book behind.
  // The callers below can therefore pass on the result of their lookup as it is.
  if (!art) return nullptr;
  ItemThing* book = AddItemThing(key, "Item_Esoterica", map);
  book->InitEsoterica(art);
  return book;
}

ItemThing* ThingMgr::AddEsotericaItem(int key, int glevel, Map* map) {
  return addBook(key, EsotericaMgr::Instance->RandomEsoterica(glevel), map);
}

ItemThing* ThingMgr::AddEsotericaItemCustomize(int key, Map* map, const Str& namePrefix, g_emElementKind elementKind,
                                               g_emEsotericaType EsoericaType, float valueCoe, int difficulty,
                                               int gongLevel, const Str& valueDesc) {
  ItemThing* book =
      addBook(key,
              EsotericaMgr::Instance->RandomEsoterica(namePrefix, elementKind, EsoericaType, valueCoe, difficulty,
                                                      g_emGongStageLevel(gongLevel), valueDesc),
              map);
  // Set after InitEsoterica has run, so this rate is the one that stays.
  if (book) book->set_Rate(12);
  return book;
}

ItemThing* ThingMgr::AddEsotericaItemById(int key, const Str& id, Map* map) {
  return addBook(key, EsotericaMgr::Instance->GetEsoterica(id), map);
}

ItemThing* ThingMgr::AddSysEsotericaItem(int key, const Str& id, Map* map) {
  return addBook(key, EsotericaMgr::Instance->GetSysEsoterica(id, true), map);
}

ItemThing* ThingMgr::AddGongItem(int key, const Str& gname, Map* map) {
  ItemThing* book = AddItemThing(key, "Item_Sys_Gong", map);
  // The book already exists at this point, and only this call ties it to the gong named by gname.
  book->InitGong(gname);
  return book;
}

// --- Others ---

ItemThing* ThingMgr::GetNormalWeapon(const Str& name) {
  // NPCs share one weapon for each name. If it was never made or can't be found any more, a new
  // one takes its place below.
  if (auto weapon = as<ItemThing>(FindThingByID(mapNormalWeapon.get(name)))) return weapon;
  ItemThing* weapon = AddItemThing(0, name);
  weapon->IsNormalWeapon = true;
  // Overwrites the ID of a lost weapon. The map goes into the save as NormalWeapons, so the
  // sharing outlasts a reload.
  mapNormalWeapon[name] = weapon->ID;
  return weapon;
}

void ThingMgr::AddDust(int key) {
  // The order goes to a walkable cell near key. If there is none, no dust is noted.
  int cell = World::Instance->map->GetWalkableAround(key, 2);
  if (cell > 0) CommandMgr::Instance->AddSingleCMD("NeedClean", cell);
}

}  // namespace Tolvaran
