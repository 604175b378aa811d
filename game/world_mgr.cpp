/*
 * Holds the running world in curWorld and leads it from its making or loading to its end. A new
 * game comes through Create, which makes the map and starts the world. A saved one comes in steps:
 * Load hands the records to the managers and builds the world, AfterLoad starts it, and AfterLoad2
 * ends the loading. AfterLoad must follow Load, since it needs curWorld and its map.
 */
#include "game/world_mgr.h"

#include "assets/tf_mgr.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/fog_of_war.h"
#include "map/map.h"
#include "map/snow_data.h"
#include "save/globle_data_mgr.h"
#include "save/records/sl_cmds.h"
#include "save/records/sl_game.h"
#include "save/records/sl_render.h"
#include "save/records/sl_rpg_map.h"
#include "save/records/sl_world.h"
#include "things/thing_mgr.h"
#include "work/orders/command_mgr.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

Ref<WorldMgr> WorldMgr::Instance;

void WorldMgr::Destroy() {
  if (curWorld) curWorld->Destroy();
  curWorld = nullptr;
  Instance = nullptr;
}

void WorldMgr::Step(float dt) {
  if (curWorld) curWorld->Step(dt);
}

void WorldMgr::RenderWorld(float dt) {
  if (curWorld) curWorld->Render(dt);
}

void WorldMgr::OnBeginRun() {
  if (curWorld) curWorld->CheckFinaleAll(0);
}

Task<> WorldMgr::Create() {
  Ref<WorldMgr> keep = this;
  Ref<GameWatch> watch = GameWatch::Instance();
  watch->set_TipTitle(TFMgr::Get("生成世界"));
  curWorld = new World;
  curWorld->GameMode = watch->Mode;
  curWorld->NewBee = watch->NewbeeMode;
  curWorld->RealMode = watch->RealMode;
  if (auto data = GlobleDataMgr::Instance.get()) {
    curWorld->SaveID = data->GetSaveID();
    curWorld->UserID = data->GetUserKey();
  }
  co_await curWorld->MakeMap(GameMain::Instance->MapSize);
  watch->set_CoroutineTip(TFMgr::Get("开天辟地"));
  // Lets a frame pass with the new tip set, before the rest runs in one go.
  co_await NextFrame();
  if (PlacesMgr::Instance) PlacesMgr::Instance->MakeRandomPlaces();
  curWorld->map->Draw();
  constexpr int FirstDay = 8;
  curWorld->Start(FirstDay, GameMain::Instance->QuickBuild ? 11 : 7);
  watch->set_CoroutineTip({});
}

// With onThings at 0.5, RoofSnow becomes 2.5 + 0.9 * 0.5 = 2.95. A map without snow data is saved
// with 0 and 2.5.
static Ref<SL_RENDER> snowOn(Map& map) {
  constexpr float BareRoof = 2.5f, WhiteRoof = 3.4f;
  auto snow = make<SL_RENDER>();
  snow->PlantSnow = snow->BuildingSnow = map.Snow ? map.Snow->onThings() : 0;
  snow->RoofSnow = std::lerp(BareRoof, WhiteRoof, snow->BuildingSnow);
  return snow;
}

void WorldMgr::Save(SL_GAME* gamedata) {
  Ref record = new SL_World;
  record->world = World::Instance;
  record->thing = ThingMgr::Instance->GetSaveData();
  record->areas = AreaMgr::Instance->GetSaveData();
  record->cmds = CommandMgr::Instance->GetSaveData();
  if (curWorld->map->Fog) record->fog = curWorld->map->Fog->GetSaveData();
  record->Render = snowOn(*curWorld->map);
  gamedata->World = record;
}

// PlantSnow is enough, as snowOn gives BuildingSnow the same value and reckons RoofSnow from it.
static void takeSnow(Map& map, SL_RENDER* saved) {
  if (saved && map.Snow) map.Snow->setOnThings(saved->PlantSnow);
}

void WorldMgr::takeWorld(World* saved) {
  curWorld = new World(saved);
  // The world is a new object, so the map's link back must be turned to it before the map is
  // drawn.
  curWorld->map->World = curWorld;
  curWorld->map->Draw();
}

// An exception reaches the main manager, which gives the game up.
void WorldMgr::Load(SL_GAME* gamedata) {
  auto& saved = *gamedata->World;
  AreaMgr::Instance->LoadSaveData(saved.areas);
  ThingMgr::Instance->LoadSaveData(saved.thing);
  CommandMgr::Instance->LoadSaveData(saved.cmds);
  takeWorld(saved.world);
  // The fog gets its record here and once more in AfterLoad, before the world starts.
  if (curWorld->map->Fog) curWorld->map->Fog->Load(saved.fog);
}

void WorldMgr::Load(SL_RPGMap* loaddata) {
  AreaMgr::Instance->LoadSaveData(loaddata->Areas);
  ThingMgr::Instance->LoadSaveData(loaddata->Things);
  CommandMgr::Instance->LoadSaveData(loaddata->cmds);
  takeWorld(loaddata->world);
  // Does the work of AfterLoad at once, except that no fog is restored from this kind of record.
  startLoaded();
  takeSnow(*curWorld->map, loaddata->Render);
}

void WorldMgr::AfterLoad(SL_GAME* data) {
  if (curWorld->map->Fog) curWorld->map->Fog->LoadSaveData(data->World->fog);
  startLoaded();
  takeSnow(*curWorld->map, data->World->Render);
}

void WorldMgr::startLoaded() {
  curWorld->LoadStart();
  ThingMgr::Instance->AfterLoad();
  CommandMgr::Instance->AfterLoad();
  AreaMgr::Instance->AfterLoad();
}

void WorldMgr::AfterLoad2(SL_GAME*) {
  CommandMgr::Instance->AfterLoad2();
  ThingMgr::Instance->AfterLoad2();
  // Falls last, so that whatever the two managers do above still counts as loading.
  IsLoading = false;
}

}  // namespace Tolvaran

#include "game/world_mgr.inc"
