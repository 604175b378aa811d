// The sect's branch in a region: an agent, who stays a person, and members, of whom only records are left.
#include "core/log/log.h"
#include "core/random/streams_kept.h"
#include "core/state/puts_back.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_skill_type.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/reincarnate_data.h"
#include "practice/npc_practice.h"
#include "things/thing_mgr.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

namespace {

using Skill = g_emNpcSkillType;
using Base = g_emNpcBasePropertyType;
// Serves both as the number of base values and as the index of the potential: the loop in
// Member::of stops before it, and the next Add lands exactly on it.
constexpr int Potential = OutspreadMgr::MemFiveBaseCount - 1;  // stands after the five base values
// The members' sums are divided by this before they help the agent. Ten members with a skill of 5
// each add 50 / 10 = 5.
constexpr int MembersForOne = 10;
constexpr int HighestSkill = 100;
constexpr float HighestValue = 20;

float potentialOf(Npc& npc) { return npc.get_Practice() ? npc.get_Practice()->get_Potential() : 0; }

}  // namespace

// --- Members ---

Ref<Region::Member> Region::Member::of(Npc& npc) {
  // Copies what is needed from the person, so the record does without them. Seed, race, sex and
  // former life are kept because MakeSureFeature makes the same person again from them.
  auto member = make<Member>();
  member->memberid = npc.ID;
  member->name = npc.GetName();
  member->age = npc.get_Age();
  member->seed = npc.Seed;
  member->set_Race(npc.RaceDefName);
  member->sex = npc.get_Sex();
  member->reincarid = npc.Reaincarnate;
  // The order is fixed: get_Fight, get_Social, get_Mining and get_Farming read the sums by index 0
  // to 3.
  for (Skill skill : {Skill::Fight, Skill::SocialContact, Skill::Mining, Skill::Farming})
    member->skilllevel.Add(npc.PropertyMgr->SkillData->GetSkillLevel(skill));
  for (int i = 0; i < Potential; ++i) member->fiveBase.Add(npc.PropertyMgr->BaseData->GetValue(Base(i)));
  member->fiveBase.Add(potentialOf(npc));
  member->GeneratorNpc(&npc);
  return member;
}

// Reads the traits off a person who already exists. Features come both from the backstories and
// from the person's own list; the set keeps each of them once.
void Region::Member::GeneratorNpc(Npc* npc) {
  setfeature = true;
  backstories = Set<int>::make();
  features = Set<Str>::make();
  for (auto& story : npc->PropertyMgr->BackStory) {
    if (!story) continue;
    backstories.Add(story->ID);
    for (auto& feature : story->Features) features.Add(feature);
  }
  for (auto& feature : npc->PropertyMgr->FeatureList)
    if (feature) features.Add(feature->Name);
}

// Making a whole person is costly, so it waits until somebody asks for the traits. If nobody can
// be made, setfeature stays false and the next call tries again.
void Region::Member::MakeSureFeature() {
  if (setfeature) return;
  StreamsKept kept;  // a look at somebody doesn't change what chance brings next
  const Meanwhile sameSeed(World::Seed, World::Seed);
  // Declared outside the try, so that the person is removed below even if reading the traits
  // throws.
  Ref<Npc> npc;
  try {
    auto formerLife = reincarid > 0 ? NpcMgr::Instance->GetReincarnateDataByID(reincarid) : nullptr;
    npc = NpcRandomMechine::RandomNpc(get_Race(), sex, seed, {}, {}, {}, false, 0, formerLife);
    if (npc) GeneratorNpc(npc);
  } catch (const std::exception& e) { KLog::Err("member {0}: {1}", name, e.what()); }
  if (npc) ThingMgr::Instance->RemoveThing(npc);
}

// --- Their sums ---

void Region::SchoolUnion::countValues(const Member& member, int sign) {
  // Stops at the shorter list, so a record with fewer values than the sums can be counted too.
  for (int i = 0; i < std::min(member.skilllevel.Count(), skilllevel.Count()); ++i)
    skilllevel[i] += sign * member.skilllevel[i];
  for (int i = 0; i < std::min(member.fiveBase.Count(), fiveBaseAdd.Count()); ++i)
    fiveBaseAdd[i] += float(sign) * member.fiveBase[i];
}

void Region::SchoolUnion::countTraits(const Member& member, int sign) {
  for (int story : member.backstories) addToCount(backstories, story, sign);
  for (auto& feature : member.features) addToCount(features, feature, sign);
}

// With dataOnly the values go into the sums but the member doesn't join the list.
void Region::SchoolUnion::AddMember(Member* member, bool dataOnly) {
  if (!member) return;
  countValues(*member, 1);
  if (dataOnly) return;
  if (!members) allgen = true;
  members.Add(member);
  AddupMemberInfo(member);
}

void Region::SchoolUnion::RemoveMember(Member* member, bool skipCheck) {
  // Remove tells whether the member was in the list, so nobody is subtracted twice or without
  // having joined.
  if (!member || skipCheck || !members.Remove(member)) return;
  countValues(*member, -1);
  // Traits not yet known were not counted, so there is nothing to take back.
  if (member->setfeature) countTraits(*member, -1);
}

// Looks for a trait among the members whose traits are still unknown, and makes them known one by
// one until one fits. Members known before are passed over, so false doesn't mean that nobody has
// the trait.
bool Region::SchoolUnion::CheckUnsetMember(int backstoryid, const Str& feaname) {
  if (allgen) return false;
  bool found = false;
  for (auto& member : members) {
    if (member->setfeature) continue;
    member->MakeSureFeature();
    AddupMemberInfo(member);
    found = (backstoryid > 0 && member->backstories.Contains(backstoryid)) ||
            (!feaname.isNull() && member->features.Contains(feaname));
    if (found) break;
  }
  // The search may have stopped early or failed to make somebody, so what is left is checked
  // afresh.
  allgen = !members.Find([](auto& member) { return !member->setfeature; });
  return found;
}

// --- The agent's abilities ---

Npc* Region::SchoolUnion::get_Agent() const { return Npc::byId(PMId); }
Str Region::SchoolUnion::GetPMName() const { return get_Agent() ? get_Agent()->GetName() : Str(); }

int Region::SchoolUnion::GetSkill(Skill type, int add) const {
  Npc* agent = get_Agent();
  if (!agent) return 0;
  // Whole numbers: 9 points of the members add nothing. An agent at 95 with 80 points reaches 95 +
  // 8 = 103, which is cut to 100.
  return std::clamp(agent->PropertyMgr->SkillData->GetSkillLevel(type) + add / MembersForOne, 0, HighestSkill);
}

float Region::SchoolUnion::GetProperty(Base prop) const {
  Npc* agent = get_Agent();
  if (!agent) return 0;
  // Only the values summed in fiveBaseAdd get help. Fractions count here: a sum of 25 adds 2.5.
  float help = int(prop) >= 0 && int(prop) < Potential ? fiveBaseAdd[int(prop)] / MembersForOne : 0;
  return std::clamp(agent->PropertyMgr->BaseData->GetValue(prop) + help, 0.f, HighestValue);
}

float Region::SchoolUnion::GetPotenital() const {
  Npc* agent = get_Agent();
  return agent ? std::clamp(potentialOf(*agent) + fiveBaseAdd[Potential] / MembersForOne, 0.f, HighestValue) : 0;
}

int Region::SchoolUnion::get_Fight() const { return GetSkill(Skill::Fight, skilllevel[0]); }
int Region::SchoolUnion::get_Social() const { return GetSkill(Skill::SocialContact, skilllevel[1]); }
int Region::SchoolUnion::get_Mining() const { return GetSkill(Skill::Mining, skilllevel[2]); }
int Region::SchoolUnion::get_Farming() const { return GetSkill(Skill::Farming, skilllevel[3]); }
float Region::SchoolUnion::get_Charm() const { return GetProperty(Base::Charisma); }
float Region::SchoolUnion::get_Intelligence() const { return GetProperty(Base::Intelligence); }

}  // namespace Tolvaran
