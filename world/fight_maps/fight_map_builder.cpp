/*
 * Builds the visited place on top of a bare world that already runs, from the data handed over by
 * the home world and the record in the map's folder. First come seeds and counters, then the
 * ground, the managers, the party and the clock, then the shared state, and last the areas and
 * things that stand on it all. The steps share the record, the home data and the map manager, and
 * many read what an earlier one has set, so their order matters. The party gets its cells
 * separately, through placeParty, which relies on the centre chosen during build.
 */
#include "world/fight_maps/fight_map_builder.h"

#include "core/state/raised.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_dir.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "game/game_watch.h"
#include "game/stage/map_picture.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "lua/lua_mgr.h"
#include "map/affix_mgr.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/generation/biomen_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "practice/esoterica_mgr.h"
#include "save/records/sl_outspread.h"
#include "save/records/sl_terrain_data.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/equipment.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/sect_settings.h"
#include "world/fight_maps/sl_map_data.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

// Filters a copy, so the record keeps its cells as they were saved, even those that don't fit this
// map.
List<int> onMap(const List<int>& cells) {
  List<int> kept = cells.copy();
  kept.RemoveAll([](int cell) { return !GridMgr::Inst->KeyVaild(cell); });
  return kept;
}

}  // namespace

// The home data, the visited place and the running world's map have to exist by now, as all three
// are bound as references. A place name that can't be a folder already throws here.
FightMapBuilder::FightMapBuilder(FightMapMgr& maps, bool loose)
    : maps_(maps),
      home_(*FightMapMgr::MainMap),
      place_(*FightMapMgr::visitedPlace()),
      map_(*World::Instance->map),
      files_(place_.FightMap->Name, loose) {}

void FightMapBuilder::build() {
  World::Instance->GlobleSeed = home_.GlobleSeed;
  // Counters only ever go up: with mid at 40 and NextThingID at 9000 it becomes 9000, and a mid of
  // 9500 would stay.
  ThingMgr::Instance->mid = std::max(ThingMgr::Instance->mid, home_.NextThingID);
  EsotericaMgr::Instance->MID = std::max(EsotericaMgr::Instance->MID, home_.nextArt);
  // A copy, so that spells numbered during the fight don't change the table kept for home.
  FightMgr::Instance->SkillTemplate->m_mapSkillDefIndex = home_.spellNumbers.copy();
  AffixMgr::Instance->SetAffix(home_.Affixes);
  LuaMgr::Instance->ModSyncLoad(home_.luaSync);
  // What earlier visits took has to be known before plants and items are added further down.
  maps_.MapDatas[home_.FromMap] = home_.SyncData;
  PlacesMgr::Instance->Places = home_.KnownPlaces;
  OutspreadMgr::Instance->slData->KnowLike = home_.KnowLike;
  {
    Raised loading(WorldMgr::Instance->FightLoading);
    // Read before the ground is touched; a missing or broken record throws here and ends the
    // build.
    record_ = files_.readRecord();
    layGround();
    chooseCentre();
    takeOverManagers();
    unpackParty();
    setClock();
    home_.giveSharedState();
    // Needs the ids that unpackParty has just collected.
    home_.settings->apply(maps_.PlayerAttackNpcs);
    // Comes after giveSharedState, because it reads the sect's name, its relations and the power
    // of the schools, which are handed over there.
    meetSchool();
    addAreas();
    // Held to the end of the block, so it spans everything that is added below.
    const auto asEver = JianghuMgr::Instance->asNoted();
    addPlantsAndBuildings();
    addItems();
    addBooks();
    addManuals();
    addKeptItems();
  }
  setSky();
}

// Cell by cell over the ground that is there, so that ways, beauty and elements follow.
void FightMapBuilder::layGround() {
  // The record lists cells under each name or direction; both are turned round here, so that the
  // loop over the tops can look them up by cell.
  SL_TerrainData& saved = *record_->terrainData;
  std::unordered_map<int, Str> stuff;
  std::unordered_map<int, g_emThingDir> turned;
  for (auto& [name, cells] : saved.Stuff)
    for (int cell : cells) stuff[cell] = name;
  for (auto& [dir, cells] : saved.Dir)
    for (int cell : cells) turned[cell] = dir;
  for (auto& [name, cells] : saved.Under)
    for (int cell : onMap(cells)) map_.Terrain->SetTerrain(cell, name, false);
  // A cell without an entry gets an empty stuff and faces down.
  for (auto& [name, cells] : saved.Top)
    for (int cell : onMap(cells))
      map_.Terrain->SetTerrain(cell, name, false, stuff[cell],
                               turned.contains(cell) ? turned[cell] : g_emThingDir::Down);
  Stage::Get().get_MapPicture()->LoadGround(files_.folder());
  for (auto& [name, cells] : saved.Under)
    for (int cell : onMap(cells)) map_.Terrain->RefuseFloor(cell, true);
}

void FightMapBuilder::chooseCentre() {
  // Seeding with the home seed makes the choice repeatable: the same seed and points give the same
  // centre. Of three points the index is 0, 1 or 2; with none left on the map, a cell at its right
  // side serves.
  World::SetRandomSeed(home_.GlobleSeed);
  List<int> points = onMap(record_->BornPoint);
  maps_.CenterKey =
      points.empty() ? map_.GetRandomSideKey(g_emThingDir::Right) : points[World::RandomRange(0, points.Count())];
  map_.BornCenter = maps_.CenterKey;
}

void FightMapBuilder::takeOverManagers() {
  auto managers = FightMapMgr::get_Normal2FightMapLoadDataModules();
  // Three whole rounds rather than three calls for each manager: AfterLoad may count on all of
  // them being loaded, and AfterLoad2 on every AfterLoad being done.
  for (auto& manager : managers) manager->Load(home_.SLGame);
  for (auto& manager : managers) manager->AfterLoad(home_.SLGame);
  for (auto& manager : managers) manager->AfterLoad2(home_.SLGame);
}

void FightMapBuilder::unpackParty() {
  maps_.PlayerAttackNpcs.Clear();
  for (auto& text : GameWatch::Instance()->ChangePack->Npcs) {
    Npc* npc = FightMapMgr::MakeNpc(text, 0);
    maps_.PlayerAttackNpcs.Add(npc->ID);
    // Notes who wore each item and in which slot on arrival, under the id that it has in this
    // world.
    for (auto& [slot, item] : wornBy(npc)) {
      maps_.PlayerAttackEqupt.Add(item->ID);
      maps_.wornOnArrival_[item->ID] = {npc->ID, slot};
    }
  }
  // The unpacked people bring things, modifiers and arts with numbers of their own, so the
  // counters are brought up to date before anything else is made.
  ThingMgr::Instance->UpdateMid();
  ModifierMgr::Instance->UpdateMID();
  EsotericaMgr::Instance->UpdateMID();
}

void FightMapBuilder::setClock() {
  auto& world = *World::Instance;
  world.SetDay(home_.Day, home_.Hour, home_.Day);
  world.Weather->temphour = home_.Hour;  // the light, too
  world.YearCount = home_.Year;
  world.YearDayCount = home_.YearDayCount;
  // The running total goes on from home, so that moments noted there in total seconds keep their
  // meaning here.
  world.TolSecondD = home_.TolSecond;
}

void FightMapBuilder::meetSchool() {
  PlaceData* place = PlacesMgr::Instance->GetPlaceData(home_.FromMap);
  // No known place, or one that belongs to no school, gives no owner, and the fields below stay as
  // they are.
  SchoolData* owner = place && place->School > 0 ? SchoolGlobleMgr::Instance->GetSchoolData(place->School) : nullptr;
  if (!owner) return;
  auto& ours = *SchoolMgr::Instance;
  maps_.MapSchool = place->School;
  // Asks the place's definition, not its present owner: a place that a school has merely taken has
  // place->School above 0 but place_.School at 0, and is no core.
  maps_.IsSchoolCore = place_.School > 0;
  maps_.IsSubmission = SchoolGlobleMgr::Instance->GetSchoolPower(place->School)->IsSubmission();
  maps_.EnemySchool = ours.GetSchoolRelation(place->School) <= FightMapMgr::HostileRelation;
  // Our own name is put by before the next step overwrites it with the owner's.
  maps_.SchoolPName = ours.Prefix;
  maps_.SchoolSName = ours.Suffix;
  ours.ChangeSchoolName(owner->Name, nullptr);  // for the boards over its gates
  if (maps_.IsSubmission) map_.SetNoFog();
}

void FightMapBuilder::addAreas() {
  auto& areas = *AreaMgr::Instance;
  // Rooms keep the ids they have in the record.
  for (auto& [id, cells] : record_->Rooms) {
    auto room = as<AreaRoom>(areas.AddAreaFromFightMap("Room", id, onMap(cells)));
    room->AwalyConnect = true;
    room->Camp = g_emFightCamp::Enemy;
    for (int cell : room->m_lisGrids) Stage::Get().get_MapPicture()->AddGridShadow(cell, nullptr);
  }
  // Has to stand between the two loops: the flag areas pass 0 and get new ids, which mustn't meet
  // those of the rooms.
  areas.UpdateMID();
  for (auto& [name, cells] : record_->FlagAreas) {
    AreaBase* area = areas.AddAreaFromFightMap("MapFlagArea", 0, onMap(cells));
    area->Name = name;
    area->Camp = g_emFightCamp::Enemy;
  }
}

void FightMapBuilder::setSky() {
  PlaceFightMap& looks = *place_.FightMap;
  WeatherMapData& weather = *World::Instance->Weather;
  // A place that names no biome keeps the one the map already has; weather and snow below are
  // optional in the same way.
  if (!looks.Biome.empty()) {
    map_.set_Biomedef(BiomenMgr::GetBiomenDef(looks.Biome));
    Stage::Get().get_MapPicture()->UpdateBrushLayer(map_.get_Biomedef());
    Stage::Get().get_MapPicture()->UpdateSkyColor(map_.get_Biomedef());
  }
  // The change of day goes first, so that the place's own weather has the last word.
  weather.ChangeDay();
  if (!looks.Weather.empty()) weather.BeginWeather(looks.Weather, true, 0, true);
  if (looks.Snow > 0) map_.SetSnow(looks.Snow);
  weather.BGMPlayTime = GameWatch::Instance()->GetBGMPlayTime();
  // The lowest float puts the last music further back than any real time.
  weather.LastBGM = std::numeric_limits<float>::lowest();
}

// Goes outwards from the centre, at most 50 cells, and gives each walkable cell to the next of the
// party, so five people take the first five such cells. The search stops once all stand; if some
// are left over, it throws.
void FightMapBuilder::placeParty() {
  constexpr int Farthest = 50;
  auto party = FightMapMgr::npcsOf(maps_.PlayerAttackNpcs);
  int placed = 0;
  GridMgr::Inst->DoAroundKey(maps_.CenterKey, Farthest, [&](int, int cell) {
    if (cell > 0 && map_.CheckGridWalkAble(cell)) party[placed++]->SetPostion(cell);
    return placed < party.Count();
  });
  if (placed < party.Count()) throw std::runtime_error(files_.folder() + ": the party has nowhere to stand");
  // Someone without a view has nothing to refresh.
  for (auto& npc : party)
    if (npc->view) npc->view->UpdateData();
}

}  // namespace Tolvaran
