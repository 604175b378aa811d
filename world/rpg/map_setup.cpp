// A map's record becomes the running world, for play or for its editor.
#include "assets/tf_mgr.h"
#include "assets/tf_mgr_sl.h"
#include "core/json/json.h"
#include "core/json/lost_names.h"
#include "core/log/log.h"
#include "core/script/allowance.h"
#include "core/script/faults.h"
#include "core/state/raised.h"
#include "defs/biome_def.h"
#include "defs/enums/thing_type.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "game/enums/event.h"
#include "game/enums/game_error.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/i_manager_module.h"
#include "game/kinds_of_game.h"
#include "game/map_change_pack.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "lua/lua_mgr.h"
#include "map/affix_mgr.h"
#include "map/fog_of_war.h"
#include "map/generation/biomen_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "online/arena/rpg_yin_tian.h"
#include "practice/esoterica_mgr.h"
#include "practice/formations/zhen.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formations/zhen_shape.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "save/records/sl_game.h"
#include "save/records/sl_rpg_map.h"
#include "save/records/sl_things.h"
#include "save/save_check.h"
#include "story/modifiers/modifier_mgr.h"
#include "story/progress/challenge_mgr.h"
#include "things/item_thing.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/sect_settings.h"
#include "world/people/jianghu_mgr.h"
#include "world/rpg/adventure_screen.h"
#include "world/rpg/rpg_defs.h"
#include "world/rpg/rpg_elements.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg.h"
#include "world/rpg/sl_rpg_info.h"

namespace Tolvaran {

namespace {

// Turns the text of a map pack into the running world, either for an adventure or for the map's
// editor. Both setup coroutines show the loading text, take the pack from GameWatch and pass it to
// loadMap, which reads the record, loads the managers from it and gives its things their options.
// For play, what the party brought from home in RPGNow is merged in on the way. RPGMapLoadFinish
// then works on that loaded map and on RPGInfo, which loadMap took from the record. A failed load
// is logged and leaves a mark, in RPGNow->BrokenMap for play and in GameWatch's Error for the
// editor.
Task<> showLoading() {
  GameWatch::Instance()->set_TipTitle(TFMgr::Get("载入场景数据"));
  GameWatch::Instance()->set_CoroutineTip(TFMgr::Get("进入场景"));
  co_await NextFrame();
}

void takeOverFromHome(SL_RPG& stay) {
  ChallengeMgr::Instance->LoadChallengeDatas(stay.ChallengeData);
  IManagerModule* managers[] = {PracticeMgr::Instance, JianghuMgr::Instance};
  // Both managers finish one phase before either begins the next, so an AfterLoad can rely on the
  // other's Load.
  for (auto manager : managers) manager->Load(stay.LoadFromMainMap);
  for (auto manager : managers) manager->AfterLoad(stay.LoadFromMainMap);
  for (auto manager : managers) manager->AfterLoad2(stay.LoadFromMainMap);
  // The reference keeps the old variables alive past set_Var, since takeOverStart still reads from
  // them. Without a saved RVar nothing is replaced, and both are the same object.
  Ref former = RuntimeVar::get_Var();
  if (stay.RVar) RuntimeVar::set_Var(new RuntimeVar(*stay.RVar));
  RuntimeVar::get_Var()->takeOverStart(former);
  RuntimeVar::get_Var()->takeOverLater(stay.sectRules, stay.OriMapMid);
  RPGMapMgr::Instance->YinTian->Load(stay.YinTianFromRPG);
  stay.settings->apply(stay.EnterNpcsBackup.Keys());
}

}  // namespace

void RPGMapMgr::loadMap(RPGMapPack& pack, bool forPlay) {
  // The path names the record for the allowance, the parser and the translation; the text itself
  // comes from the pack.
  const std::string file = "/Settings/RPG/Maps/" + pack.Map.str() + "/" + MapFileName;
  WorldMgr::Instance->IsLoading = true;
  Ref<SL_RPGMap> record;
  // Parsing and checking come before the managers load anything, so an exception here finds them
  // unchanged. The record is declared outside because the rest of the method goes on using it.
  Allowance::use(file, [&] {
    record = fromJson<SL_RPGMap>(pack.SLDataTxt, file);
    checkMap(record, pack.Size);
  });
  // An edited map keeps its own wording and isn't translated.
  if (forPlay) TFMgr_SL::get_Instance()->Translate(record, file, "/Settings/RPG/Maps");
  // Has to be set before the loop over the things below, which looks up and adds their objects in
  // it.
  RPGInfo = record->RPGInfo;

  LuaMgr::Instance->LoadMap(record->ModSave);
  // In play the party's script state goes on from map to map; the editor takes the one stored with
  // the map.
  LuaMgr::Instance->ModSyncLoad(forPlay ? RPGNow->luaSync : record->luaSync);
  ModifierMgr::Instance->Load(record->Modifiers);
  EsotericaMgr::Instance->Load(record->Esotericals);
  if (!forPlay) PracticeMgr::Instance->RGongMgr->Load(record->RandomG);
  FightMgr::Instance->SkillTemplate->Load(record->Skills);
  if (forPlay) record->world->GameMode = g_emGameMode::RPG;
  WorldMgr::Instance->Load(record);
  // Cells are numbered row after row from 0, so a map of size 3 has the cells 0 to 8.
  for (int cell = 0; cell < pack.Size * pack.Size; ++cell) World::Instance->map->Terrain->RefuseFloor(cell, true);
  // Comes after the map's own load, so that the party's state is laid over it, and before the
  // later phases, which then see both.
  if (forPlay) takeOverFromHome(*RPGNow);
  WorldMgr::Instance->AfterLoad2(nullptr);
  if (forPlay) RemoveBuildHelpThing();
  LuaMgr::Instance->AfterLoad(nullptr);

  ModifierMgr::Instance->UpdateMID();
  EsotericaMgr::Instance->UpdateMID();
  for (auto& thing : record->Things->Things) _DoInitRPGThing(thing);
  LuaMgr::Instance->SetGlobal("RPGMode", true);
}

// After a failure the scene gives way to the sect's.
Task<> RPGMapMgr::_SetupMap() {
  // The coroutine is suspended while the loading text is shown, and this reference keeps the
  // manager alive until it has finished.
  Ref<RPGMapMgr> keep = this;
  co_await showLoading();
  // The exchange empties the slot, so a later load can't pick up the same pack again.
  Ref<RPGMapPack> pack = std::exchange(GameWatch::Instance()->RPGPack, nullptr);
  try {
    AffixMgr::Instance->SetAffix(RPGNow->Affixes);
    DoRPGLua("SetRunWorld", {RPGNow->RPGWorld, pack->Map});
    Faults::afterMods = true;  // a map can come from anywhere
    Faults::contain([&] { loadMap(*pack, true); });
    World::SetRandomSeed(0);  // the map has brought that with which it was made
    // Read after loadMap, because the clock is that of the map just loaded.
    EnterMapSec = World::Instance->TolSecondD;
  } catch (const std::exception& e) {
    KLog::Err("the adventure's map {0}: {1}", pack->Map, e.what());
    RPGNow->BrokenMap = pack->Map;
  }
}

Task<> RPGMapMgr::_SetupBuildMap() {
  Ref<RPGMapMgr> keep = this;
  co_await showLoading();
  Ref<RPGMapPack> pack = std::exchange(GameWatch::Instance()->RPGPack, nullptr);
  try {
    Faults::afterMods = true;
    const Raised noting(LostNames::listening);  // saved again, the map would lack it for good
    Faults::contain([&] { loadMap(*pack, false); });
    EditFolder = pack->Map;
    // "caves/deep" gives "deep". Without a slash rfind returns npos, and npos + 1 wraps to 0, so
    // the whole name is kept.
    MapName = pack->Map.str().substr(pack->Map.str().rfind('/') + 1);
  } catch (const std::exception& e) {
    KLog::Err("the adventure's map {0}: {1}", pack->Map, e.what());
    GameWatch::Instance()->Error = g_emGameError::LoadFail;
  }
}

void RPGMapMgr::RPGMapLoadFinish() {
  if (!inAdventure() || !RPGNow) return;
  _ParseAndSetState(&info());
  run("function(info) GMod.RPGMAP:ParseMapData(info) end", {RPGInfo});
  SwitchFinish();
  EventInitialize(RPGInfo);
  // Counted last, so the scripts run above still see the number without this map.
  ++RPGNow->SwitchMapCount;
}

void RPGMapMgr::SwitchFinish() {
  if (!RPGNow) return;
  // The party's flags replace those of the map.
  World::Instance->WorldFlags = RPGNow->WorldFlags;
  DeserializeBag();
  AdventureScreen::Get().Show();
  DoRPGLua("SwitchMapFinish", {RPGNow});
  RuntimeVar::get_Var()->endStart();  // if nobody could be placed
  SetMapSetting(info().SettingInfo.get());
  GameMain::Instance->AllGod = RPGNow->AllGod;
  for (auto event : {g_emEvent::NpcDeath, g_emEvent::NpcHealthStateChanged})
    EventMgr::Instance->RegisterEvent(event, method(this, &RPGMapMgr::NpcDown));
  Map& map = *World::Instance->map;
  // The rest concerns fog alone, so a step that every map needs belongs above this return.
  // SetMapSetting comes earlier because it may call SetNoFog.
  if (!map.Fog) return;
  map.Fog->followThings(*map.Things);  // the party sees at once, even if a window holds the game
  map.Fog->Step(0);
}

// An empty or unknown name leaves the present biome as it is.
void RPGMapMgr::useBiome(const Str& name) {
  BiomeDef* biome = name.empty() ? nullptr : BiomenMgr::GetBiomenDef(name);
  if (!biome) return;
  World::Instance->map->set_Biomedef(biome);
  Stage::Get().get_MapPicture()->UpdateBrushLayer(biome);
  Stage::Get().get_MapPicture()->UpdateSkyColor(biome);
}

void RPGMapMgr::SetMapSetting(SL_RPGSettingInfo* setting) {
  if (!setting) return;
  Map& map = *World::Instance->map;
  useBiome(setting->BiomeName);
  // OpenFog wins over the recovery time: with OpenFog 1 and FogRecoveryTime 30, FreezeTime isn't
  // touched.
  if (setting->OpenFog > 0)
    map.SetNoFog();
  else if (setting->FogRecoveryTime > 0 && map.Fog)
    map.Fog->FreezeTime = setting->FogRecoveryTime;
  map.CantFly = setting->NoFly > 0;
}

// Defaults fill gaps only: an extra that the map has already set for this thing keeps its value.
void RPGMapMgr::_DoInitRPGThing(Thing* thing) {
  if (thing->get_IsPlayerThing()) return;
  Ref object = GetInteractiveObjectForThingID(thing->ID, true);
  auto kind = GetThingRPGType(thing);
  for (auto& [name, extra] : ThingExtras)
    if (!extra->DefaultValue.empty() && extra->fits(kind) && !object->LuaPostProcessing.ContainsKey(name))
      object->LuaPostProcessing[name] = extra->GetDefaultValue(thing);
  addUsualOptions(thing, object);
}

void RPGMapMgr::addUsualOptions(Thing* thing, RPG_Element_InteractiveObject* object) {
  // A list that exists counts as decided, even an empty one, so a thing can be left without
  // options on purpose.
  if (object->opts) return;
  object->MakeOptsNotNull();
  auto kind = GetThingRPGType(thing);
  auto item = as<ItemThing>(thing);
  bool carried = item && (item->InWhoseBag > 0 || item->EquipByWho > 0);
  for (auto& [name, def] : Opts)
    if (def->fits(kind) && def->GetDefaultActive(thing, carried)) object->AddOpt(make<RPG_InteractiveOpt>(name));
}

// loadMap calls this for play alone, so the editor keeps its markers.
void RPGMapMgr::RemoveBuildHelpThing() {
  for (auto marker : {BornPointMarker, PointMarker})
    for (auto& building : ThingMgr::Instance->GetThingList(g_emThingType::Building, marker))
      ThingMgr::Instance->RemoveThing(building);
}

Ref<Zhen> RPGMapMgr::CreateZhen(const Str& zhenname, const Str& zhen, const List<Ref<Npc>>& npcs) {
  auto shape = make<ZhenShape>();
  shape->ShapeName = zhenname;
  shape->Enemy = 1;
  // The nodes are read from the text and must be in the shape before the formation is made from
  // it.
  ZhenMgr::Instance->SetShapeNode(shape, ZhenMgr::Instance->ShapeInfo2Nodes(zhen));
  return ZhenMgr::Instance->CreateZhen(false, shape, npcs);
}

// Taking off is refused inside a building, landing where the cell below can't be walked on. A
// NoSwitchFlyS other than 0 blocks both.
bool RPGMapMgr::CheckChangeFlyState(Npc* npc, bool tofly) {
  if (!npc->get_CanDoAction() || npc->NoSwitchFlyS != 0) return false;
  return tofly ? !npc->InBuilding : npc->get_map()->CheckGridWalkAble(npc->Key, false);
}

}  // namespace Tolvaran
