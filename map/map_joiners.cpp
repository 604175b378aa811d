// Strangers who want to join, and those who pass by.
#include "assets/tf_mgr.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/on_fight_map.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "things/enums/item_lable.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/new_job.h"
#include "work/jobs/visitor_jobs.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/rpg/adventure_screen.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

// Why somebody waits to be spoken to.
enum WaitsAs { Admirer = 2, Captive = 12, PassingAnimal = 13 };

// Every path that makes somebody wait ends here, so flag and job are given together. The number in
// as goes to JobWaitHelp unchanged, whether it comes from the enum above or is a walker's
// helptype.
static void waitForPlayer(Npc* npc, int as, const Str& desc, int event) {
  npc->AddSpecialFlag(g_emNpcSpecailFlag::WaitHelping);
  npc->JobEngine->BeginJob(newJob<JobWaitHelp>(as, desc, event));
}

// Counts only those with a Reaincarnate above 0 who are not prefabs. Callers ask after AtG has
// been tested, so somebody who found no place on the map is not noted.
static void noteReincarnation(Npc* npc) {
  if (npc->Reaincarnate > 0 && !npc->IsPrefabNpc) World::Instance->AddReincarnateSee(npc->Reaincarnate);
}

// --- Joiners ---

void Map::_AddJoiner(const Str& race, int count, int level, const Str& desc, int eventid, const List<float>& fb,
                     const Fn<int()>& getKey, const Action<Npc*, Str, int>& afterCreate) {
  NpcMgr& people = *NpcMgr::Instance;
  // Asked once, before the draw, so the whole group is drawn for the same race.
  Str theirRace = people.GetRandomRace(race);
  List<Ref<Npc>> joiners =
      NpcRandomMechine::RandomBestNpcs(theirRace, count, level, people.ThinkReincarnateRate(0.002f));
  // Whole-number halving: level 7 gives 3, level 1 gives 0, and from level 10 on it stays at 5.
  int richest = std::clamp(level / 2, 0, 5);
  for (auto& npc : joiners) {
    int key = getKey ? getKey() : 0;
    // Without getKey, or with a key that fails the check, each joiner gets a side key of their
    // own.
    if (!CheckKeyVaild(key)) key = GetRandomSideKey(g_emThingDir::None);
    npc->Rank = g_emNpcRank::Joiner;
    ThingMgr::Instance->EquptNpc(npc, 0, g_emNpcRichLable(World::RandomRange(0, richest)));
    // A place of 0 means that no walkable cell was found. Such a joiner isn't added, but still
    // goes through the steps below, and the last loop removes them.
    if (int place = GetWalkableAround(key, 5)) people.AddNpc(npc, place, this, g_emFightCamp::Friend);
    // The position in fb is the property type: {0, 5} adds 5 to property 1 and leaves property 0
    // alone. An empty list changes nothing.
    for (int i = 0; i < fb.Count(); ++i)
      if (fb[i] != 0) npc->PropertyMgr->BaseData->AddAddion(g_emNpcBasePropertyType(i), fb[i], 0, true);
    // Called last, so the job of waiting begins when place and properties are settled.
    if (afterCreate) afterCreate(npc, desc, eventid);
  }
  if (World::RandomRate(0.05f)) {
    // Copied so that the joiners don't end up in the list of the player's active people.
    List<Ref<Npc>> together = Things->GetPlayerActiveNpcs().copy();
    together.AddRange(joiners);
    NpcRandomMechine::MakeRelation(together.Count() - 1, together, false);
  }
  // Removal waits until the relations are made, because the list used for them still holds the
  // joiners without a place.
  for (auto& npc : joiners) {
    if (npc->AtG)
      noteReincarnation(npc);
    else
      ThingMgr::Instance->RemoveThing(npc);
  }
}

void Map::AddJoiner(const Str& race, int count, int level, int eventid, const List<float>& fb) {
  // Here the event id is not handed on, and no text or callback either.
  if (onFightMap()) return FightMapMgr::Instance->AddJoiners(race, count, level, 0, fb);  // they go to the sect's gate
  _AddJoiner(race, count, level, TFMgr::Get("慕名而来"), eventid, fb, {},
             [this](Npc* npc, Str desc, int event) { _NormalJoinerAfter(npc, desc, event); });
}

void Map::_NormalJoinerAfter(Npc* npc, const Str& desc, int eventid) { waitForPlayer(npc, Admirer, desc, eventid); }
void Map::_GrabJoinerAfter(Npc* npc, const Str& desc, int eventid) { waitForPlayer(npc, Captive, desc, eventid); }

// Gathers up to count cells around the captor, then lets _AddJoiner take one for each captive.
// Captives wait under another number than those who come of their own will.
void Map::GrabJoiner(Npc* from, const Str& race, int count, int level, const List<float>& fb) {
  std::vector<int> free;
  int taken = 0;
  // The walk goes on while the callback returns true, so with a count of 3 it stops at the third
  // cell. Walkability isn't tested here: _AddJoiner looks for a walkable cell around each key.
  GridMgr::Inst->DoAroundKey(from->Key, 50, [&](int, int key) {
    if (!Things->GetThingAtGrid(key, g_emThingType::Npc) && !Things->GetThingAtGrid(key, g_emThingType::Building))
      free.push_back(key);
    return int(free.size()) < count;
  });
  // Both lambdas hold references to locals, which works because _AddJoiner calls them before it
  // returns. When the cells run out, the key is 0.
  _AddJoiner(
      race, count, level, TFMgr::Get("劫掠而来"), 0, fb, [&] { return taken < int(free.size()) ? free[taken++] : 0; },
      [&](Npc* npc, Str desc, int event) {
        npc->Face2Pos(from->Key);
        _GrabJoinerAfter(npc, desc, event);
      });
}

// --- Visitors ---

static void wound(Npc* npc) {
  ThingMgr& things = *ThingMgr::Instance;
  Str name = things.RandomItemDefname(g_emItemLable::Weapon, 0, 12);
  // With no name drawn, no such item, or an item without Equip, the visitor stays unhurt.
  ThingDef* weapon = name.empty() ? nullptr : things.GetDef(g_emThingType::Item, name);
  if (!weapon || !weapon->Item->Equip) return;
  for (int times = World::RandomRange(1, 4); times > 0; --times)
    GameDefine::RandomDamage(npc, weapon->Item->Equip->AtkDamage, 0.5f, weapon->get_ThingName(), false, 1);
}

// Places a finished npc, makes them wait, and settles at the end whether they really came. The
// other overloads all lead here.
void Map::AddWalker(Npc* npc, const Str& bnt, int helptype, int eventid, const Str& addparam) {
  npc->Rank = g_emNpcRank::Joiner;
  // Each attempt draws a new side key, since one side may have no walkable cell. After five
  // failures the npc goes on without a place and is removed at the bottom.
  for (int attempt = 0; attempt < 5; ++attempt) {
    int place = GetWalkableAround(GetRandomSideKey(g_emThingDir::None), 5);
    if (!place) continue;
    NpcMgr::Instance->AddNpc(npc, place, this, g_emFightCamp::Friend);
    break;
  }
  waitForPlayer(npc, helptype, bnt, eventid);
  if (npc->Needs) {
    // The amounts are zero or negative, so a visitor arrives with these needs somewhat run down,
    // as after a journey.
    npc->Needs->AddNeedValue(g_emNeedType::Food, World::RandomRange(-40.f, 0.f));
    npc->Needs->AddNeedValue(g_emNeedType::Water, World::RandomRange(-20.f, 0.f));
    npc->Needs->AddNeedValue(g_emNeedType::Rest, World::RandomRange(-50.f, 0.f));
  }
  if (addparam == "RandomDamage") wound(npc);
  // A seed above 0 ties the npc to the school records: marked as roaming if they were placed,
  // given back if they were not. It is read before the npc can be removed.
  int seed = npc->get_JiangHuSeed();
  if (npc->AtG) {
    if (seed > 0) SchoolGlobleMgr::Instance->setOut(seed, JHNpcData::Roaming);
    noteReincarnation(npc);
  } else {
    if (seed > 0) SchoolGlobleMgr::Instance->AddJianghuNpcBack(seed);
    ThingMgr::Instance->RemoveThing(npc);
  }
}

// The result only tells that the seed gave somebody. It is returned even if no place was found and
// the npc was removed again.
Npc* Map::AddWalker(int lseed, const Str& bnt, int helptype, int eventid, const Str& addparam) {
  Npc* npc = JianghuMgr::Instance->GetNpc(lseed);
  if (npc) AddWalker(npc, bnt, helptype, eventid, addparam);
  return npc;
}

// Now and then a visitor is somebody from an earlier life.
static Npc* rebornVisitor(const Str& race, int helptype, int glevel, int school) {
  constexpr int Trader = 11;
  NpcMgr& people = *NpcMgr::Instance;
  Ref<ReincarnateData> life;
  if (World::RandomRate(people.ThinkReincarnateRate(0.001f))) life = people.RandomReincarnateData();
  bool anyBeast = race == "_RANDOMYAOGUAI_";
  const List<Str>& beasts = NpcMgr::GentrateNpcRaceWithOutHuman;
  // No life is drawn unless the roll succeeds, and an empty list of beasts has no index to draw
  // from. Either way the caller turns to an ordinary visitor.
  if (!life || (anyBeast && beasts.empty())) return nullptr;
  Str kind = anyBeast ? beasts[World::RandomRange(0, beasts.Count())] : people.GetRandomRace(race);
  Npc* npc = NpcRandomMechine::RandomNpc(kind, life->Sex, 0, {}, life->LastName, life->FristName, true, school);
  // The upper bound is left out, as in the index draw above: helptype 11 gets label 4, the others
  // 0 to 4.
  if (npc)
    ThingMgr::Instance->EquptNpc(npc, glevel, g_emNpcRichLable(World::RandomRange(helptype == Trader ? 4 : 0, 5)));
  return npc;
}

// The first indexes of a sect belong to its named people, who don't come by chance.
static Npc* ordinaryVisitor(int glevel, int school) {
  // The stage is passed twice, as both ends of the range, so a level of 1 or more asks for exactly
  // its own stage. A level below 1 passes 0.
  int stage = glevel >= 1 ? int(GameDefine::GetGongStageLevel(glevel)) : 0;
  auto drawn =
      SchoolGlobleMgr::Instance->GetRandomSchoolNpcIndex(school, 1, stage, stage, {}, school < 1 ? 1000 : 8, true);
  return drawn.empty() ? nullptr : JianghuMgr::Instance->GetNpc(drawn[0]);
}

// The race matters only for the reborn; an ordinary visitor is drawn by level and school. A round
// in which neither is found adds nobody, so fewer than count may come.
void Map::AddWalker(const Str& race, int count, const Str& bnt, int helptype, int eventid, const Str& addparam,
                    int glevel, int school) {
  for (int i = 0; i < std::min(count, MostMade); ++i) {
    Npc* npc = rebornVisitor(race, helptype, glevel, school);
    if (!npc) npc = ordinaryVisitor(glevel, school);
    if (npc) AddWalker(npc, bnt, helptype, eventid, addparam);
  }
}

// The animal is made with key 0 and no map. The inner AddWalker then finds its cell, or removes it
// if there is none.
void Map::AddWalkerAnimal(const Str& race, int count, int eventid) {
  for (int i = 0; i < std::min(count, MostMade); ++i)
    if (Npc* npc = ThingMgr::Instance->AddNpc(race, 0, nullptr, g_emFightCamp::Friend))
      AddWalker(npc, {}, PassingAnimal, eventid);
}

void Map::EnterRPGMode(OrNull<Npc> npc) {
  // RNpc already names the new npc when the former one sets up its behaviour again. The Ref keeps
  // the former one alive until that is done.
  Ref before = std::exchange(RNpc, npc);
  // Nothing is undone when the same npc is chosen again. Passing null only ends the mode for the
  // former one.
  if (before && before != npc && before->IsValid) {
    before->RPGMode = false;
    before->InitBehaviour();
  }
  if (npc) {
    npc->RPGMode = true;
    npc->InitBehaviour();
  }
  AdventureScreen::Get().ToDefaultMode();
}

}  // namespace Tolvaran
