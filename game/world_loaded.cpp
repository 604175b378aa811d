// What a loaded world still needs, and the conditions of the finale.
#include "assets/tf_mgr.h"
#include "core/text/name_hash.h"
#include "defs/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/enums/world_flag.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "practice/npc_practice.h"
#include "save/globle_data_mgr.h"
#include "story/events/game_event_mgr.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

enum Finale { GodsFinale = 10128, HighestFinale = 10129, SubmissionFinale = 10127, TimeFinale = 10130 };
constexpr int LastDay = 1999;
constexpr int GodsNeeded = 50;

int finaleOfGods() {
  int gods = 0;
  for (auto& npc : ThingMgr::Instance->NpcList) {
    if (!npc->get_IsRealPlayerThing() || npc->get_IsPuppet() || npc->get_IsZombie()) continue;
    if (npc->IsGod && ++gods == GodsNeeded) return GodsFinale;
    if (npc->get_Practice() && npc->get_Practice()->GodCount > 8) return HighestFinale;
  }
  return 0;
}

}  // namespace

void World::LoadStart() {
  if (OldData* old = SchoolMgr::Instance->OldSchoolData) InitOldSchool(old->Name, old->Rank, old->Master);
  if (!WorldFlags) WorldFlags = Dict<int, int>::make();
  if (!ReincarnateSee) ReincarnateSee = List<int>::make();
  if (!FuSaves) FuSaves = Dict<Str, float>::make();
  map->AfterLoad();
  if (!map->Seed.empty()) GlobleSeed = nameHash(map->Seed);
  Weather->LoadInit(map);
  bool mourning = KongMing;
  ChangeDay();
  KongMing = mourning;  // it is still the same day
  IsStart = true;
  if (LingView) Stage::Get().get_MapPicture()->UpdateLingTex();
  if (GameMode == g_emGameMode::Challenge) LATER("the challenge of a loaded game");
  auto watch = GameWatch::Instance();
  bool normal = GameMode == g_emGameMode::Normal || GameMode == g_emGameMode::HardCore;
  if (!HasTeacher && normal && DayCount <= 1) watch->StartMonoCoroutine(ShowTeacher());
  GameFix();
  if (!CallAffixDog && AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::CallLsDog) > 0)
    watch->StartMonoCoroutine(CallDog(10));
}

void World::GameFix() {
  float version = GameWatch::Instance()->LoadVersion;
  if (version > 0 && version < 0.9908f) SetFlag(100022, 0);
  if (version > 0 && version <= 0.9462f) GlobleDataMgr::Instance->CleanFood();
  CheckFinaleAll(0);
}

void World::InitOldSchool(const Str& schoolname, g_emPrestigeRank rank, const Str& master) {
  Ref sect = new SchoolData;
  sect->ID = GameDefine::OLD_SCHOOLID;
  sect->Name = schoolname;
  sect->Rank = rank;
  sect->Desc =
      formatText(TFMgr::Get("由{0}一手创建的修行门派，自成立以来，便如异军突起，短短数年便成就宗师气象，于修行界占"
                            "据一席之地，留下赫赫威名。"),
                 master);
  SchoolGlobleMgr::Instance->AddNewSchool(sect->ID, sect);
}

void World::CheckFinaleAll(int test) {
  if (test == 0) {
    if (GetFlag(g_emWorldFlag::FinaleActive) > 0 || Warehouse->GetBuildingCount("Building_SleeveSpace") == 0) return;
    test = GetFinaleSucOK();
    if (test == 0) return;
  }
  GameEventMgr::Instance->TriggerEvent(test);
  SetFlag(g_emWorldFlag::FinaleActive, 1);
  EventMgr::Instance->EventTrigger(g_emEvent::FinaleActive);
}

int World::GetFinaleSucOK() {
  if (int finale = finaleOfGods()) return finale;
  return DayCount > LastDay ? TimeFinale : 0;
}

}  // namespace Tolvaran
