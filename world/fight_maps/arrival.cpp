// The map is built, and the visit begins.
#include "assets/tf_mgr.h"
#include "core/events/global_event.h"
#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/state/raised.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/areas/area_mgr.h"
#include "map/fog_of_war.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "save/seven_zip_helper.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/fight_map_builder.h"
#include "world/fight_maps/fight_map_helper.h"
#include "world/fight_maps/fight_map_ids.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/fight_map_people.h"
#include "world/outer/place_def.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

void say(const char* text) {
  GameWatch::Instance()->set_TipTitle(TFMgr::Get("进入场景"));
  GameWatch::Instance()->set_CoroutineTip(TFMgr::Get(text));
}

// After a failure nothing more is done, and the scene gives way to the sect's.
void attempt(const std::function<void()>& step) {
  MainMapData& home = *FightMapMgr::MainMap;
  try {
    // Once a step has failed, the later ones are skipped. The second step of _SetupMap relies on
    // this, since it uses a builder that exists only if the first one got that far.
    if (!home.Abandoned) Faults::contain([&] { step(); });
  } catch (const std::exception& e) {
    KLog::Err("the fight map of {0}: {1}", home.FromMap, e.what());
    home.Abandoned = true;
  }
}

void rememberFog(FogOfWar& fog, const List<uint8_t>& packed) {
  // Bounds what the unpacked fog may take: 262144 cells of one byte.
  constexpr size_t MostCells = 512 * 512;
  std::string seen = SevenZip::SevenZipHelper::Unzip(std::string(packed.begin(), packed.end()), 0, MostCells);
  std::vector<uint8_t> values = fog.values();
  if (seen.size() != values.size()) return;  // the map has been replaced by another
  // The lower of the two values stays, so the saved fog can lower a cell but never raise it: 200
  // now and 40 saved gives 40.
  for (size_t cell = 0; cell < values.size(); ++cell) values[cell] = std::min(values[cell], uint8_t(seen[cell]));
  fog.setValues(values);
  // The events follow setValues, so a listener that looks at the fog finds it restored.
  for (int cell = 0; cell < int(values.size()); ++cell)
    if (values[cell] != FogOfWar::Untouched)
      GlobleEvent::Instance->EventTriger(g_emGlobleEventType::OpenFog, {cell, 0, true});
}

Task<> setUpAgain() {
  // Walks a copy, since removing things may change NpcList during the loop.
  for (auto& npc : ThingMgr::Instance->NpcList.copy()) ThingMgr::Instance->RemoveThing(npc, false, /*npcdestroy=*/true);
  co_await FightMapMgr::Instance->_SetupMap(false);
  GameWatch::Instance()->set_CoroutineTip({});
}

}  // namespace

void FightMapMgr::SetupMap() {
  if (isVisiting()) GameWatch::Instance()->StartMonoCoroutine(setUpAgain());
}

Task<> FightMapMgr::_SetupMap(bool outpath) {
  // Holds the manager for as long as the coroutine is suspended between frames.
  Ref<FightMapMgr> keep = this;
  Faults::afterMods = true;  // the party comes from a save, and the map can come from anywhere
  std::optional<FightMapBuilder> builder;
  say("载入场景数据");
  // The frame in between lets the new tip appear before the long work starts; the same holds for
  // the other waits here.
  co_await NextFrame();
  attempt([&] { builder.emplace(*this, outpath).build(); });
  say("载入角色数据");
  co_await NextFrame();
  // Runs in a later frame than the build and uses the same builder. The map's people are placed
  // first, then the party, and the scripts hear AfterLoad when both are there.
  attempt([&] {
    FightMapPeople(*this, builder->record()).place();
    builder->placeParty();
    LuaMgr::Instance->AfterLoad(nullptr);
  });
  say("最后的准备");
  co_await NextFrame();
}

// Needs a party of at least one, because the camera goes to its first member. The helper is made
// first, as the Enter call and the extra items go through it.
void FightMapMgr::FightMapLoadFinish() {
  Map& map = *World::Instance->map;
  {
    Raised drawing(MainManager::Instance->DrawLoading);
    const Str& script = visitedPlace()->FightMap->Class;
    Helper = new FightMapHelper;
    Helper->Init(MainMap->FromMap, script.empty() ? Str("FightMapNormal") : script);
    Stage::Get().LookAt(npcsOf(PlayerAttackNpcs)[0]->Key);
    Helper->tell("Enter");
    // Fog that cannot be read is only logged, and the visit goes on with the fog as the map has
    // it.
    try {
      if (!memory()->Fog.empty()) rememberFog(*map.Fog, memory()->Fog);
    } catch (const std::exception& e) { KLog::Err("the saved fog of {0}: {1}", MainMap->FromMap, e.what()); }
    for (auto& extra : DynamicItems.get(MainMap->FromMap))
      if (ItemThing* item = Helper->AddItem(extra->key, extra->def, nullptr, 1, -1, false, /*needclick=*/false))
        item->HideHUD = true;
  }
  // The check is in place before the first Step, so that step already keeps to the rules for those
  // who fly.
  map.Fog->FunCheckOpenAble = method(this, &FightMapMgr::FunCheckFogOpenAble);
  map.Fog->followThings(*map.Things);  // the party sees at once, even if a window holds the game
  map.Fog->Step(0);
  listen();
  warnOfTrespass();
  FightMapEnterTime = World::Instance->TolSecondD;
  PlayerNews::achieve(IsSchoolCore ? AchievementId::AtAnotherGate : AchievementId::IntoTheWilds);
}

void FightMapMgr::listen() {
  using enum g_emEvent;
  auto on = [this](std::initializer_list<g_emEvent> events, auto handler) {
    for (auto event : events) EventMgr::Instance->RegisterEvent(event, method(this, handler));
  };
  // Lingering is handled like death, by the same handler.
  on({NpcDeath, NpcLingering}, &FightMapMgr::NpcBeKill);
  on({NpcHealthStateChanged}, &FightMapMgr::NpcDown);
  on({g_emEvent::FightBodyBeHit, WillFightBodyBeHit, ThingFightBodyBeHit}, &FightMapMgr::FightBodyBeHit);
  on({g_emEvent::NpcEnterArea}, &FightMapMgr::NpcEnterArea);
  on({g_emEvent::NpcLeaveArea}, &FightMapMgr::NpcLeaveArea);
}

void FightMapMgr::warnOfTrespass() {
  constexpr float Grace = 30;
  // There is no warning where the map belongs to no sect, trade is closed, the place has no
  // enemies, the sect has submitted, or passage is open.
  if (MapSchool < 1 || !TradeMgr::Instance->MODULE_OPEN || MainMap->NoEnemy || IsSubmission ||
      TradeMgr::Instance->IsPlaceOpenBoard(MainMap->FromMap))
    return;
  // The relation changes on arrival; leaving within the grace time does not undo it here.
  SchoolMgr::Instance->AddSchoolRelation(MapSchool, TrespassRelation);
  Stage::Get().ShowStory(TFMgr::Get("警告"),
                         formatText(TFMgr::Get("未获得通行权，门派的大能正在赶来的路上，请速速离开此地。"),
                                    SchoolGlobleMgr::Instance->GetSchoolName(MapSchool)));
  // The attack is left to the script timer, which calls back into the manager by this text.
  // Renaming NoOpenBorderAttack means changing the string too.
  LuaMgr::Instance->DoString(formatText("GameMain:GetMod('_TimeScript'):AddWaitScript('{0}', '{1}')", Grace,
                                        "CS.Tolvaran.FightMapMgr.Instance:NoOpenBorderAttack()"));
}

// Who flies sees neither into rooms nor into rock.
bool FightMapMgr::FunCheckFogOpenAble(int key, int npcid) {
  constexpr float Landing = 0.5f;
  auto npc = ThingMgr::Instance ? Npc::byId(npcid) : nullptr;
  if (!npc || !npc->IsValid) return false;
  // After landing the view stays shut for a moment: with LeaveFlyTime 10, a check at 10.3 fails
  // and one at 10.5 passes.
  if (!npc->IsFlying) return World::now() - npc->LeaveFlyTime >= Landing;
  if (AreaMgr::Instance->roomAt(key)) return false;
  // Reached only in flight and outside rooms. An empty cell or an ordinary plant can be seen; just
  // plants of the kind Mine block the view.
  Thing* plant = World::Instance->map->Things->GetThingAtGrid(key, g_emThingType::Plant);
  return !plant || plant->def->Plant->Kind != g_emPlantKind::Mine;
}

}  // namespace Tolvaran
