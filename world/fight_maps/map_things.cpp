// The plants, buildings and items of a fight map.
#include <set>

#include "core/log/log.h"
#include "defs/enums/building_state.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/game_main.h"
#include "game/game_ult.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "practice/esoterica_mgr.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "story/mutations/world_effects.h"
#include "things/buildings/building_thing.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "world/fight_maps/fight_map_builder.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/region_template.h"
#include "world/fight_maps/sl_map_data.h"
#include "world/outer/outspread_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

// Parts that are left out are empty.
std::array<Str, 6> partsOf(const Str& key) {
  std::array<Str, 6> parts;
  auto given = splitText(key, "|");
  // Parts beyond the sixth are dropped, so callers can unpack six names from a key of any length.
  for (size_t i = 0; i < std::min(given.size(), parts.size()); ++i) parts[i] = given[i];
  return parts;
}

// The same cell bears the same plant on every visit.
void grow(PlantThing* plant, int cell) {
  constexpr int Grown = 100;
  // The draws below must keep their order and number, or the plants of known maps would change.
  GMathUtl::SetRandomSeed(cell);
  int age = GMathUtl::RandomRange(50, 150);
  // An age of 130 gives full growth and a harvest somewhere between 50 and 100; an age of 70 gives
  // a growth of 70 and leaves the harvest alone.
  plant->GrowProgress = float(std::min(age, Grown));
  if (age >= Grown) plant->HarvestProgress = GMathUtl::RandomRange(50.f, 100.f);
  // The younger the plant, the less likely it bears already: at a growth of 60 the draw from 60 to
  // 200 passes 100 in about 71 of 100 cases. For a grown one it is practically certain.
  if (plant->def->bears() && GMathUtl::RandomRange(plant->GrowProgress, 200.f) > Grown)
    plant->HarvestProgress = plant->GrowProgress = Grown;
}

void arm(BuildingThing* defence) {
  constexpr int Treasures = 20;
  // A draw can come up empty, so twenty is the most the bag gets, not a fixed number.
  for (int i = 0; i < Treasures; ++i)
    if (ItemThing* treasure = ItemRandomMachine::RandomItem(g_emItemLable::FightFabao, 1, 7))
      defence->Bag->AddItem(treasure);
}

Thing* shelfAt(Map& map, int cell) {
  Thing* building = map.Things->GetThingAtGrid(cell, g_emThingType::Building);
  return building && building->TagData->CheckTag("ItemShelf", 0, 99) > 0 ? building : nullptr;
}

int bannedUpToRate() {
  // With no ban in force -1 is left, which lets items of rate 0 pass. Bans of 2 and 4 give 4, and
  // addItem then leaves out whatever has rate 4 or less.
  int rate = -1;
  for (auto& [id, ban] : RuntimeVar::get_Var()->BanFightmapItem) rate = std::max(rate, ban->MaxBanRate);
  return rate;
}

int drawCount(ThingDef* def) {
  constexpr int Most = 300;
  // A limit in the definition wins. Otherwise it is half a stack, at most 300: a stack of 50
  // allows 25, one of 1000 allows 300, and one of 3 gives a single piece without a draw.
  int below = def->MaxRandomInFightMap >= 1 ? def->MaxRandomInFightMap : std::min(def->MaxStack / 2, Most);
  return below > 1 ? GMathUtl::RandomGeneral(1, below) : 1;
}

}  // namespace

bool FightMapBuilder::exists(g_emThingType type, const Str& name) const {
  // A name that isn't known here is logged and skipped by the callers, so that one bad entry
  // doesn't stop the rest of the map from being built.
  if (ThingMgr::Instance->GetDef(type, name, false)) return true;
  KLog::Err("{0}/map.txt: there is no {1}", files_.folder(), name);
  return false;
}

bool FightMapBuilder::isFree(int cell) const {
  // This asks whether the cell's item has been taken for good, not whether something stands there.
  return GridMgr::Inst->KeyVaild(cell) && !home_.SyncData->RemoveItem.Contains(cell);
}

// --- What stands there ---

// What the sect has built in the region takes the place of what the map has in those squares.
void FightMapBuilder::addPlantsAndBuildings() {
  OutspreadBuildDef* ours = home_.OutsBuild.empty() ? nullptr : OutspreadMgr::GetBuildDef(home_.OutsBuild);
  std::set<int> reserved;
  if (ours && !ours->BuildInFightMap.empty())
    for (int corner : record_->OutsBuildPointKey)
      for (int cell : RegionTemplate::cells(corner)) reserved.insert(cell);
  // Only the map's own things are tested with this. What the sect has built goes into the reserved
  // squares themselves and would be refused.
  auto isOpen = [&](int cell) { return GridMgr::Inst->KeyVaild(cell) && !reserved.contains(cell); };

  for (auto& [what, cells] : record_->Plants)
    for (int cell : cells)
      if (isOpen(cell) && !home_.SyncData->RemovePlant.Contains(cell)) addPlant(what, cell);
  for (auto& [what, cells] : record_->Buildings)
    for (int cell : cells)
      if (isOpen(cell)) addBuilding(what, cell);
  // Cells are reserved only when there is a template to build, so past this line "ours" is known
  // not to be null.
  if (reserved.empty()) return;

  // The template is read once and replayed from each corner. Its keys have the same form as those
  // of the map, so the same two methods build from them.
  auto region = RegionTemplate::fromText(ours->BuildInFightMap, home_.OutsBuild + ".BuildInFightMap");
  for (int corner : record_->OutsBuildPointKey) {
    RegionTemplate::replay(region.buildings, corner, [this](auto& what, int cell) { addBuilding(what, cell); });
    RegionTemplate::replay(region.plants, corner, [this](auto& what, int cell) { addPlant(what, cell); });
  }
}

void FightMapBuilder::addPlant(const Str& what, int cell) {
  Str name;
  bool glows = false;
  FightMapMgr::PlantK2Info(what, name, glows);
  if (!exists(g_emThingType::Plant, name)) return;
  PlantThing* plant = ThingMgr::Instance->AddPlantThing(0, name);
  grow(plant, cell);
  plant->GlowPlant = glows;
  plant->SetPostion(cell);
  // Once such a plant is gone, the end of the visit notes its cell in RemovePlant, and it isn't
  // set up again. Other kinds aren't registered here and stand again next time.
  if (plant->def->Plant->Kind == g_emPlantKind::Object) maps_.AddNorebornPlant(plant, 0);
}

void FightMapBuilder::addBuilding(const Str& what, int cell) {
  auto [name, dir, stuff, roof, roofStuff, description] = partsOf(what);
  // Doors are swapped for their fight variants before the name is looked up, so it is the variant
  // that has to exist.
  if (name == "Door" || name == "Door_SpringFestival" || name == "Door_WanYao") name += "_Fight";
  if (!exists(g_emThingType::Building, name)) return;
  Ref building = ThingMgr::Instance->AddBuildingThing(0, name, nullptr, stuff, g_emThingDir(toValue<int>(dir)),
                                                      g_emFightCamp::None);
  building->set_BuildingState(g_emBuildingState::Working);
  // The roof has to be described before ShowRoof is called below.
  building->RoofDef = roof;
  building->RoofStuff = roofStuff;
  building->ExDesc = description;
  building->SetPostion(cell);
  building->BuildFinish(true, /*fightload=*/true);
  building->ShowRoof();
  // Only a map that belongs to a school, and to a hostile one, gives its buildings to the enemy.
  building->SetCamp(maps_.MapSchool >= 1 && maps_.EnemySchool ? g_emFightCamp::Enemy : g_emFightCamp::Friend);
  if (building->TagData->CheckTag("Zhen") > 0) {
    maps_.ZhenID = building->ID;
    arm(building);
  }
  // rememberWhatIsGone has found the wonder taken on an earlier visit. The building is still set
  // up in full and then loses 100 million health at once.
  if (home_.SyncData->NoWonder && building->TagData->CheckTag("_WONDER") > 0) building->AddHealth(-1e8f);
}

// --- What lies there ---

// What is on a shelf still counts as lying on its cell.
void FightMapBuilder::layOut(ItemThing* item, int cell, bool comesBack) {
  item->SetActable(true);
  if (Thing* shelf = shelfAt(map_, cell)) shelf->Bag->AddItem(item);
  // Whatever is already on the map isn't placed a second time.
  if (!item->AtG) item->SetPostion(cell);
  item->SetCamp(g_emFightCamp::Enemy);
  if (!comesBack) maps_.AddNorebornItem(item, 0);
}

void FightMapBuilder::addItems() {
  for (auto& [what, cells] : record_->Items)
    for (int cell : cells)
      if (isFree(cell)) addItem(what, cell);
}

void FightMapBuilder::addItem(const Str& what, int cell) {
  auto [name, stuff, rateText, ownName, pictureOf, comesBack] = partsOf(what);
  int rate = toValue<int>(rateText);
  if (rate <= bannedUpToRate() || !exists(g_emThingType::Item, name)) return;
  int* fixed = record_->ItemCount.find(cell);
  int count = fixed ? *fixed : drawCount(ThingMgr::Instance->GetDef(g_emThingType::Item, name));
  // The scaled count is cut to a whole number but never falls below one: a scale of 0.5 makes 2
  // out of 5, and 1 out of 1.
  count = std::max(1, int(RuntimeVar::get_Var()->FightMapItemCountScale * float(count)));
  // A shelf shows one piece, whatever count was fixed or drawn.
  ItemThing* item = ItemRandomMachine::RandomItem(name, stuff, rate, rate, -1, shelfAt(map_, cell) ? 1 : count);
  if (!item) return;
  item->FSItemState = -1;
  // If the item whose picture is borrowed doesn't exist, this one keeps its own.
  if (!pictureOf.empty() && exists(g_emThingType::Item, pictureOf))
    item->TexPath = ThingMgr::Instance->GetDef(g_emThingType::Item, pictureOf)->TexPath;
  if (!ownName.empty()) item->SetName(ownName);
  layOut(item, cell, !comesBack.empty());
}

void FightMapBuilder::addBooks() {
  constexpr int Levels = 7;
  for (auto& [art, cells] : record_->Esoterica)
    for (int cell : cells) {
      if (!isFree(cell)) continue;
      // Seeding by cell gives a random book the same level on every visit. The upper end is
      // exclusive, hence the + 1 for levels 1 to 7.
      if (art == "Random") World::SetRandomSeed(cell);
      ItemThing* book = art == "Random" ? ThingMgr::Instance->AddEsotericaItem(0, World::RandomRange(1, Levels + 1))
                                        : ThingMgr::Instance->AddSysEsotericaItem(0, art);
      if (book) layOut(book, cell, false);
    }
}

// Each of the sect's methods once, as long as there are enough; the same cell has the same one on every visit.
void FightMapBuilder::addManuals() {
  if (record_->SchoolGongKey.empty() || maps_.MapSchool < 1 || !maps_.IsSchoolCore) return;
  List<Str> all = PracticeMgr::Instance->RGongMgr->GetSchoolGongs(maps_.MapSchool);
  if (all.empty()) return;
  World::SetRandomSeed(GameMain::HashText(home_.FromMap));
  std::vector<std::pair<int, Str>> manuals;
  // A copy, as the loop takes methods out of it while the full list must stay whole to draw from
  // again. With three cells and two methods, the third cell draws from both.
  List<Str> left = all.copy();
  for (int cell : record_->SchoolGongKey) {
    const List<Str>& from = left.empty() ? all : left;
    // A method is drawn even for a cell whose manual is gone. Skipping the draw would shift the
    // choice for the cells after it.
    Str gong = from[World::RandomRange(0, from.Count())];
    left.Remove(gong);
    if (isFree(cell)) manuals.emplace_back(cell, gong);
  }
  // The items are made only after the last draw, so that nothing their making might draw can
  // disturb the sequence.
  for (auto& [cell, gong] : manuals) layOut(ThingMgr::Instance->AddGongItem(0, gong), cell, false);
}

void FightMapBuilder::addKeptItems() {
  for (auto& item : record_->OtherItem) {
    if (!item || !item->def || !isFree(item->Key)) continue;
    int cell = std::exchange(item->Key, 0);
    // The numbers were given in the world the map was exported from and may be taken in this one.
    item->ID = item->sort = item->m_SpaceID = 0;
    // The saved item was on the map when it was exported. Left set, this would keep layOut from
    // placing it.
    item->AtG = false;
    ThingMgr::Instance->AddThing(item);
    item->AfterLoad();
    // Under a new number: the party may know another art by the old one.
    if (EsotericaData* art = item->get_IsEsoterica() ? record_->EsotericaData.get(item->EsotericaID).get() : nullptr)
      item->InitEsoterica(EsotericaMgr::Instance->AddEsotericaData(art, true));
    // The flag is read before layOut makes the item actable. It means the same as the last part of
    // an item's key: this one comes back on the next visit.
    layOut(item, cell, item->ActDisable);
  }
}

}  // namespace Tolvaran
