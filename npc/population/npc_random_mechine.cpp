/*
 * Makes people at random or from a record, for the slots of the starting group and for other
 * callers. The RandomNpc for a slot settles record, race and seed, then hands over to the
 * RandomNpc that works by race. That one goes through build for body, past, traits and skills, and
 * for a person without a record repeats it until the age fits. Clothes, experiences and relations
 * are added to the finished person in the slot. The draws follow a seed set just before, so adding
 * or reordering a draw changes whom a seed yields.
 */
#include "npc/population/npc_random_mechine.h"

#include "core/log/log.h"
#include "core/random/seeded_stream.h"
#include "core/state/puts_back.h"
#include "core/text/string_util.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/wisdom_race_kind.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/enums/backstory_grades.h"
#include "npc/enums/npc_body_type.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/backstory_ids.h"
#include "npc/population/face.h"
#include "npc/population/life_skills.h"
#include "npc/population/npc_experience_mgr.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

using Grades = g_emBackstoryGrades;
using Sex = g_emNpcSex;
// How often RandomNpc tries for a fitting age. After the last try it keeps the person if no age
// range was asked for, and otherwise gives up and returns null.
constexpr int MOST_TRIES = 21;
constexpr const char* HUMAN = "Human";
constexpr const char* GOLDEN_CICADA = "Human_JGZT";

NpcMgr& mgr() { return *NpcMgr::Instance; }
int anySeed() { return GMathUtl::RandomGeneral(-999999999, 999999999); }

// While this exists, the world's random numbers come from the seed; afterwards from a new one.
struct WorldSeed : PutsBack {
  // The member next is set before this body runs, so the later seed is drawn before the world is
  // reseeded.
  explicit WorldSeed(int seed) { World::SetRandomSeed(seed); }
  ~WorldSeed() override { World::SetRandomSeed(next); }
  int next = GMathUtl::RandomGeneral(-10000000, 10000000);
};

Npc* newNpc(RaceDef* race, int seed, bool random, Sex sex, const Str& pname, const Str& sname) {
  Npc* npc = ThingMgr::Instance->AddEmptyNpcThing(race->Template);
  npc->Seed = seed;
  npc->InitNpc(race, true, /*justfight=*/false, random, sex);
  npc->PropertyMgr->ChangeName(pname, sname);
  return npc;
}

void remove(Npc* npc) { ThingMgr::Instance->RemoveThing(npc, true); }

// Looks of a person who is somebody.
void takeLooks(Npc* npc, ReincarnateData* person) {
  npc->Reaincarnate = person->ID;
  npc->IsPrefabNpc = !person->IsRealReincarnate;
  if (person->Age > 0) npc->PropertyMgr->Age = float(person->Age);
  auto take = [](int& place, int value) {
    if (value > 0) place = value;
  };
  take(npc->HairID, person->Hair);
  take(npc->REyesID, person->REyes);
  take(npc->LEyesID, person->LEyes);
  take(npc->EyebrowsID, person->Eyebrows);
  take(npc->NoseID, person->Nose);
  take(npc->MouthID, person->Mouth);
  take(npc->EarID, person->Ear);
  // With 0, the game's own people keep the one that was drawn. Players choose none by it.
  if (person->Beard || person->IsCreat) npc->HuziID = std::max(person->Beard, 0);
  npc->YinjiID = person->Yinji;
  npc->BahenID = person->Bahen;
  npc->ShipinID = person->Shipin;
}

// The thoughts that made a half-demon of an animal, and the thunder that awaits it.
void giveAnimalPast(Npc* npc, int seed, ReincarnateData* person, int finalCount) {
  constexpr auto Own = World::RandomType::emYoaguai;
  auto& evolution = *HumanoidEvolutionMgr::Instance;
  const SeededStream seeded(Own, seed);
  bool grown = person && person->SpecialYG > 0;
  HumanoidEvolutionMgr::Finals finals;
  if (person && !grown)
    for (auto name : splitText(person->Thinks, "|"))
      if (auto think = mgr().GetNpcThinkComplete(Str(name)))
        finals.Add(evolution.Frag2FinalNode(think->Emotion, think->Target, think->Scene));
  // A record with FiveInfo comes this way even without thoughts, with an empty list. In the other
  // branch a finalCount below 1 is replaced by a drawn number.
  if (grown || !finals.empty() || (person && person->FiveInfo)) {
    evolution.MakeYsAnimalFrom(npc, finals, {}, false, Own);
  } else {
    if (finalCount < 1) finalCount = World::RandomNumberInNormalDistributionInt(5, 1, 3, 10, Own);
    evolution.MakeYsAnimalFrom(npc, finalCount, Own);
  }
  auto& origin = *npc->AnimalHumanFrom;
  if (grown) origin.state = AToHFrom::HasPassed;
  origin.ThunderComing *= World::RandomRange(0.7f, 0.9f, Own);
  if (person) origin.AnimalHairID = person->YHair;
}

void takeStory(Npc* npc, NpcBackstoryData* story) {
  if (story) npc->PropertyMgr->EffectStory(story, true);
}

// Up to three stories, each with its own rule when the recorded one has the wrong grade: childhood
// falls back on story -1, while the adult and the event story are left out. The event story is
// never drawn at random here.
void tellPast(Npc* npc, ReincarnateData* person, RaceDef* race, bool adult) {
  float age = npc->get_Age();
  Str raceName = npc->RaceDefName;
  auto storyOf = [&](int id, Grades grade) {
    NpcBackstoryData* story = id >= 1 ? NpcMgr::m_mapID2Story.get(id).get() : nullptr;
    return story ? story : mgr().GetRandomStory(grade, npc->get_Sex(), raceName, false);
  };
  if (age >= float(race->ChildhoodAge)) {
    NpcBackstoryData* story = storyOf(person ? person->BackStory1 : 0, Grades::Childhood);
    if (!story || story->Grades != Grades::Childhood) story = mgr().GetStory(-1);
    takeStory(npc, story);
  }
  bool mayBeAdult = adult || raceName == HUMAN || raceName == GOLDEN_CICADA || race->CheckAdultStory > 0;
  // GOLDEN_CICADA may have an adult story at any age. Others need both the right to one and the
  // years: with AdultAge 18, a human of 16 gets none.
  if (mayBeAdult && (age >= float(race->AdultAge) || raceName == GOLDEN_CICADA)) {
    NpcBackstoryData* story = storyOf(person ? person->BackStory2 : 0, Grades::Adult);
    if (story && story->Grades == Grades::Adult) takeStory(npc, story);
  }
  if (person && person->BackStory3 > 0) {
    NpcBackstoryData* story = NpcMgr::m_mapID2Story.get(person->BackStory3);
    if (story && story->Grades == Grades::Event) takeStory(npc, story);
  }
}

void giveTraits(Npc* npc, ReincarnateData* person) {
  if (npc->RaceDefName != HUMAN && npc->RaceDefName != GOLDEN_CICADA) return;
  // Traits he already has use up places, and so do the recorded ones. The recorded are all added,
  // even beyond three; free can then fall below 0, and the loop at the end adds nothing.
  int free = 3 - npc->PropertyMgr->FeatureList.Count();
  if (person) {
    for (auto& trait : person->Features) {
      if (trait.empty()) continue;
      npc->PropertyMgr->AddFeature(trait);
      --free;
    }
  }
  for (int j = 0; j < free; ++j) {
    if (World::RandomRate(0.15f * float(j))) npc->PropertyMgr->AddFeature(mgr().FeatureMgr->GetRandomFeature());
  }
}

void shapeBody(Npc* npc, ReincarnateData* person) {
  using Body = g_emNpcBodyType;
  bool male = npc->get_Sex() == Sex::Male, female = npc->get_Sex() == Sex::Female;
  float physique = npc->PropertyMgr->get_Physique();
  // Later lines override earlier ones, so their order sets the odds. At physique 5 or more, Strong
  // is drawn at 0.6, but Big then replaces it at 0.1: that makes 0.54 Strong, 0.10 Big and 0.36
  // Normal. A record has the last word.
  npc->BodyType = Body::Normal;
  if (physique >= 5 && World::RandomRate(0.6f)) npc->BodyType = Body::Strong;
  if (physique >= 5 && World::RandomRate(0.5f)) npc->BodyColor = 2;
  if (World::RandomRate(0.1f)) npc->BodyType = Body::Big;
  if (female && World::RandomRate(0.5f)) npc->BodyColor = 1;
  if (male && World::RandomRate(0.2f)) npc->BodyColor = 1;
  if (male && physique <= 2 && World::RandomRate(0.3f)) npc->BodyColor = 3;
  if (npc->RaceDefName != HUMAN) npc->BodyColor = World::RandomRange(0, 3);
  if (person) {
    if (person->BodyType != Body::None) npc->BodyType = person->BodyType;
    npc->BodyColor = person->BodyColor;
  } else if (npc->RaceDefName == "YGVorrel") {
    npc->BodyType = World::RandomRate(0.3f) ? Body::Strong : Body::Big;
  }
}

void learn(Npc* npc, RaceDef* race, ReincarnateData* person) {
  using Machine = NpcRandomMechine;
  NpcSkillData* skills = npc->PropertyMgr->SkillData;
  auto list = Machine::_PremakeSkill(npc);
  auto love = Machine::_RandomSkillLoveAdd(skills, list);
  // With FiveInfo in the record, love is kept out of the level step. For a human it goes to
  // _AddSkillRandomly instead, together with a number from the settings; everyone else gets null
  // and -1 there.
  bool fixed = person && person->FiveInfo;
  Machine::_AddSkillLevelByLove(skills, list, fixed ? nullptr : love);
  Machine::_AddFiveBaseRandomly(npc, fixed);
  if (fixed && npc->RaceDefName == HUMAN) {
    Machine::_AddSkillRandomly(npc, race, list, love, ThingMgr::reincarnationSetting.get("skillinfostart"));
  } else {
    Machine::_AddSkillRandomly(npc, race, list, nullptr, -1);
  }
}

// Seeds the world first, so the same seed leads through the same draws; 0 stands for a fresh seed.
// It neither checks the age against MaxAge nor adds the recorded values: RandomNpc does both
// afterwards.
Npc* build(const Str& raceName, Sex sex, int seed, const Str& pname, const Str& sname, bool comenpc,
           ReincarnateData* person, int thinkFinalCount) {
  if (!seed) seed = anySeed();
  World::SetRandomSeed(seed);
  RaceDef* race = mgr().GetRaceDef(raceName);
  Npc* npc = newNpc(race, seed, true, sex, pname, sname);
  npc->ComeNpc = comenpc;
  if (person) takeLooks(npc, person);
  if (race->RaceType == g_emNpcRaceType::Wisdom) {
    if (person && person->FiveInfo)
      NpcRandomMechine::_PresetFiveBase(npc, ThingMgr::reincarnationSetting.get("fiveinfostart"));
    if (raceName != HUMAN && !race->FromRace.empty()) giveAnimalPast(npc, seed, person, thinkFinalCount);
    tellPast(npc, person, race, person && person->SpecialYG > 0);
    // Has to follow tellPast, because giveTraits counts what is in FeatureList once the stories
    // have had their effect.
    giveTraits(npc, person);
    learn(npc, race, person);
  }
  shapeBody(npc, person);
  if (NpcRelation* relations = npc->get_RelationData()) relations->InitCache(true);
  auto& stories = npc->PropertyMgr->BackStory;
  if (comenpc && (stories.Count() < 3 || !stories[2]))
    npc->PropertyMgr->EffectStory(
        mgr().GetStory(World::RandomRange(BackstoryId::BroughtHere, BackstoryId::BroughtHere + BackstoryId::WaysHere)));
  // Comes after learn and shapeBody, which still work with the unscaled values, and before
  // takeValues, whose additions are therefore not scaled.
  if (float scale = RuntimeVar::get_Var()->FiveBaseScale; scale != 1) npc->PropertyMgr->BaseData->ScaleBaseValue(scale);
  return npc;
}

// Brings the values of a person who is somebody up to what the record says; it then holds what was added.
void takeValues(Npc* npc, ReincarnateData* person) {
  NpcPropertyMgr* his = npc->PropertyMgr;
  for (int i = 0; i < std::min(person->FiveInfo.Count(), 5); ++i) {
    auto kind = g_emNpcBasePropertyType(i);
    // A reference into the record, so the amount cut to the limit is written back. With 7 already
    // there and 5 asked for, v becomes min(10 - 7, 5) = 3, which leads to 10.
    int& v = person->FiveInfo[i];
    v = std::min(10 - int(his->BaseData->GetValue(kind)), v);
    his->BaseData->AddAddion(kind, float(v), 0, true);
  }
  int skills = int(std::size(LifeSkills));
  for (int i = 0; i < std::min(person->SklliInfo.Count(), skills); ++i) {
    int& v = person->SklliInfo[i];
    v = std::min(20 - his->SkillData->GetSkillLevel(LifeSkills[i]), v);
    his->SkillData->AddSkillBaseLevel(LifeSkills[i], v);
  }
  for (int i = 0; i < std::min(person->SklliLoveInfo.Count(), skills); ++i) {
    int& v = person->SklliLoveInfo[i];
    // The amount from the settings is added first and counts toward the limit of 2. If love then
    // stands at 1 and the record asks for 2, v becomes min(2 - 1, 2) = 1.
    his->SkillData->AddSkillLove(LifeSkills[i], ThingMgr::reincarnationSetting.get("skilllovestart"));
    v = std::min(2 - his->SkillData->GetSkillLove(LifeSkills[i]), v);
    his->SkillData->AddSkillLove(LifeSkills[i], v);
  }
}

void giveExperiences(Npc* npc, ReincarnateData* person, bool noG3, bool random) {
  NpcExperienceMgr* experiences = mgr().ExperienceMgr;
  // The budget for experiences. Recorded ones are taken even when they cost more than is left;
  // points may fall to 0 or below, and then nothing is drawn at random. With 5 points and recorded
  // ones worth 3, 2 remain for the draw.
  int points = 5 + int(npc->GetProperty("LeadExperienceAddtion"));
  auto gain = [&](const Str& name) {
    if (name.empty() || !NpcExperienceMgr::s_mapcExperienceDefs.ContainsKey(name)) return;
    npc->PropertyMgr->AddExperience(name);
    points -= experiences->GetDef(name)->Point;
  };
  if (person) {
    for (auto& name : person->Experiences) gain(name);
  }
  if (npc->get_Race()->WisdomRaceKind == g_emWisdomRaceKind::YaoGuai) gain("YaoGuai_Experiences0");
  if (points > 0 && random) experiences->RandomNpcExperiences(npc, points, person, noG3);
}

void meet(Npc* npc, Npc* other) { EventMgr::Instance->EventTrigger(g_emEvent::FristMeet, npc, {Value(other)}); }

// Both callers do this before they remove the person, so that nobody on the list keeps a tie to
// him. Empty slots are skipped.
void forget(const List<Ref<Npc>>& npcs, Npc* gone) {
  for (auto& npc : npcs) {
    if (!npc || !npc->get_RelationData()) continue;
    npc->get_RelationData()->RemoveNpcRelationShip(gone);
    npc->get_RelationData()->RemoveNpcFavour(gone);
  }
}

}  // namespace

void NpcRandomMechine::Dress(Npc* npc, ReincarnateData* person) {
  World* world = World::Instance;
  Str stuff = person ? person->ClothesStuff : Str();
  g_emSeason season = world->Weather ? world->Weather->GetSeason() : g_emSeason{};
  auto wear = [&](g_emItemLable label) {
    if (ItemThing* item = ItemRandomMachine::RandomItem(label, 0, 12, 0, season, stuff)) npc->EquipItem(item);
  };
  bool cold = world->Weather && world->Weather->GetBaseTemperature() <= 25;
  // Women and cold places call for clothes in any case; otherwise the chance is 0.8. At a base
  // temperature of 25 a man is sure of the attempt, at 30 he gets it four times out of five.
  if (npc->get_Sex() == Sex::Female || cold || World::RandomRate(0.8f)) wear(g_emItemLable::Clothes);
  wear(g_emItemLable::Trousers);
}

NpcRandomMechine::NpcRandomMechine(int count, bool frist) {
  npcs = List<Ref<Npc>>::make();
  // The slots have to exist before anyone is drawn, as RandomNpc(i) reads and writes npcs[i]. The
  // relations wait for a loop of their own, when the whole group is there.
  for (int i = 0; i < count; ++i) npcs.Add(nullptr);
  for (int i = 0; i < count; ++i) RandomNpc(i);
  for (int i = 0; i < count; ++i) MakeRelation(i, npcs, true);
  for (auto& npc : npcs) {
    for (auto& other : npcs) meet(npc, other);
  }
  Stage::Get().ShowWindow("Wnd_NpcGentrate", {frist, this});
}

Npc* NpcRandomMechine::RandomNpc(int index, bool makerelation, Sex sex, int seed, bool experience, Str pname, Str sname,
                                 bool comenpc, bool NoG3, Str race, int prefabNpcID, int reincarnateId,
                                 bool allowRandomEx) {
  KLog::Dbg("{0}{1}:{2}", pname, sname, seed);
  if (!seed) seed = anySeed();
  // Lives until the method returns, so on every way out the world goes on with a fresh seed and
  // not with this person's.
  WorldSeed drawn(seed);
  if (Ref<Npc> old = npcs[index]) {
    forget(npcs, old);
    remove(old);
  }

  ReincarnateData* person = nullptr;
  // Each later lookup overwrites the earlier one: prefabNpcID goes before reincarnateId, and that
  // before the name.
  if (comenpc) person = mgr().GetReincarnateDataByName(pname + sname, sex, race);
  if (reincarnateId > 0) person = mgr().GetReincarnateDataByID(reincarnateId);
  if (prefabNpcID > 0) person = mgr().GetPrefabNpc(prefabNpcID);
  if (person) {
    race = person->raceName();
    seed = person->get_Seed();
    sex = person->Sex;
    pname = person->LastName;
    sname = person->FristName;
  }
  if (race.empty()) {
    auto& races = NpcMgr::GentrateNpcRaces;
    race = World::RandomRate(0.5f) && !races.empty() ? races[World::RandomRange(0, races.Count())] : Str(HUMAN);
  }

  World::SetRandomSeed(seed);
  Npc* npc = RandomNpc(race, sex, seed, {}, pname, sname, comenpc, 0, person);
  // Seeded again so that the clothes depend on the seed and not on how many draws the building
  // took.
  World::SetRandomSeed(seed);
  Dress(npc, person);
  npc->SetCamp(g_emFightCamp::Player);
  // Has to be set before MakeRelation, which reads the person from this slot.
  npcs[index] = npc;
  if (experience) giveExperiences(npc, person, NoG3, allowRandomEx);
  if (makerelation) {
    MakeRelation(index, npcs, true);
    for (auto& other : npcs) {
      if (!other) continue;
      meet(npc, other);
      meet(other, npc);
    }
  }
  if (person) npc->PropertyMgr->ReincarnateDes = person->Desc;
  return npc;
}

void NpcRandomMechine::AddNpcSlot() {
  npcs.Add(nullptr);
  RandomNpc(npcs.Count() - 1, true);
}

void NpcRandomMechine::RemoveNpcSlot() {
  if (npcs.empty()) return;
  if (Ref<Npc> last = npcs.last()) {
    forget(npcs, last);
    remove(last);
  }
  npcs.RemoveAt(npcs.Count() - 1);
}

void NpcRandomMechine::PutDownAllNpc() {
  Map* map = World::Instance->map;
  for (auto& npc : npcs) mgr().AddNpc(npc, map->RandomBronGrid(), map, g_emFightCamp::Player);
}

bool NpcRandomMechine::CheckFeatureRelation(Npc* npc, const Str& relation) {
  for (auto& trait : npc->PropertyMgr->FeatureList) {
    if (trait->BanRelations.Contains(relation)) return true;
  }
  return false;
}

// Whom the record of a person who is somebody names in this relation; 0: nobody.
static int namedAs(const char* relation, ReincarnateData* person) {
  if (!person) return 0;
  for (auto& [id, name] : person->Relations) {
    if (name == relation) return id;
  }
  return 0;
}

static void relate(Npc* npc, Npc* other) {
  auto record = [](Npc* who) {
    return who->Reaincarnate ? mgr().GetReincarnateDataByID(who->Reaincarnate, who->IsPrefabNpc) : nullptr;
  };
  ReincarnateData* person = record(npc);
  ReincarnateData* otherPerson = record(other);
  // A tie named in the record is set without a draw and without asking the traits. Only the record
  // of npc is read for it, so the outcome can depend on which of the two is passed first.
  if (person && otherPerson) {
    if (Str name = person->Relations.get(otherPerson->ID); !name.empty())
      return npc->get_RelationData()->AddRelationShip(other, name);
  }
  NpcRelationDef* relation = mgr().RandomRelation(npc, other, 0.02f);
  if (!relation || NpcRandomMechine::CheckFeatureRelation(npc, relation->Name) ||
      NpcRandomMechine::CheckFeatureRelation(other, relation->get_Opposite()))
    return;
  if (relation->Name == "Spouse") {
    // A record that names a spouse keeps the place for that one: if it names id 7, a drawn
    // marriage with id 9 or with someone without a record is dropped. 0 means that it names nobody
    // and sets no limit.
    int his = namedAs("Spouse", person), theirs = namedAs("Spouse", otherPerson);
    if ((his && his != other->Reaincarnate) || (theirs && theirs != npc->Reaincarnate)) return;
  }
  npc->get_RelationData()->AddRelationShip(other, relation->Name);
}

static void findRivals(const List<Ref<Npc>>& npcs) {
  for (auto& a : npcs) {
    if (!a || !a->IsValid) continue;
    NpcRelation* mine = a->get_RelationData();
    for (auto& b : npcs) {
      if (!b || !b->IsValid) continue;
      // Rivalry is worked out anew each time: taken off first, then set again if b is tied to
      // someone a fancies. If A fancies C and B has C as spouse, A gets B as rival.
      mine->RemoveRelationShip(b, "RivalInlove");
      bool rivals = false;
      for (auto& loved : mine->GetRelationShipNpcs("Fancy")) {
        for (const char* bond : {"Fancy", "Lover", "Spouse"})
          rivals |= b->get_RelationData()->IsRelationShipWith(bond, loved);
      }
      if (rivals) mine->AddRelationShip(b, "RivalInlove");
    }
  }
}

void NpcRandomMechine::MakeRelation(int index, const List<Ref<Npc>>& list, bool begin) {
  // GOLDEN_CICADA starts no relations here, but can still be the other side when someone else has
  // his turn.
  if (list.empty() || !list[index] || list[index]->RaceDefName == GOLDEN_CICADA) return;
  Npc* npc = list[index];
  for (auto& other : list) {
    if (!other || !other->IsValid || other == npc) continue;
    if (begin) {
      npc->get_RelationData()->AddFavour(other, "BeginTogether");
      other->get_RelationData()->AddFavour(npc, "BeginTogether");
    }
    relate(npc, other);
  }
  findRivals(list);
}

Npc* NpcRandomMechine::RandomNpc(const Str& race, Sex sex, int seed, std::optional<Vec2> age, const Str& pname,
                                 const Str& sname, bool comenpc, int school, ReincarnateData* person,
                                 int thinkFinalCount) {
  // A newcomer may turn out to be someone with a record. He is then built once, from the record's
  // seed, and the age range and the retries don't apply.
  if (!person && comenpc) person = mgr().GetReincarnateDataByName(pname + sname, sex, race);
  Npc* npc = nullptr;
  if (person) {
    seed = person->get_Seed();
    npc = build(race, sex, seed, pname, sname, comenpc, person, thinkFinalCount);
    // A recorded age may lie beyond the lifespan. At age 90 with MaxAge 80, shortBy is 10 and the
    // change asked for is 11, which leaves a margin of one year.
    if (float shortBy = npc->get_Age() - npc->get_MaxAge(); shortBy >= 0)
      npc->PropertyMgr->ModifierProperty("MaxAge", shortBy + 1);
    takeValues(npc, person);
  } else {
    // thinkFinalCount holds for the first try alone; later ones pass 0, which lets giveAnimalPast
    // draw the number.
    for (int i = 1;; ++i, thinkFinalCount = 0) {
      npc = build(race, sex, seed, pname, sname, comenpc, nullptr, thinkFinalCount);
      float years = npc->get_Age();
      if (years < npc->get_MaxAge() && (!age || (years >= age->x && years <= age->y))) break;
      if (i >= MOST_TRIES && !age) break;
      KLog::Dbg("Random More");
      // Drawn from the world's seeded numbers, so the same first seed leads to the same retries.
      seed = World::RandomRange(-999999999, 999999999);
      remove(npc);
      if (i >= MOST_TRIES) return nullptr;
    }
  }
  if (npc->get_IsSmartRace()) Face::settle(*npc);
  npc->SchoolID = school;
  npc->MakeTianqian(seed, false);
  return npc;
}

List<Ref<Npc>> NpcRandomMechine::RandomBestNpcs(const Str& race, int count, int level, float reincarnate,
                                                int needReincarnateCount) {
  auto candidates = List<Ref<Npc>>::make();
  try {
    constexpr int Most = 1000;  // a mod may ask for millions
    count = std::min(count, Most);
    // The larger of count and ten times the scale, but no more than Most: count 5 with scale 1
    // makes 10 candidates.
    float n = std::min(std::max(float(count), 10 * RuntimeVar::get_Var()->BestNpcScale), float(Most));
    for (int i = 0; i < int(std::ceil(n)); ++i) candidates.Add(RandomNpc(race));
    auto score = [](Npc* npc) {
      NpcPropertyMgr* his = npc->PropertyMgr;
      // Youth counts as well: an age of 20 adds 15, an age of 60 takes off 5.
      return his->get_Perception() + his->get_Physique() + his->get_Charisma() + his->get_Intelligence() +
             his->get_Luck() + (50 - npc->get_Age()) * 0.5f;
    };
    candidates.Sort([&](auto& a, auto& b) { return score(a) < score(b); });
    // The list runs from the lowest score up, so a higher level starts further up. With 10
    // candidates, count 5 and level 8, place is min(8, 4) = 4, and the places 4 to 8 are used. The
    // limit keeps the run of count places within the list.
    int place = std::max(0, std::min(std::clamp(level, 0, 10), candidates.Count() - count - 1));
    auto taken = List<Ref<Npc>>::make();
    int reborn = 0;
    for (int i = 0; i < count; ++i, ++place) {
      // People with a record come first until needReincarnateCount is reached, then by chance.
      // place moves on for them too, so the candidate at that spot is passed over; if no record is
      // to be had, he is taken after all.
      ReincarnateData* person =
          reborn < needReincarnateCount || World::RandomRate(reincarnate) ? mgr().RandomReincarnateData(true) : nullptr;
      if (!person) {
        taken.Add(candidates[place]);
        continue;
      }
      World::Instance->AddReincarnateSee(person->ID);
      // The record itself isn't handed over: with comenpc set, RandomNpc looks it up again by
      // name, sex and race.
      taken.Add(RandomNpc(race, person->Sex, 0, {}, person->LastName, person->FristName, true));
      ++reborn;
    }
    for (auto& npc : candidates) {
      if (!taken.Contains(npc)) remove(npc);
    }
    return taken;
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    for (auto& npc : candidates) remove(npc);
    return nullptr;
  }
}

Npc* NpcRandomMechine::MakeReincarnateNpc(int id) {
  ReincarnateData* person = mgr().GetReincarnateDataByID(id);
  // Calls build directly, so the record's looks, stories and traits apply, but not the values that
  // takeValues would add, and the seed is a fresh one instead of the record's own.
  return person ? build(HUMAN, person->Sex, 0, person->LastName, person->FristName, true, person, 0) : nullptr;
}

Npc* NpcRandomMechine::RandomNpcA2H(const Str& raceName, float age, Sex sex, int seed, const Str& pname,
                                    const Str& sname) {
  if (!seed) seed = anySeed();
  World::SetRandomSeed(seed);
  RaceDef* race = mgr().GetRaceDef(raceName);
  Npc* npc = newNpc(race, seed, false, sex, pname, sname);
  // Unlike in build, sex and age are set from the arguments, and neither an adult story nor skills
  // are given.
  npc->PropertyMgr->SetSex(sex);
  npc->PropertyMgr->Age = age;
  NpcBackstoryData* story = mgr().GetRandomStory(Grades::Childhood, sex, raceName, false);
  takeStory(npc, story && story->Grades == Grades::Childhood ? story : mgr().GetStory(-1));
  giveTraits(npc, nullptr);
  npc->BodyType = World::RandomRate(0.1f) ? g_emNpcBodyType::Big : g_emNpcBodyType::Normal;
  npc->BodyColor = World::RandomRange(0, 3);
  return npc;
}

void NpcRandomMechine::RandomParent(Npc* npc) {
  NpcRelationDef* parent = mgr().GetRelationDef("Parent");
  // With the person at 20, offsets 18 and 40 and AgeMin 16, the range is 38 to 60. If the lower
  // end comes out above the upper, no drawn age can fit, hence the check for null below.
  Vec2 age{std::max(npc->get_Age() + float(parent->AgeOffsetMin), float(parent->AgeMin)),
           std::min(npc->get_Age() + float(parent->AgeOffsetMax), 100.f)};
  for (Sex sex : {Sex::Male, Sex::Female}) {
    Npc* one = RandomNpc(npc->RaceDefName, sex, 0, age);
    if (one) KLog::Dbg("{0}:{1}", sex == Sex::Male ? "F" : "M", one->GetName());
  }
}

}  // namespace Tolvaran

#include "npc/population/npc_random_mechine.inc"
