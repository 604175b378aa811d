/*
 * Populates a fight map from its record, the sects of the outer world and the secrets the party is
 * following. place() runs the groups in an order that matters: the strangers' sect is drawn before
 * wanderers and members ask for it, and the people of stories come last because they are chosen
 * with the list of seeds already present. Most people enter through addDefender, which also copes
 * with someone who could not be created; ordinary people and catchable animals are handed to
 * NpcMgr directly. Those who belong to the place are also noted in the manager, whose defence
 * relies on that list.
 */
#include "world/fight_maps/fight_map_people.h"

#include "core/log/log.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "npc/enums/need_type.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "practice/enums/gong_stage_level.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/fight_map_helper.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/sl_map_data.h"
#include "world/outer/places_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

using Camp = g_emFightCamp;
using Flag = g_emNpcSpecailFlag;
using Level = g_emGongStageLevel;
constexpr int MostFighters = 10, MostOrdinaryPeople = 5;

SchoolGlobleMgr& schools() { return *SchoolGlobleMgr::Instance; }

// Only a real sect can be hostile here: its number lies from 1 to 499, its relation is -300 or
// lower, and it has not submitted. A relation of -299 still gives Friend, and so does a village,
// whose number starts at 500.
Camp campOfStranger(int school) {
  bool hostile = school >= 1 && school < FightMapMgr::MAX_SCHOOL_ID &&
                 SchoolMgr::Instance->GetSchoolRelation(school) <= FightMapMgr::HostileRelation &&
                 !schools().IsSubmissionToPlayer(school);
  return hostile ? Camp::Enemy : Camp::Friend;
}

// The people of a place have been up for some hours before the party comes.
void wearOut(Npc* npc, float hour) {
  // Seeding with the game's seed plus the person's own makes the needs drawn below depend on these
  // two and not on who was placed before.
  World::SetRandomSeed(World::Instance->GlobleSeed + npc->Seed);
  npc->Needs->AddNeedValue(g_emNeedType::Food, World::RandomRange(-80.f, 0.f));
  npc->Needs->AddNeedValue(g_emNeedType::Water, World::RandomRange(-20.f, 0.f));
  // The night spans midnight, hence the "or": 22.5 and 1.5 count as night, 22 and 2 do not. At
  // night people lose 71 to 75 points of rest, otherwise at most 60.
  bool night = hour > 22 || hour < 2;
  npc->Needs->AddNeedValue(g_emNeedType::Rest,
                           night ? World::RandomRange(-75.f, -71.f) : World::RandomRange(-60.f, 0.f));
}

}  // namespace

// Needs a journey under way to a known place and a loaded world map, since all three are
// dereferenced here and kept for the object's life.
FightMapPeople::FightMapPeople(FightMapMgr& maps, const SL_MapData& record)
    : maps_(maps), record_(record), place_(*FightMapMgr::visitedPlace()), map_(*World::Instance->map) {}

void FightMapPeople::place() {
  World::SetRandomSeed(0);
  // Leaves out everybody, including the animals and people that belong to secrets.
  if (FightMapMgr::MainMap->NoEnemy) return;
  for (auto& [what, cells] : record_.Monsters) addMonsters(what, cells);
  // In about three of ten cases strangers of one sect are about; otherwise strangersSchool_ stays
  // 0. Wanderers and members on unowned land are drawn from this number.
  if (World::RandomRate(0.3f)) strangersSchool_ = schools().RandomSchool();
  addThoseOfSecrets();
  maps_.MapSchool > 0 ? addElders() : addWanderers();
  addMembers();
  addOrdinaryPeople();
  addCatchableAnimals();
  // addOrdinaryPeople leaves the generator seeded with a single person's number; this ends its
  // influence on what is drawn next.
  World::SetRandomSeed(0);
  addThoseOfStories();
}

void FightMapPeople::addMonsters(const Str& what, const List<int>& cells) {
  constexpr int Farthest = 25, ElitePower = 3;
  // "Wolf|3|" asks for three plain wolves around each cell, because the third part is empty.
  // "Random|2|1" asks for two elites of a drawn race. An entry with fewer parts or an unreadable
  // count is logged and skipped, and the others are still placed.
  auto parts = splitText(what, "|");
  auto count = parts.size() >= 3 ? parseValue<int>(parts[1]) : std::nullopt;
  if (!count) return KLog::Err("fight map {0}: \"{1}\" is not race|count|elite", place_.FightMap->Name, what);
  bool elite = !parts[2].empty();
  auto& races = elite ? FightMapMgr::JYAnimalNames : FightMapMgr::AnimalNames;
  for (int born : cells) {
    // Drawn once per cell, so the beasts around one cell share a race while the next cell may get
    // another.
    Str race = parts[0] == "Random" ? races[World::RandomRange(0, races.Count())] : Str(parts[0]);
    int left = *count;
    GridMgr::Inst->DoAroundKey(born, Farthest, [&](int, int cell) {
      if (left <= 0) return false;
      if (!map_.CheckGridWalkAble(cell)) return true;
      // Counts cells used, not beasts made: where AddNpc yields nothing, the cell is still spent.
      // Cells that can't be walked on cost nothing.
      --left;
      if (Npc* beast = ThingMgr::Instance->AddNpc(race, cell); beast && elite) {
        FightMapHelper::makeGuardian(beast, ElitePower, -1);
        beast->FightBody->SetWarningRange(FightMapMgr::GuardianWarningRange);
      }
      return true;
    });
  }
}

void FightMapPeople::addThoseOfSecrets() {
  int number = 0;
  for (auto& group : GameWatch::Instance()->ChangePack->SecretNpcs) {
    // Counts a group even if nobody of it is placed, so the flag below holds the group's position
    // in SecretNpcs, starting from 1.
    ++number;
    for (int seed : group->seeds) {
      if (schools().IsJianghuNpcDie(seed)) continue;
      Npc* npc = group->elder ? FightMapMgr::CreateElderNpcBySeed(seed) : JianghuMgr::Instance->GetNpc(seed);
      if (!npc) continue;
      npc->SetSpecialFlag(Flag::FightMapStayNpcIndex, number);
      npc->SetTalkStory(place_.FightMap->DiscipleTalk);
      // The camp follows from the person's own sect, not from whoever owns the map.
      if (addDefender(npc, freeCell(), npc->SchoolID, campOfStranger(npc->SchoolID))) present_.Add(seed);
    }
  }
}

void FightMapPeople::addElders() {
  List<int> points = drawPoints(record_.BP_Normal);
  List<int> seeds = schools().GetSchoolPower(maps_.MapSchool)->Elders;
  int needed = schools().GetSchoolData(maps_.MapSchool)->ZhenEliderNeed;
  // The shortest supply decides. With 8 points, 12 elders and a need of 3, three come out; with a
  // need of 0 the limit is MostFighters, so 8 do. Elders are taken in the order of the sect's
  // list.
  for (int i = 0; i < std::min({points.Count(), seeds.Count(), needed >= 1 ? needed : MostFighters}); ++i) {
    Npc* elder = SchoolPower::CreateElderNpcBySeed(seeds[i], maps_.MapSchool);
    if (!addDefender(elder, points[i], maps_.MapSchool, ownersCamp())) continue;
    present_.Add(seeds[i]);
    setToDefend(elder);
    join(elder, place_.FightMap->DiscipleTalk);
  }
}

void FightMapPeople::addWanderers() {
  List<int> points = drawPoints(record_.BP_Normal);
  // drawPoints was given no limit, so the number is cut here, and both the request for seeds and
  // the index into points depend on it.
  int count = std::min(points.Count(), MostFighters);
  Level highest = GameDefine::PowerLevel2MaxGongLevel(place_.FightMap->PowerLevel);
  List<int> seeds = schools().GetRandomSchoolNpcIndex(strangersSchool_, count, int(Level::Dan1), int(highest));
  for (int i = 0; i < std::min(seeds.Count(), count); ++i)
    if (addDefender(schools().GetSchoolJianghuNpc(seeds[i]), points[i], strangersSchool_, Camp::Enemy))
      present_.Add(seeds[i]);
}

void FightMapPeople::addMembers() {
  // The limit works only on owned land; elsewhere each drawn point may get a member.
  List<int> points = drawPoints(record_.BP_FILL, MostFighters);
  int school = maps_.MapSchool > 0 ? maps_.MapSchool : strangersSchool_;
  List<int> seeds =
      schools().GetRandomSchoolNpcIndex(school, points.Count(), int(Level::Qi), int(Level::God), {}, 0, isOwnersSeat());
  for (int i = 0; i < std::min(seeds.Count(), points.Count()); ++i) {
    Npc* member = schools().GetSchoolJianghuNpc(seeds[i]);
    if (!addDefender(member, points[i], school, ownersCamp())) continue;
    present_.Add(seeds[i]);
    join(member, place_.FightMap->DiscipleTalk);
  }
}

void FightMapPeople::addOrdinaryPeople() {
  List<int> points = drawPoints(record_.BP_WORKER, MostOrdinaryPeople);
  // Villages share the numbering of sects but start at MAX_SCHOOL_ID, so village 7 is asked for as
  // 507.
  int school = maps_.MapSchool > 0 ? maps_.MapSchool : place_.VillageID + FightMapMgr::MAX_SCHOOL_ID;
  List<int> seeds = schools().GetRandomSchoolNpcIndex(school, points.Count(), int(Level::None), int(Level::None), {}, 0,
                                                      isOwnersSeat());
  auto people = List<Ref<Npc>>::make();
  for (int i = 0; i < std::min(seeds.Count(), points.Count()); ++i) {
    Npc* npc = schools().GetSchoolJianghuNpc(seeds[i]);
    if (!npc) continue;
    present_.Add(seeds[i]);
    // Set before the person is added, so that random draws made from here on depend on him and the
    // game's seed.
    World::SetRandomSeed(World::Instance->GlobleSeed + seeds[i]);
    npc->EnemyType = g_emEnemyType::Defender;
    NpcMgr::Instance->AddNpc(npc, 0, &map_, ownersCamp());
    setToDefend(npc);
    npc->SetTalkStory(place_.FightMap->NormalTalk);
    npc->SchoolID = maps_.MapSchool;
    if (maps_.MapSchool > 0) maps_.AllSchoolNpcInMap.Add(npc->ID);
    npc->SetPostion(points[i]);
    people.Add(npc);
  }
  // A second pass, because MakeRelation gets the whole list and it must be complete by then. Its
  // index runs over people, which can be shorter than seeds when somebody could not be created.
  for (int i = 0; i < people.Count(); ++i) {
    NpcRandomMechine::MakeRelation(i, people, false);
    wearOut(people[i], FightMapMgr::MainMap->Hour);
  }
}

void FightMapPeople::addCatchableAnimals() {
  for (auto& group : GameWatch::Instance()->ChangePack->AnimalToCatch)
    for (auto& info : group->AnimalToCatch) {
      Npc* animal = HumanoidEvolutionMgr::Instance->CreateThinkAnimal(info);
      if (!animal) continue;
      animal->EnemyType = g_emEnemyType::Defender;
      NpcMgr::Instance->AddNpc(animal, freeCell(), &map_, Camp::Friend);
      // The index is stored one higher, so the secret with index 0 is marked as 1.
      animal->SetSpecialFlag(Flag::FightMapAnimalFromSecretIdx, group->FromSecretIdx + 1);
    }
}

void FightMapPeople::addThoseOfStories() {
  if (maps_.MapSchool < 1 || place_.School < 1) return;
  // present_ holds the seeds placed by the earlier groups, which is why this has to run after
  // them.
  for (int seed : schools().GetSchoolStoryNpcs(maps_.MapSchool, present_))
    if (Npc* npc = schools().GetSchoolJianghuNpc(seed); addDefender(npc, freeCell(), maps_.MapSchool, ownersCamp()))
      join(npc, place_.FightMap->DiscipleTalk);
}

// --- What all of them share ---

void FightMapPeople::setToDefend(Npc* npc) {
  constexpr int Anybody = 2;
  FightBody& body = *npc->FightBody;
  body.AutoNext = true;
  body.IsAttacker = false;
  body.AttackWait = body.AttackTime = 0;
  npc->TargetMode = Anybody;
}

bool FightMapPeople::addDefender(Npc* npc, int cell, int school, Camp camp) {
  // A null npc gives false, so callers can pass on the result of a creation unchecked and must
  // touch the person only after true.
  return npc && map_.AddEnemyAtKey(npc, "", cell, 0, 0, 0, 0, 0, school, g_emEnemyType::Defender, {}, camp, false);
}

void FightMapPeople::join(Npc* npc, const Str& talk) {
  maps_.AllSchoolNpcInMap.Add(npc->ID);
  npc->SetTalkStory(talk);
}

Camp FightMapPeople::ownersCamp() const {
  return maps_.EnemySchool && !maps_.IsSubmission ? Camp::Enemy : Camp::Friend;
}

bool FightMapPeople::isOwnersSeat() const { return maps_.MapSchool >= 1 && maps_.MapSchool == place_.School; }

List<int> FightMapPeople::drawPoints(const Dict<int, float>& chances, int mostOnOwnedLand) const {
  auto points = List<int>::make();
  for (auto& [cell, chance] : chances)
    if (World::RandomRate(chance) && GridMgr::Inst->KeyVaild(cell)) points.Add(cell);
  if (maps_.MapSchool > 0 && points.Count() > mostOnOwnedLand) {
    // Shuffled before the cut, so that chance and not the order of the record decides who is
    // dropped. With 14 points and a limit of 10, any four may go.
    GameUlt::Shuffle(points);
    points.items().resize(mostOnOwnedLand);
  }
  return points;
}

int FightMapPeople::freeCell() {
  constexpr int Farthest = 50, Nearest = 3;
  // The candidates are gathered on the first call and then kept. Their chances are ignored, and a
  // record without points falls back to the arrival cell, so there is at least one to choose from.
  if (!points_) {
    for (auto& chances : {record_.BP_FILL, record_.BP_Normal, record_.BP_WORKER}) points_.AddRange(chances.Keys());
    if (points_.empty()) points_.Add(maps_.CenterKey);
  }
  return map_.GetWalkableAround(points_[GMathUtl::RandomGeneral(0, points_.Count())], Farthest, false, Nearest);
}

}  // namespace Tolvaran
