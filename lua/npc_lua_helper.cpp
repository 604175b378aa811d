/*
 * Carries out what story scripts ask of one NPC: each call goes on to the NPC, to its property,
 * mood or body data, or to a manager, and many add a line of text for the player. Wounds given by
 * name or from a cache go through MapStoryMgr::TryRecordWait, so those lambdas carry all they need
 * with them. A script that starts a further story leaves jump set for whoever runs the present
 * one.
 */
#include "lua/npc_lua_helper.h"

#include <set>

#include "core/log/log.h"
#include "defs/equip_data.h"
#include "defs/npc_damage_pack_unit.h"
#include "game/game_ult.h"
#include "game/stage/effect_picture.h"
#include "lua/scripting.h"
#include "map/map.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_title_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_records.h"
#include "npc/npc_skill_data.h"
#include "npc/npc_steps.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/race_def.h"
#include "npc/property_mgr.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/g_my_ubb.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/item_thing.h"
#include "work/job_npc_engine.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using namespace Scripting;

namespace {

// An empty cause is replaced by a general one, so a wound that takes its cause from here has a
// text to show.
Str causeOr(const Str& from) { return from.empty() ? TFMgr::Get("历练") : from; }

g_emNpcSkillType skill(const Str& name) { return GameUlt::String2Enum<g_emNpcSkillType>(name); }

void tellWound(Npc* npc, const Str& part) {
  tell("{0}的{1}受伤了!", npc->GetName(), existing(npc->get_BodyData()->GetPart(part), part).def->DisplayName);
}

}  // namespace

Thing* NpcLuaHelper::thing() const { return npcObj; }

// An NPC who is away from the map brings the item along when coming home.
void NpcLuaHelper::putDown(ItemThing* item, bool needclick) {
  // A hidden NPC gets the item through its award list; the base class handles the rest.
  if (npcObj->get_IsHide())
    npcObj->AddAwardItem(item);
  else
    ThingLuaHelperBase::putDown(item, needclick);
}

void NpcLuaHelper::TriggerStory(const Str& name) {
  // A test run leaves here, so neither the story nor jump is touched.
  if (test) return;
  // The place of the secret goes before the helper's own place, which counts only when there is no
  // secret.
  MapStoryMgr::Instance->TriggerStorySelection(name, npcObj, secret ? secret->Place : place, secret);
  jump = true;
}

void NpcLuaHelper::AddMsg(const Str& txt, Rest objs) {
  if (test) return;
  // The objects are filled into the text first, and only the finished text is adapted to this NPC.
  GameDefine::AddTempDescLine(GameDefine::GetFixedStory(npcObj, filledIn(txt, objs)));
}

Str NpcLuaHelper::ParseNpcStory(const Str& txt) { return GMyUBB::ParseStory(txt, npcObj); }
void NpcLuaHelper::DoThinkData(const List<Ref<ThinkData>>& thinkDatas) { npcObj->DoThinkData(thinkDatas); }
void NpcLuaHelper::AddMemery(const Str& name) { npcObj->AddMemery(name); }
void NpcLuaHelper::SetCamp(int camp, bool bSaveNow4Store) { npcObj->SetCamp(g_emFightCamp(camp), bSaveNow4Store); }
bool NpcLuaHelper::IsHotNpc() { return NpcMgr::Instance->IsHotNpc(npcObj->ID); }
bool NpcLuaHelper::IsDisciple() { return npcObj->get_IsDisciple(); }
int NpcLuaHelper::GetSchool() { return npcObj->GetSchoolID(); }
float NpcLuaHelper::GetAge() { return npcObj->get_Age(); }
int NpcLuaHelper::GetSex() { return int(npcObj->get_Sex()); }
bool NpcLuaHelper::IsFamily(Npc* target) { return target && npcObj->get_RelationData()->IsFamily(target); }

float NpcLuaHelper::GetBlackStoryAndFeatureValue(Npc* target, float sameStoryValue, float sameFeatureValue) {
  // Without a target there is nothing to compare, and the likeness is 0. Otherwise shared stories
  // count first and shared traits after them. With 2 for a story and 1 for a trait, one common
  // story and two common traits, one of which the story brings along, give 2 + 1 = 3.
  if (!target) return 0;
  auto &mine = *npcObj->PropertyMgr, &theirs = *target->PropertyMgr;
  float value = 0;
  std::set<Str> explained;  // traits that come with a shared past
  for (auto& story : theirs.BackStory) {
    // This reads story->ID, so it may run only after the null test in the next line; the order of
    // that condition matters.
    auto same = [&](auto& own) { return own && own->ID == story->ID; };
    if (!story || std::none_of(mine.BackStory.begin(), mine.BackStory.end(), same)) continue;
    value += sameStoryValue;
    // Must be complete before the traits are counted, or a trait that belongs to a shared story
    // would be paid for twice.
    for (auto& name : story->Features) explained.insert(name);
  }
  // Only the target's list is walked, and hidden traits (HideInUI of 1 or more) don't count.
  for (auto& trait : theirs.FeatureList)
    if (trait->HideInUI < 1 && mine.CheckFeature(trait->Name) && !explained.contains(trait->Name))
      value += sameFeatureValue;
  return value;
}

Ref<Object> NpcLuaHelper::BindEffect(const Str& path, const Str& bip, float autodestory) {
  return npcObj->BindEffect(path, bip, autodestory);
}
Ref<Object> NpcLuaHelper::BindEffect(int id, const Str& bip, float autodestory) {
  return npcObj->BindEffect(id, bip, autodestory);
}

ItemThing* NpcLuaHelper::MakeHorseFromSelf(bool tosmall, float speedScale) {
  constexpr int HighestRate = 12;
  RaceDef* race = npcObj->get_Race();
  // Either state is enough: in a coma or lingering.
  bool beaten = npcObj->CheckHealthState(g_emNpcHealthState::Coma) || npcObj->get_IsLingering();
  // All these conditions come before the drop, so a refusal here leaves no item on the map.
  if (!npcObj->get_IsEliteEnemy() || !npcObj->get_IsAlive() || !beaten || !race->HorseData || race->HorseItem.empty())
    return nullptr;
  // The item is that of the NPC's own race, because it drops before race may change below.
  auto items = npcObj->get_map()->DropItems(race->HorseItem, {}, 1, npcObj->Key);
  if (items.empty()) return nullptr;
  // The small form is taken only if the race names one and that one has HorseData too; otherwise
  // the horse keeps the race of the NPC.
  RaceDef* small = tosmall && !race->RebornRace.empty() ? NpcMgr::Instance->GetRaceDef(race->RebornRace) : nullptr;
  if (small && small->HorseData) race = small;

  // The new data is shared with the item, so what is set through horse below shows on the item.
  auto horse = items[0]->HorseData = make<HorseData>();
  horse->FromRace = race->Name;
  // Speed comes from the NPC itself, not from the race: a MoveSpeed of 5 and a speedScale of 1.2
  // give 6. The same factor also enlarges the body in Scale.
  horse->Speed = npcObj->PropertyMgr->GetFlagProperty("MoveSpeed", PropertyMgr::Function) * speedScale;
  horse->RideBip = race->HorseData->RideBip;
  // Stage 15 gives rate 12, stage 7 stays 7.
  horse->HRate = std::min(GetGLevel(), HighestRate);
  horse->Scale = race->HorseData->Scale * speedScale;
  // The item gets the same rate as its horse data, so the two must change together.
  items[0]->set_Rate(horse->HRate);
  return items[0];
}

// --- Abilities and moods ---

float NpcLuaHelper::GetPhysique() { return npcObj->PropertyMgr->get_Physique(); }
float NpcLuaHelper::GetPerception() { return npcObj->PropertyMgr->get_Perception(); }
float NpcLuaHelper::GetCharisma() { return npcObj->PropertyMgr->get_Charisma(); }
float NpcLuaHelper::GetIntelligence() { return npcObj->PropertyMgr->get_Intelligence(); }
float NpcLuaHelper::GetLuck() { return npcObj->PropertyMgr->get_Luck(); }
float NpcLuaHelper::GetProperty(const Str& name) { return npcObj->GetProperty(name); }

void NpcLuaHelper::ModifierProperty(const Str& name, float addv, float addp) {
  npcObj->PropertyMgr->ModifierProperty(name, addv, addp);
}

bool NpcLuaHelper::CheckFeature(const Str& name) {
  check(name, NpcFeatureMgr::m_mapFeatureDefs);
  return npcObj->PropertyMgr->CheckFeature(name);
}
int NpcLuaHelper::GetSkillLevel(const Str& name) { return npcObj->PropertyMgr->SkillData->GetSkillLevel(skill(name)); }
int NpcLuaHelper::GetSillLove(const Str& name) { return npcObj->PropertyMgr->SkillData->GetSkillLove(skill(name)); }
float NpcLuaHelper::GetMood() { return npcObj->get_MoodData()->get_CurMoodValue(); }
int NpcLuaHelper::GetRuningMoodCount() { return npcObj->get_MoodData()->RuningMoodCount; }
float NpcLuaHelper::GetMoodComplexity() { return npcObj->get_MoodData()->get_MoodComplexity(); }
bool NpcLuaHelper::CheckMood(const Str& name) {
  check(name, NpcMgr::m_mapMoodDefs);
  return npcObj->get_MoodData()->CheckMood(name);
}

ModifierBase* NpcLuaHelper::AddModifier(const Str& name, bool lockjob) {
  ModifierBase* modifier = npcObj->AddModifier(name, 1, true);
  // Nothing was added, so there is nothing to lock or to describe.
  if (!modifier) return nullptr;
  if (lockjob) {
    // The engine may be absent, which counts as having no job. With job 42 the modifier is bound
    // to 42.
    int job = npcObj->JobEngine ? npcObj->JobEngine->CurJobID : 0;
    modifier->LockJobID = job > 0 ? job : -1;  // without a job it ends at once
  }
  if (!modifier->ModifierDesc.empty()) GameDefine::AddTempDescLine(modifier->ModifierDesc);
  return modifier;
}

void NpcLuaHelper::RemoveModifier(const Str& name) {
  check(name, ModifierMgr::m_mapModifierDefs);
  npcObj->RemoveModifier(name);
}
int NpcLuaHelper::GetModifierStack(const Str& name) {
  check(name, ModifierMgr::m_mapModifierDefs);
  ModifierBase* modifier = npcObj->PropertyMgr->FindModifier(name);
  // An NPC who doesn't carry the modifier has a stack of 0, so scripts need no separate test.
  return modifier ? modifier->Stack : 0;
}
int NpcLuaHelper::CheckItemEquptCount(const Str& name, const Str& tag, int tmin, int tmax) {
  return npcObj->Equip->CheckEquptCount(name, tag, tmin, tmax);
}

// --- Wounds ---

void NpcLuaHelper::AddDamage(const Str& name, const Str& partname, float p, const Str& from) {
  // The lambda holds copies of its values and its own reference to the NPC, so it doesn't depend
  // on this call still running. The empty cause is replaced before it is captured.
  MapStoryMgr::TryRecordWait([npc = npcObj, name, partname, p, from = causeOr(from)] {
    if (NpcDamage* wound = npc->AddDamage(partname, name, p, false)) wound->From = from;
  });
  // Told outside the lambda, so this line doesn't wait for the wound or depend on its result.
  tellWound(npcObj, partname);
}

void NpcLuaHelper::AddDamageRandomPart(int kind, const Str& name, float p, const Str& from) {
  NpcBodyPart* part = npcObj->get_BodyData()->RandomPart(g_emBodyPartKind(kind));
  // Unlike AddDamage this wounds directly, without the recorder, and so knows whether a wound came
  // of it. No part of that kind means no wound and no message.
  NpcDamage* wound = part ? npcObj->get_BodyData()->AddDamage(part, name, p, {.from = causeOr(from)}) : nullptr;
  if (!wound) return;
  // The name is taken from the wound, which says where it really sits.
  tellWound(npcObj, wound->PartName);
}

void NpcLuaHelper::AddDamgeFromCache(const List<Ref<NpcDamagePackUnit>>& cache, int maxcount, float p,
                                     const Str& from) {
  if (!cache) return KLog::Err("Cache is null");
  // The number of wounds is drawn once, while the lambda is being made; running it draws no new
  // number. The cause is passed on as given.
  MapStoryMgr::TryRecordWait([npc = npcObj, cache, times = World::RandomRange(1, maxcount + 1), p, from] {
    for (int i = 0; i < times; ++i) GameDefine::RandomDamage(npc, cache, p, from);
  });
  tell("{0}受伤了!", npcObj->GetName());
}

// --- Fame ---

void NpcLuaHelper::AddSchoolScore(int type, float v) {
  NpcTitle* title = npcObj->GetCurTitle();
  // Level 1 gives 0.1, level 2 gives 0.3, level 3 gives 0.5; no title, or a level below 1, gives
  // 0.
  float byTitle = title && title->level >= 1 ? float(2 * title->level - 1) / 10 : 0;
  // The bonuses are added up before they multiply: 10 points with 0.2 from the property and a
  // level 3 title give 10 * 1.7 = 17.
  addSchoolScore(type, v * (1 + npcObj->GetProperty("ExperiencePrestigeAddP") + byTitle));
}

void NpcLuaHelper::AddSchoolRelation(int id, float value) {
  // Read before the change, so that the message can show the difference made instead of the value
  // asked for.
  float before = SchoolMgr::Instance->GetSchoolRelation(id);
  float now = SchoolMgr::Instance->AddSchoolRelation(id, value);
  tell("{1:F0}点 [{0}]好感度", GetSchoolName(id), now - before);
}

// If the NPC is away, the new people arrive when the NPC comes home.
void NpcLuaHelper::GrabJoiners(int count, int level, float fb1, float fb2, float fb3, float fb4, float fb5) {
  auto group = make<GrabJoiner>();
  group->count = count;
  // Level 0 stands for a level chosen by the game: an enemy level of 3 gives 5.
  group->level = level != 0 ? level : GameEventMgr::enemyLevel() + 2;
  group->fb = List<float>{fb1, fb2, fb3, fb4, fb5};
  npcObj->AddGrabJoiner(group);
  // Has to follow the adding, since it is the group just handed over that should arrive.
  npcObj->DropGrabJoiner();
}

void NpcLuaHelper::AddGongBySense() {
  // Done for everybody, before disciples and others part ways.
  SchoolGlobleMgr::Instance->RobSchoolNpc(npcObj);
  // For one who is no disciple it ends with knowing all their data; no step is added.
  if (!IsDisciple()) return JianghuMgr::Instance->KnowNpcAllData(npcObj.get());
  auto step = make<BelongSenseStep>();
  // Empty if the NPC practises no gong. It is set before the step is handed over.
  step->gong = GetGongName();
  npcObj->AddStep(step);
}

void NpcLuaHelper::AddTitle(const Str& name, const Str& desc, int level) {
  // A result below 1 means that no title was given, and then nothing is told.
  if (npcObj->AddTitle(name, 0, g_emNpcTitleType::Normal, level, desc) >= 1)
    tell("{0}获得称号 [{1}]", npcObj->GetName(), name);
}
void NpcLuaHelper::AddRandomTitle(int mode, const Str& desc, int level) {
  // The drawn name takes the usual way through AddTitle, so its message and its test hold here
  // too.
  AddTitle(NpcMgr::Instance->RandomTitle(npcObj, mode), desc, level);
}

}  // namespace Tolvaran

#include "lua/npc_lua_helper.inc"
