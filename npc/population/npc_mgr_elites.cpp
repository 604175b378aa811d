// Next lives, doubles, and beasts of great power.
#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/state/raised.h"
#include "defs/biome_def.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/terrain_def.h"
#include "game/by_weight.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/script_bearer.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "practice/npc_practice.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "world/outer/outspread_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using People = List<Ref<Npc>>;

// --- Doubles ---

Npc* NpcMgr::SplitNpc(Npc* npc) {
  // An invalid npc has no double, so callers must be ready for null.
  if (!npc->IsValid) return nullptr;
  Ref<Npc> copy;
  {
    // The inner block limits how long isOnlyRead stays raised: it covers the trip through JSON and
    // ends before AddThing takes the copy in.
    const Raised withoutClass(isOnlyRead);  // that begins when the copy has its number
    copy = fromJson<Npc>(toJson(npc));
  }
  // Whatever ID came through the JSON belongs to the original. It is cleared before AddThing, or
  // two things would claim one number.
  copy->ID = 0;
  copy->Key = npc->Key;
  ThingMgr::Instance->AddThing(copy);
  copy->JobEngine->RestEngine(npc);
  copy->AfterSplitNpc(npc);
  // Beginning comes last, when the copy is registered, stands on the original's cell and has had
  // its job engine and split state set from the original.
  ThingClassBase::begin(copy);
  return copy;
}

// --- Next lives ---

Ref<NpcRebornSaveData> NpcMgr::GetRebornSaveData(Npc* npc, int nRebornV) {
  // Kinds 4, 3 and 2 carry over all, three quarters or a quarter of the tree experience; other
  // kinds carry nothing and get null. With a total of 1000, kind 3 saves 750.
  float share = nRebornV == 4 ? 1 : nRebornV == 3 ? 0.75f : nRebornV == 2 ? 0.25f : 0;
  if (share == 0) return nullptr;
  auto data = make<NpcRebornSaveData>();
  data->nRebornV = nRebornV;
  data->fAddTreeExp = npc->get_Practice()->TreeExp_TotalAdd * share;
  // The modifier comes only with the first rebirth of its kind. The count is still the old one
  // here, because AfterRebornNpc raises it later. Kinds 3 and 4 share a modifier but are counted
  // apart.
  if (npc->dicRebornCount.get(nRebornV) == 0)
    data->addModifier = nRebornV == 2 ? "Modifier_Item_XianShiChongSheng" : "Modifier_Item_XieShiChongSheng";
  return data;
}

// Runs on whichever Npc stays in the world, after the change of bodies. Null data is a normal
// case: nothing is given back, but the rebirth still counts.
void NpcMgr::AfterRebornNpc(Npc* npc, NpcRebornSaveData* data) {
  if (data) {
    npc->get_Practice()->AddTreeExp(data->fAddTreeExp, true);
    if (!data->addModifier.empty()) npc->AddModifier(data->addModifier);
  }
  if (npc->dicRebornCount.isNull()) npc->dicRebornCount = Dict<int, int>::make();
  // A rebirth without saved data is counted under 1, so it can't use up the first time of kinds 2
  // to 4.
  ++npc->dicRebornCount[data ? data->nRebornV : 1];
}

// Tries the sources of a body in order: a spirit for a thing that became human, then a person
// reincarnated before, then a chance person, and last one from outside with a seed of his own.
// RebornNpc gives up if this returns null.
static Npc* newBody(Npc* npc) {
  NpcPropertyMgr* his = npc->PropertyMgr;
  const Str family = his->PrefixName, given = his->SuffixName;
  // If no spirit can be made, the search goes on below as for anybody else.
  if (npc->get_IsThingToHuman() && TongLingMgr::Instance) {
    if (Npc* spirit = TongLingMgr::Instance->CreatTongLingNpc(npc->ThingToHuman->thingid, npc->get_Sex(), given, family,
                                                              npc->Seed))
      return spirit;
  }
  RaceDef* own = npc->get_Race();
  Str race = own->RebornRace.empty() ? own->Name : own->RebornRace;
  // One who was reincarnated keeps family name, given name, sex, seed and ComeNpc.
  if (npc->Reaincarnate >= 1)
    return NpcRandomMechine::RandomNpc(race, npc->get_Sex(), npc->Seed, {}, family, given, npc->ComeNpc);
  int outside = npc->get_JiangHuSeed();
  if (outside < 1) return NpcRandomMechine::RandomNpc(race, g_emNpcSex::None, npc->Seed);
  SchoolGlobleMgr::Instance->RemoveJianghuNpcDie(outside);
  // This seed depends on the world's seed and the person's own. The race is the present one, not
  // the RebornRace used above.
  return NpcRandomMechine::RandomNpc(npc->RaceDefName, npc->get_Sex(), seedSum(World::Instance->GlobleSeed, outside));
}

void NpcMgr::RebornNpc(Npc* old, bool memery, int rebornV) {
  if (!old->IsValid || !old->get_CanReborn()) return;
  // Holds the old Npc until the end, since for an elite enemy it is the one removed below.
  Ref<Npc> npc = old;
  // The kind has to be asked before resetGongKind, which would leave nothing to recognise a God
  // by.
  if (npc->get_GongKind() == g_emGongKind::God) {
    for (const char* name :
         {"GodPractice_GodPowerEffect", "GodPractice_GodPowerEffect_A", "GodPractice_GodPowerEffect_B"})
      npc->RemoveModifier(name);
  }
  npc->resetGongKind();
  // Experience and counts are taken from the old life, so this must come before Reborn.
  auto data = GetRebornSaveData(npc, rebornV);
  npc->JobEngine->InterruptJob("", false);
  npc->Equip->UnEquipAll(true);
  Ref<Npc> body = newBody(npc);
  if (!body) return;
  // Both answers are noted before the exchange and the change of rank, since either may alter
  // them.
  const bool guest = npc->get_IsVistor();
  const bool disciple = npc->get_IsRealPlayerThing() && npc->get_IsDisciple();
  // Usually the old object lives on and takes over the new body, which is then thrown away. For an
  // elite enemy it is the reverse: the body enters the map on the same cell and in the same camp,
  // and the old object goes.
  Ref<Npc> kept = npc, gone = body;
  if (npc->get_IsEliteEnemy()) {
    AddNpc(body, npc->Key, npc->get_map(), npc->Camp);
    std::swap(kept, gone);
  } else {
    npc->Reborn(body, memery);
  }
  ThingMgr::Instance->RemoveThing(gone);
  kept->CloseEatP = false;
  AfterRebornNpc(kept, data);
  if (kept->get_IsSmartRace()) {
    if (guest) kept->AddModifier("SysVistorModifier", 1, false, 1, 60);
    kept->ChangeRank(g_emNpcRank::Worker);
  }
  kept->raise(g_emEvent::UpdateNpcView);  // the new body has neither grey hair nor old wounds
  if (disciple) SchoolMgr::Instance->UpdateNpcRemove(kept, true);
  SchoolMgr::Instance->UpdateCount();
  kept->InvokeMessageRemoveEven();
  if (GameWatch::Instance()->Mode != g_emGameMode::EditorRPG) {
    if (Ref<JobBase> rest = newJob<JobIdle>(5.f, "dazuo", TFMgr::Get("重生")))
      kept->JobEngine->BeginJobImmediately(rest);
  }
  OutspreadMgr::Instance->NpcFaithCountChange(kept, 0);
}

// --- Elite beasts ---

Str NpcMgr::RandomJYRace(TerrainDef* terrain, Map* map) {
  constexpr const char* COMMON = "JYRabbit";
  BiomeDef* biome = map->get_Biomedef();
  if (!biome || !terrain) return COMMON;
  // The first place that suits the terrain decides, so the order of JYLocate matters. Places
  // without beasts are passed over.
  for (auto& place : biome->JYLocate) {
    if (place->JY.empty() || !terrain->CheckVaild(place->TerrainType)) continue;
    // A negative index means that nothing could be drawn, and the common beast steps in.
    int drawn = placeByWeight(place->JY, byRate);
    return drawn < 0 ? Str(COMMON) : place->JY[drawn]->Race;
  }
  return COMMON;
}

// Fills in what the caller leaves open: null map, negative level and empty race each have a
// default. The difference is added afterwards, so level 5 with -2 gives 3.
Npc* NpcMgr::CreateEliteEnemy(const Str& race, int key, Map* map, int powerLevelDiff, int powerLevel, float scale,
                              bool isInvade) {
  if (!map) map = World::Instance->map;
  if (powerLevel < 0) powerLevel = GameEventMgr::enemyLevel();
  Str kind = race.empty() ? RandomJYRace(map->Terrain->GetTerrain(key), map) : race;
  Npc* npc = ThingMgr::Instance->AddNpc(kind, key, map, g_emFightCamp::Enemy);
  if (npc) npc->MakeSelfToEliteEnemy(powerLevel + powerLevelDiff, scale, isInvade);
  return npc;
}

People NpcMgr::CreateEliteEnemysAtKey(const Str& race, int bkey, Map* map, int followerCount, int powerLevel,
                                      int powerdiff, float scale, const Str& extraDrop, bool showmsg) {
  // Nothing comes to a map where the player has no active people.
  if (map->Things->GetPlayerActiveNpcs().empty()) return {};
  auto all = People::make();
  std::vector<int> taken;
  // In this walk true goes on to the next cell and false ends it. Unsuitable cells therefore
  // return true, but a failed creation returns false and stops the whole group.
  GridMgr::Inst->DoAroundKey(bkey, 50, [&](int, int key) {
    // Keeps the beasts more than 5 apart from each other.
    for (int other : taken)
      if (GridMgr::Inst->Distance(key, other) <= 5) return true;
    if (!map->CheckGridWalkAble(key)) return true;
    bool leads = all.empty();
    // The first beast leads with the full difference. Followers get 1 to 3 less, as the upper
    // bound is excluded: with 2 they have 1, 0 or -1.
    int diff = leads ? powerdiff : powerdiff - World::RandomRange(1, 4);
    Npc* npc = CreateEliteEnemy(race, key, map, diff, powerLevel, scale, true);
    if (!npc) return false;
    if (leads) npc->SetEliteExtraDrop(extraDrop);
    all.Add(npc);
    if (showmsg) MessageMgr::Instance->AddMessage(MessageId::MonstersComing, {Ref<Thing>(npc)});
    taken.push_back(key);
    // The leader is counted too. With 3 followers the walk goes on until there are 4 beasts, and
    // with 0 the leader stays alone.
    return all.Count() <= followerCount;
  });
  return all;
}

People NpcMgr::CreateEliteEnemysAtSide(const Str& race, g_emThingDir dir, Map* map, int followerCount, int powerLevel,
                                       int powerdiff, float scale, const Str& extraDrop) {
  return CreateEliteEnemysAtKey(race, map->GetRandomSideKey(dir), map, followerCount, powerLevel, powerdiff, scale,
                                extraDrop, true);
}

}  // namespace Tolvaran
