// The map that is being played becomes a fight map. Some buildings only mark where people and things will be.
#include "assets/tf_mgr.h"
#include "defs/area_type_def.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "practice/esoterica_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/fight_map_files.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/region_template.h"
#include "world/fight_maps/sl_map_data.h"

namespace Tolvaran {

namespace {

// Turns the live map into an SL_MapData record and writes it out under a given name. MakeMap runs
// the whole path: the ground first, then areas, plants, buildings and items, then an optional
// callback that can still change the record before it is written. Things that are alike share one
// text key, their properties joined by bars, under which their cells are listed. PlantK2Info and
// the map builder take such keys apart by position, so the order of the parts has to agree on both
// sides. Marker buildings go into lists of their own instead of among the buildings.
Str stuffOf(Thing* thing) { return thing->StuffDef ? thing->StuffDef->Name : Str(); }
// An unset flag becomes an empty part, because the readers of plant and item keys only ask whether
// the part is empty: a "0" would count as set.
const char* mark(bool set) { return set ? "1" : ""; }

template <class T>
List<Ref<T>> shown(g_emThingType type) {
  auto things = List<Ref<T>>::make();
  for (auto& thing : ThingMgr::Instance->GetThingList(type))
    if (thing->IsValid && !thing->get_IsHide()) things.Add(as<T>(thing));
  return things;
}

void addGround(SL_MapData& map) {
  TerrainData& terrain = *World::Instance->map->Terrain;
  map.terrainData = terrain.GetSaveData();
  int size = GridMgr::Inst->Size;
  for (int x = 0; x < size; ++x)
    for (int y = 0; y < size; ++y) {
      TerrainDef* ground = terrain.GetTerrainUnder2Top(x, y);
      // Cells are numbered x + size * y: with a size of 100, x 3 and y 2 give 203. Ground of layer
      // 2 puts its cell in both lists, missing ground only in the first.
      if (!ground || ground->GetLayer() != 1) map.t1Empty.Add(x + size * y);
      if (ground && ground->GetLayer() == 2) map.t2Fill.Add(x + size * y);
    }
}

void addArea(SL_MapData& map, AreaBase* area) {
  if (area->def->Name == "Room") map.Rooms[area->ID] = area->m_lisGrids;
  // Flag areas are kept by name, so several with the same name merge into one list of cells, while
  // rooms stay apart by their ID.
  if (area->def->Name == "MapFlagArea") map.FlagAreas[area->Name].AddRange(area->m_lisGrids);
}

void addBuilding(SL_MapData& map, BuildingThing* building) {
  const Str& name = building->def->Name;
  int cell = building->Key;
  // The health a marker has left sets its chance: at half its health, 0.5 is stored.
  float chance = building->Hp / building->get_MaxHp();
  // Both kinds of monster point share one map. Without a description the key is "Random|1|1" for
  // the elite and "Random|1|" for the animal.
  if (bool elite = name == "NPCBornPoint_JYMonster"; elite || name == "NPCBornPoint_Animal")
    map.Monsters[formatText("{0}|{1}", building->m_sDesc.empty() ? "Random|1" : building->m_sDesc, mark(elite))].Add(
        cell);
  else if (name == "NPCBornPoint_Random")
    map.BP_Normal[cell] = chance;
  else if (name == "NPCBornPoint_Fill")
    map.BP_FILL[cell] = chance;
  else if (name == "NPCBornPoint_Ordinary")
    map.BP_WORKER[cell] = chance;
  else if (name == "BDSetPoint_Gong")
    map.SchoolGongKey.Add(cell);
  else if (name == "BDSetPoint_Outs")
    map.OutsBuildPointKey.Add(cell);
  else if (name == "ExploreBackPlace")
    map.BornPoint.Add(cell);
  else
    map.Buildings[FightMapMgr::Building2NameK(building)].Add(cell);
}

void addItem(SL_MapData& map, ItemThing* item) {
  constexpr int CountedFromRate = 7, Identified = 2, PartlyIdentified = 3;
  // These are stored whole, since a key couldn't hold their own data. The rest are reduced to a
  // key and made anew on each visit.
  if (item->get_IsEsoterica() || item->get_IsFaBao() || item->FSItemState == Identified ||
      item->FSItemState == PartlyIdentified) {
    map.OtherItem.Add(item);
    EsotericaData* art = item->get_IsEsoterica() ? EsotericaMgr::Instance->GetEsoterica(item->EsotericaID) : nullptr;
    if (art && !art->IsSys) map.EsotericaData[item->EsotericaID] = art;
    return;
  }
  // The two empty parts are the places for an own name and a borrowed picture, which addItem in
  // the builder reads as fourth and fifth.
  map.Items[formatText("{0}|{1}|{2}|||{3}", item->def->Name, stuffOf(item), item->get_Rate(), mark(item->ActDisable))]
      .Add(item->Key);
  // Without an entry here the builder draws the count itself. The entry belongs to the cell, not
  // to the item.
  if (item->InWhoseBag == 0 && item->get_Rate() >= CountedFromRate) map.ItemCount[item->Key] = item->Count;
}

}  // namespace

Str FightMapMgr::MakeMap(const Str& name, const Action<SL_MapData*>& amend) {
  if (!FightMapFiles::isFolderName(name)) {
    Stage::Get().ShowMessage(TFMgr::Get("地图的名字要能作文件夹的名字：不能为空或太长，也不能含有斜杠。"));
    return nullptr;
  }
  auto map = make<SL_MapData>();
  addGround(*map);
  for (auto& area : AreaMgr::Instance->m_lisAreas) addArea(*map, area);
  for (auto& plant : shown<PlantThing>(g_emThingType::Plant)) map->Plants[Plant2NameK(plant)].Add(plant->Key);
  for (auto& building : shown<BuildingThing>(g_emThingType::Building))
    if (building->CheckWorkingAfterPutdown()) addBuilding(*map, building);
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Item))
    if (thing->IsValid && thing->AtG) addItem(*map, as<ItemThing>(thing));
  if (amend) amend(map);
  Str folder = FightMapFiles::write(name, map);
  Stage::Get().ShowMessage(TFMgr::Get("文件已导出到:\n") + folder);
  return folder;
}

// The six parts stand in the order in which addBuilding of the builder unpacks them.
Str FightMapMgr::Building2NameK(BuildingThing* building) {
  return formatText("{0}|{1}|{2}|{3}|{4}|{5}", building->def->Name, int(building->Dir), stuffOf(building),
                    building->RoofDef, building->RoofStuff, building->ExDesc);
}

Str FightMapMgr::Plant2NameK(PlantThing* plant) {
  return formatText("{0}|{1}", plant->def->Name, mark(plant->GlowPlant));
}

// "Name|1" glows; "Name|" and a bare "Name" don't.
void FightMapMgr::PlantK2Info(const Str& txt, Out<Str> plantname, Out<bool> grow) {
  auto parts = splitText(txt, "|");
  plantname = Str(parts[0]);
  grow = parts.size() > 1 && !parts[1].empty();
}

Str FightMapMgr::GetRegionBuildStr(BuildingThing* building) { return RegionTemplate::around(building->Key).toText(); }

}  // namespace Tolvaran
