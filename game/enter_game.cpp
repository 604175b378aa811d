/*
 * Brings a group of people into play as disciples and gives them work. EnterGame places the chosen
 * people first; at the start of a game it then adds those whom the rules in the DifficultyPack ask
 * for, made by addedByRules and placed one by one. Work is shared out last, over both groups
 * together, before the world is told that the player is ready or the main window is shown.
 */
#include "game/enter_game.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/wisdom_race_kind.h"
#include "defs/most_made.h"
#include "game/difficulty_defs.h"
#include "game/difficulty_mgr.h"
#include "game/difficulty_pack.h"
#include "game/game_time.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/race_def.h"
#include "npc/population/work_skills.h"
#include "things/thing_mgr.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

namespace {

using Work = g_emBehaviourWorkKind;
using People = List<Ref<Npc>>;

void shareWork(const People& people) {
  const List<Work> bySkill{Work::Build, Work::Cooking, Work::Mine,     Work::Hunting,
                           Work::Plant, Work::Sew,     Work::Smithing, Work::Treat};
  auto given = WorkSkills::shareOut(people, bySkill, {.helplessToo = true, .luck = 10});
  // Felling goes to whoever got least of the others, if anything.
  Npc* feller = nullptr;
  // Felling is switched off for everybody before one person gets it back, so at most one of them
  // fells. Those banned from it or without an entry in the shares are passed over. With shares of
  // 3, 1 and 1 the second person is taken, since an equal share does not replace an earlier one.
  for (auto& npc : people) {
    npc->JobEngine->ChangeBehaviourEnable(Work::Cutoff, false);
    if (npc->PropertyMgr->IsJobBan(Work::Cutoff) || !given.contains(npc)) continue;
    if (!feller || given[npc] < given[feller]) feller = npc;
  }
  if (feller) feller->JobEngine->ChangeBehaviourEnable(Work::Cutoff, true);
}

// A rule can ask for half-demons even in games where random disciples are never of that kind.
List<Str> racesFor(ImmortalCBornNpc* wish) {
  // A copy, because randomRace removes "Human" from the list it is given, and the shared list must
  // keep it.
  auto races = NpcMgr::GentrateNpcRaces.copy();
  if (races.Count() > 1 || wish->AllRandom >= 1 || wish->WisdomRaceKind != g_emWisdomRaceKind::YaoGuai) return races;
  for (auto& name : NpcMgr::m_mapRaceDefs.Keys()) {
    RaceDef* race = NpcMgr::Instance->GetRaceDef(name);
    // Only races that name another race as their origin are added, and only if that origin has a
    // definition in RaceInfos.
    if (race->WisdomRaceKind == g_emWisdomRaceKind::YaoGuai && !race->FromRace.empty() &&
        HumanoidEvolutionMgr::RaceInfos.GetDef(race->FromRace))
      races.Add(name);
  }
  return races;
}

// Changes the caller's list: once half-demons are asked for, "Human" is gone from it for the later
// draws of the same wish. If nothing else was in it, the list is empty and the answer is "Human"
// after all.
Str randomRace(List<Str>& races, ImmortalCBornNpc* wish) {
  auto any = [&] { return races.empty() ? Str("Human") : races[World::RandomRange(0, races.Count())]; };
  if (wish->AllRandom >= 1 || wish->WisdomRaceKind == g_emWisdomRaceKind::Any) return any();
  if (wish->WisdomRaceKind != g_emWisdomRaceKind::YaoGuai) return "Human";
  races.Remove("Human");
  return any();
}

// The people whom the rules of the game add to the first ones.
People addedByRules() {
  People added = People::make();
  DifficultyPack* rules = GameWatch::Instance()->DifPack;
  if (!rules) return added;
  int seed = World::Instance->GlobleSeed;
  // Seeded before any race is drawn, so that the draws start from the same state for the same
  // world seed. A seed of 0 leaves the random state alone.
  if (seed != 0) World::SetRandomSeed(seed);
  for (auto& name : rules->Constraints) {
    ImmortalConstraintDef* def = DifficultyMgr::IConstraints.GetDef(name);
    ImmortalCBornNpc* wish = def ? def->BornNpc : nullptr;
    if (!wish) continue;
    auto races = racesFor(wish);
    // A wish gets at most MostMade people; a count of 0 or less gives none.
    for (int i = 0; i < std::min(wish->Count, MostMade); ++i) {
      // The try stands inside the loop, so a failure costs one person and the rest are still made.
      try {
        // The number passed on grows with the people made so far: with a world seed of 100 the
        // first gets 101 and the second 102. A failed attempt adds nobody, so the next one uses
        // the same number again.
        Ref<Npc> npc = NpcRandomMechine::RandomNpc(randomRace(races, wish), g_emNpcSex::None, seed + added.Count() + 1,
                                                   {}, {}, {}, false, 0, nullptr, 5);
        if (!npc) throw std::runtime_error("nobody of that kind");
        ThingMgr::Instance->EquptNpc(npc, 0, g_emNpcRichLable::Normal, {.plain = true});
        npc->SetCamp(g_emFightCamp::Player);
        if (wish->Coma >= 1) npc->AddModifier("BornComa", 1, false, 1, float(wish->Coma) * DaySeconds);
        if (wish->ComingThunder >= 1 && npc->AnimalHumanFrom)
          npc->AnimalHumanFrom->ThunderComing = wish->ComingThunder * DaySeconds;
        // Added only when fully equipped, so nobody half-made reaches the map.
        added.Add(npc);
      } catch (const std::exception& e) {
        KLog::Err("{0}", formatText(TFMgr::Get("Tolvaran -> Wnd_NpcGentrate:生成角色失败，原因为：{0}"), e.what()));
      }
    }
  }
  return added;
}

void becomeDisciple(Npc* npc) {
  npc->BornNpc = 1;
  npc->ChangeRank(g_emNpcRank::Worker);
}

}  // namespace

void EnterGame(NpcRandomMechine* chosen, bool first) {
  Ref<NpcRandomMechine> people = chosen ? Ref<NpcRandomMechine>(chosen) : make<NpcRandomMechine>(3, true);
  for (auto& npc : people->npcs) becomeDisciple(npc);
  people->PutDownAllNpc();
  // A copy, so that people added by the rules do not also enter the list of the machine.
  People all = people->npcs.copy();
  if (first) {
    Map* map = World::Instance->map;
    for (auto& npc : addedByRules()) {
      becomeDisciple(npc);
      NpcMgr::Instance->AddNpc(npc, map->RandomBronGrid(), map, g_emFightCamp::Player);
      all.Add(npc);
    }
  }
  // Has to wait until all are together, as the shares and the choice of the feller depend on the
  // whole group.
  shareWork(all);
  if (first)
    World::Instance->PlayerReady();  // the screen comes when the opening is over
  else
    Stage::Get().ShowWindow("Wnd_GameMain");
}

}  // namespace Tolvaran
