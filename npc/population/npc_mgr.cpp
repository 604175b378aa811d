/*
 * Leads the crowd through a game: InitConfig reads the definitions and makes the helpers, Init
 * sets up what a running game needs, Step sees to the works, and Destroy lets go of it. InitConfig
 * has to come before Init, which passes the start on to the biographies made there. Save and Load
 * carry only popularity and the two settings for automatic works.
 */
#include "npc/population/npc_mgr.h"

#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/object/class.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "npc/mind/npc_event.h"
#include "npc/npc.h"
#include "npc/population/npc_experience_mgr.h"
#include "npc/population/npc_feature_mgr.h"
#include "save/records/sl_game.h"
#include "story/biographies/npc_biography_mgr.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "things/thing_mgr.h"
#include "work/enums/behaviour_work_kind.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Work = g_emBehaviourWorkKind;

NpcMgr::NpcMgr()
    : NeedFix{Work::Build, Work::Cooking,  Work::Mine,  Work::Hunting, Work::Plant,
              Work::Sew,   Work::Smithing, Work::Treat, Work::Handwork},
      NeedFix2{Work::Cutoff, Work::OutFire},
      AllNeed{Work::OutFire, Work::Build,    Work::Cooking, Work::Mine,     Work::Hunting, Work::Plant,
              Work::Sew,     Work::Smithing, Work::Treat,   Work::Handwork, Work::Cutoff,  Work::Carry} {}

Str NpcMgr::get_Desc() const { return TFMgr::Get("活物组成"); }

void NpcMgr::InitConfig() {
  loadSmallDefinitions();
  // Bodies come before races, because a mod's race is checked against the bodies that are known.
  loadBodies();
  loadRaces();
  loadBackstories();
  InitReincarnateData();
  FeatureMgr = new Tolvaran::NpcFeatureMgr;
  ExperienceMgr = new NpcExperienceMgr;
  BiographyMgr = new NpcBiographyMgr;
}

void NpcMgr::Init() {
  Instance = this;
  AniData->Init();
  if (BiographyMgr) BiographyMgr->Init();
  thingmgr = MainManager::GetManager<ThingMgr>();
  npcEvent = new NpcEvent;
  fillHandbook();
}

void NpcMgr::Step(float) {
  if (NeedUpdateWorkFree) {
    // Cleared before the check, so a request that comes up during it is kept for the next step.
    NeedUpdateWorkFree = false;
    DoCheckWorkFree();
  }
  bool due = NpcJobDirty || World::Instance->get_TolSecond() - LastAutoJobTime > AutoJobInterval;
  if (AutoUpdateJob == 1 && due) AutoDistributionWorks();
}

void NpcMgr::Save(SL_GAME* data) {
  data->HotNpc = List<List<int>>::make();
  for (auto& [id, hot] : HotNpc)
    if (!hot.empty()) data->HotNpc.Add({id, hot[0]});
  data->AutoUpdateJob = AutoUpdateJob;
  data->AutoJobType = AutoJobType;
}

void NpcMgr::Load(SL_GAME* data) {
  HotNpc = Dict<int, List<int>>::make();
  // Only id and points were saved. The rank is a filler until rankHotNpcs has run, which therefore
  // follows the loop.
  for (auto& hot : data->HotNpc)
    if (hot.Count() > 1) HotNpc[hot[0]] = {hot[1], 999};
  rankHotNpcs();
  AutoUpdateJob = data->AutoUpdateJob;
  AutoJobType = data->AutoJobType;
}

void NpcMgr::Destroy() {
  if (npcEvent) npcEvent->Destroy();
  // Let go of because Init makes a new one; BiographyMgr is kept, as InitConfig made it.
  npcEvent = nullptr;
  if (BiographyMgr) BiographyMgr->Destroy();
  Instance = nullptr;
}

Npc* NpcMgr::AddNpc(Npc* npc, int key, Map* map, g_emFightCamp camp) {
  thingmgr->AddNpcThing(npc, key, map);
  npc->SetCamp(camp);
  npc->InitNpcReal();
  m_lisNpc.Add(npc);  // for good: HasRacePlayerNpc counts those who have gone, too
  if (npc->get_IsPlayerThing() && SchoolMgr::Instance) SchoolMgr::Instance->UpdateCountNextStep();
  return npc;
}

Npc* NpcMgr::AddNpcTest(int key, Map* map) {
  Npc* npc = thingmgr->AddEmptyNpcThing("NpcBase");
  npc->InitNpc(GetRaceDef("Human"), true);
  return AddNpc(npc, key, map);
}

// Does nothing without a handbook. A race whose present definition comes from a mod is left out.
void NpcMgr::fillHandbook() {
  if (auto handbook = AllIllustratedHandMgr::Instance.get())
    for (auto& [name, race] : m_mapRaceDefs)
      if (race->FromMod.empty()) handbook->AddRaceDef(GetRaceDef(name));
}

}  // namespace Tolvaran

#include "npc/population/npc_mgr.inc"
