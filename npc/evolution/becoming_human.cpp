// An animal that has understood enough is replaced by a half-demon, whom its thoughts have shaped.
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ls_defs.h"
#include "story/modifiers/modifier_def.h"
#include "world/enums/school_data.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

using Mgr = HumanoidEvolutionMgr;
using Flag = g_emNpcSpecailFlag;

// The ids of the stories that tellStory looks up: the first goes with a text about the npc's own
// insights, the second is told without a text.
constexpr int OwnStory = 310001, StolenBodyStory = 310002;
constexpr float YoungestAge = 14, AgeSpan = 36, SkillPointsPerYear = 1.25f;
constexpr Flag a2hFlags[] = {Flag::FLAG_Healing_Physique, Flag::FLAG_Healing_Intelligence, Flag::FLAG_Healing_Charisma};

// The more it has understood, the sooner and the harder heaven tries it.
void giveOrigin(Npc& npc, const Str& race, const Mgr::Finals& finals, int triedFor, int color, Mgr::RandomType stream) {
  // The npc's sex has to be set before this, as the hair is drawn by it. triedFor is a number of
  // insights, from which the rule finds the entry in its thunder tables; it is not an index. If
  // the race has no rule, both thunder values stay 0.
  auto& origin = *(npc.AnimalHumanFrom = new AToHFrom);
  origin.FromRace = race;
  origin.bodyType = AToHFrom::HalfHuman;
  origin.AnimalBodyColor = color;
  origin.AnimalHairID = Mgr::Instance->RandomYsHair(npc.get_Sex(), stream);
  // A stolen body comes here with null finals; an empty list takes their place, so the record
  // holds a list either way.
  origin.thinkFinals = finals ? finals : Mgr::Finals::make();
  if (HumanoidEvoRuleDef* rule = Mgr::ruleOf(race)) {
    // The table counts in days and the record in seconds, so an entry of 2 becomes 2 * DaySeconds.
    origin.ThunderComing = double(rule->FinalNode->GetThunderDay(triedFor)) * DaySeconds;
    origin.ThunderValue = rule->FinalNode->GetThunderValue(triedFor);
  }
  // NoEffectFrag is not saved; AfterLoad makes this same call for a record that was loaded.
  origin.BuildNoEffectFrag();
  Mgr::Instance->FixYsHair(&npc);
}

void shapeBy(Npc& npc, const Mgr::Finals& finals) {
  for (auto& trait : Mgr::Instance->FindFeature(finals)) npc.PropertyMgr->AddFeature(trait->Feature);
  Mgr::Instance->ModifyNpcPropertyByThinkFinals(&npc, finals, false);
}

void tellStory(Npc& npc, int story, const Str& text = {}) {
  npc.PropertyMgr->EffectStory(NpcMgr::Instance->GetStory(story), false, text);
}

}  // namespace

// The first check that fails gives the answer, so a full sect hides the other reasons. The order
// also protects the steps below: A2H is dereferenced only once get_ThinkableAnimal has passed, and
// RaceRule is read only once the race is known.
ToHumanState HumanoidEvolutionMgr::GetToHumanState(Npc* from) const {
  using enum ToHumanState;
  auto& sect = *SchoolMgr::Instance;
  // Workers and disciples share one limit, and reaching it already counts as full, because the new
  // half-demon needs a place of its own.
  if (sect.GetSchoolData(g_emSchoolData::NumWorker) + sect.GetSchoolData(g_emSchoolData::NumDisciple) >=
      GameDefine::GetSchoolMaxNpc(sect.Level))
    return SectIsFull;
  if (!from->get_ThinkableAnimal()) return DoesNotThink;
  if (!from->get_CanDoAction()) return CannotAct;
  HERaceInfoDef* race = RaceInfos.GetDef(from->RaceDefName);
  if (!race) return UnknownRace;
  HumanoidEvoRuleDef* rule = Rules.GetDef(race->RaceRule);
  if (!rule) return NoRule;
  auto& mind = *from->A2H;
  if (mind.QiZhiPassTime < race->QiZhiVFullNeed) return TooLittleEssence;
  // Whoever took over the body needs the essence as well, but not the insights, so this has to
  // stand between the two checks.
  if (mind.get_BeRob()) return Ready;
  // At least one insight is needed even where the rule's Min is 0.
  return mind.thinkFinals.Count() < std::max(rule->FinalNode->Min, 1) ? TooFewFinals : Ready;
}

// Changes nothing unless the state is Ready. The half-demon is made first, since CreateA2HNpc
// still reads the animal's map, key, camp and thoughts; only then is the animal itself dealt with.
bool HumanoidEvolutionMgr::ToHuman(Npc* from, const Str& pname, const Str& sname) {
  if (GetToHumanState(from) != ToHumanState::Ready) return false;
  CreateA2HNpc(from, pname, sname);
  from->DestoryNextStep();
  from->PickUp();
  return true;
}

// Checks only that the animal thinks and has a rule, and returns null otherwise; essence, insights
// and room in the sect are ToHuman's concern. The new npc gets its shape and skills before it is
// added to the map, while needs, flags and rank follow after that.
Npc* HumanoidEvolutionMgr::CreateA2HNpc(Npc* from, const Str& pname, const Str& sname) {
  HumanoidEvoRuleDef* rule = ruleOf(from->RaceDefName);
  if (!from->get_ThinkableAnimal() || !rule) return nullptr;
  Ref mind = from->A2H;
  auto& finals = mind->thinkFinals;
  // Maps the part of its life that the animal has lived onto 14 to 50 years: halfway through, it
  // becomes 14 + 36 * 0.5 = 32. The lower limit of 1 prevents a division by zero, and the clamp
  // keeps an animal beyond its MaxAge at 50.
  float age = YoungestAge + AgeSpan * std::clamp(from->get_Age() / std::max(from->get_MaxAge(), 1.f), 0.f, 1.f);
  Str race = from->get_Race()->YGRace.empty() ? Str("Human") : from->get_Race()->YGRace;
  // Sexes other than Female, including none at all, become Male.
  auto sex = from->get_Sex() == g_emNpcSex::Female ? g_emNpcSex::Female : g_emNpcSex::Male;
  Ref npc = NpcRandomMechine::RandomNpcA2H(race, age, sex, 0, pname, sname);
  NpcRandomMechine::MakeA2HNpcFiveBase(npc, from);

  // A stolen body gets neither traits nor properties from the animal's thoughts and records no
  // insights, but is tried as if it had the rule's Max of them.
  if (mind->get_BeRob()) {
    giveOrigin(*npc, from->RaceDefName, {}, rule->FinalNode->Max, from->BodyColor, {});
    tellStory(*npc, StolenBodyStory);
  } else {
    shapeBy(*npc, finals);
    giveOrigin(*npc, from->RaceDefName, finals, finals.Count(), from->BodyColor, {});
    tellStory(*npc, OwnStory, GetFinalNodeThinkInfo(from->RaceDefName, finals, true));
  }
  // Read after shapeBy, which has applied the properties of the fragments by then. With a sum of
  // 1, an npc aged 32 gets 32 * 1.25 = 40 points.
  float quickness = npc->GetProperty("IntelligenceSkillEXPConstant") +
                    World::SafeGetWeatherProperty(g_emMapProperty::IntelligenceSkillEXPConstant);
  NpcRandomMechine::MakeA2HNpcSkill(npc, int(std::floor(age * SkillPointsPerYear * quickness)));

  NpcMgr::Instance->AddNpc(npc, from->Key, from->get_map(), from->Camp);
  // The amount is the race's threshold and not the animal's own QiZhiPassTime, so essence gathered
  // beyond the threshold adds nothing here.
  npc->Needs->AddNeedValue(g_emNeedType::Practice, RaceInfos.GetDef(from->RaceDefName)->QiZhiVFullNeed);
  npc->ElixirFesistance = from->ElixirFesistance;
  for (Flag flag : a2hFlags) npc->SetSpecialFlag(flag, from->CheckSpecialFlag(flag));
  if (mind->get_BeRob()) {
    // One level is used up by the change: a BeRobLevel of 1 is passed on as 0. It can't go below
    // that, as get_BeRob asks for more than 0.
    npc->BeRobBody(from, mind->BeRobLevel - 1, 1);
    SchoolMgr::Instance->UpdateCount();
  } else if (npc->get_IsPlayerThing()) {
    npc->ChangeRank(g_emNpcRank::Worker);
  }
  return npc;
}

// --- What its thoughts give it ---

List<Ref<HumanoidEvoFeatureDef>> HumanoidEvolutionMgr::FindFeature(const Finals& thinkFinals) const {
  // Sums the tag over all insights before comparing. Min is included and Max is not, and a
  // negative bound is open: with Min 2 and Max 4, sums of 2 and 3.5 hold, but 4 does not.
  auto holds = [&](auto& condition) {
    float value = 0;
    for (auto& insight : thinkFinals) value += insight->GetFragTypeLv(condition->Tag);
    return (condition->Min < 0 || value >= float(condition->Min)) &&
           (condition->Max < 0 || value < float(condition->Max));
  };
  auto granted = List<Ref<HumanoidEvoFeatureDef>>::make();
  // A trait needs all its conditions; one with an empty list of them is granted to everybody.
  for (auto& name : Features.ForEachKey().Keys())
    if (auto trait = Features.GetDef(name); std::ranges::all_of(trait->ActivationTag, holds)) granted.Add(trait);
  return granted;
}

// A fragment counts once, however many aggregates are led by it. To take the effects back, pass
// the same insights with toremove set.
void HumanoidEvolutionMgr::ModifyNpcPropertyByThinkFinals(Npc* npc, const Finals& thinkFinals, bool toremove) {
  Set<Str> done;
  for (auto& insight : thinkFinals)
    for (auto& aggregate : insight->aggregates)
      if (done.Add(aggregate->frag)) ModifyNpcByFrag(npc, aggregate->frag, toremove);
}

// Removing runs the same steps with the sign turned round, so a new kind of effect must use sign
// as well. An unknown fragment or a null npc changes nothing.
void HumanoidEvolutionMgr::ModifyNpcByFrag(Npc* npc, const Str& frag, bool toremove) {
  HEFragmentDef* def = Fragments.GetDef(frag);
  if (!npc || !def) return;
  auto& his = *npc->PropertyMgr;
  float sign = toremove ? -1 : 1;
  for (auto& change : def->Properties)
    his.ModifierProperty(change->PName, sign * change->Addv, sign * change->Addp, sign * change->BAddv,
                         sign * change->BAddp);
  for (auto& [index, value] : def->BaseFiveP)
    his.BaseData->AddAddion(g_emNpcBasePropertyType(index), sign * value, 0, true);
  // Rounds before the sign is applied, so that removing takes away exactly the whole number that
  // was added.
  auto whole = [&](float levels) { return int(sign) * GameUlt::Float2Int(levels); };
  for (auto& skill : def->Skills) {
    if (skill->Level != 0) his.SkillData->AddSkillLevelAddion(skill->Name, whole(skill->Level));
    if (skill->Exp != 0) his.SkillData->AddSkillExp(skill->Name, sign * skill->Exp);
    if (skill->LevelOver != 0) his.SkillData->AddSkillLevelOverAddion(skill->Name, whole(skill->LevelOver));
  }
}

int HumanoidEvolutionMgr::RandomYsHair(g_emNpcSex sex, RandomType rtype) {
  return World::RandomRange(0, sex == g_emNpcSex::Female ? 7 : 6, rtype);
}

// Replaces the npc's own HairID for this one race; others keep theirs.
void HumanoidEvolutionMgr::FixYsHair(Npc* npc) {
  if (npc->RaceDefName == "YGTurtle") npc->HairID = npc->get_Sex() == g_emNpcSex::Male ? 8 : 6;
}

// --- Half-demons who were animals before the player met them ---

void HumanoidEvolutionMgr::MakeYsAnimalFrom(Npc* npc, const Finals& thinkFinals, const Str& fnodeThinkInfo,
                                            bool showTimeStamp, RandomType rtype) {
  Str race = npc->get_Race()->FromRace;
  giveOrigin(*npc, race, thinkFinals, thinkFinals.Count(), npc->BodyColor, rtype);
  // Only a null text is replaced by one built from the insights; an empty one that isn't null is
  // told as it is.
  tellStory(*npc, OwnStory,
            fnodeThinkInfo.isNull() ? GetFinalNodeThinkInfo(race, thinkFinals, showTimeStamp) : fnodeThinkInfo);
  shapeBy(*npc, thinkFinals);
}

void HumanoidEvolutionMgr::MakeYsAnimalFrom(Npc* npc, int thinkfinalCount, RandomType rtype) {
  HERaceInfoDef* race = RaceInfos.GetDef(npc->get_Race()->FromRace);
  // Falls back to FirstFragment if nothing could be drawn, so that no aggregate is built around an
  // empty name.
  auto draw = [&](const char* kind) {
    Str frag = RandomRaceFrag(kind, race, nullptr, rtype);
    return frag.empty() ? Str(FirstFragment) : frag;
  };
  auto finals = Finals::make();
  for (int i = 0; i < thinkfinalCount; ++i) {
    // Separate declarations fix the order of the draws, which matters for a repeatable random
    // stream; as arguments of the call below, they could be evaluated in any order.
    Str emotion = draw(FRAG_EMOTION), target = draw(FRAG_TARGET), scene = draw(FRAG_SCENE);
    finals.Add(Frag2FinalNode(emotion, target, scene));
  }
  // The insights need their dates before the next call, which asks for a story with time stamps.
  RerandomThinkFinalsCreateT(npc, finals, rtype);
  MakeYsAnimalFrom(npc, finals, {}, true, rtype);
}

void HumanoidEvolutionMgr::RerandomThinkFinalsCreateT(Npc* npc, const Finals& thinkFinals, RandomType rtype) {
  World& world = *World::Instance;
  int year = std::max(world.Weather ? world.Weather->YearLength : 0, 1);
  int life = std::max(int(npc->get_Age() * float(year)), 1);
  std::vector<int> daysAgo(thinkFinals.Count());
  for (int& days : daysAgo) days = World::RandomRange(0, life, rtype);
  // The largest number of days comes first, so the insights are dated from the oldest to the
  // latest in list order.
  std::ranges::sort(daysAgo, std::greater());
  for (int i = 0; i < thinkFinals.Count(); ++i) {
    // Rounds up to the number of new years in between. With years of 100 days, today being day 10
    // and an insight 150 days old, this is (140 + 99) / 100 = 2, and its day becomes 10 - 150 +
    // 200 = 60. If it falls in the current year, the result is 0.
    int yearsAgo = (std::max(daysAgo[i] - world.YearDayCount, 0) + year - 1) / year;
    thinkFinals[i]->CreateYear = world.YearCount - yearsAgo;
    thinkFinals[i]->CreateYearDay = world.YearDayCount - daysAgo[i] + yearsAgo * year;
  }
}

}  // namespace Tolvaran
