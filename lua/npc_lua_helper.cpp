#include "lua/npc_lua_helper.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/game_define.h"
#include "defs/npc_damage_pack_unit.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_records.h"
#include "npc/npc_skill_data.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/events/map_story_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "things/item_thing.h"
#include "work/job_npc_engine.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

template <class... A>
void tell(const char* text, const A&... a) {
  GameDefine::AddTempDescLine(formatText(TFMgr::Get(text), a...));
}

Str causeOr(const Str& from) { return from.empty() ? TFMgr::Get("历练") : from; }

g_emNpcSkillType skill(const Str& name) {
  return g_emNpcSkillType(findEnum("g_emNpcSkillType")->find(name).value_or(0));
}

void tellWound(Npc* npc, const Str& part) {
  NpcBodyPart* hurt = npc->get_BodyData()->GetPart(part);
  tell("{0}的{1}受伤了!", npc->GetName(), hurt && hurt->def ? hurt->def->DisplayName : part);
}

}  // namespace

Thing* NpcLuaHelper::thing() const { return npcObj; }

// Those who are away bring it home.
void NpcLuaHelper::putDown(ItemThing* item, bool needclick) {
  if (npcObj->get_IsHide())
    npcObj->AddAwardItem(item);
  else
    ThingLuaHelperBase::putDown(item, needclick);
}

void NpcLuaHelper::TriggerStory(const Str& name) {
  if (test) return;
  MapStoryMgr::Instance->TriggerStorySelection(name, npcObj, secret ? secret->Place : place, secret);
  jump = true;
}

void NpcLuaHelper::AddMsg(const Str& txt, Rest objs) {
  if (test) return;
  List<Value> values = List<Value>::make();
  for (auto& value : objs) values.Add(value);
  GameDefine::AddTempDescLine(GameDefine::GetFixedStory(npcObj, TFMgr::Get(txt, values)));
}

void NpcLuaHelper::AddMemery(const Str& name) { npcObj->AddMemery(name); }
void NpcLuaHelper::SetCamp(int camp, bool bSaveNow4Store) { npcObj->SetCamp(g_emFightCamp(camp), bSaveNow4Store); }
bool NpcLuaHelper::IsHotNpc() { return NpcMgr::Instance->IsHotNpc(npcObj->ID); }
bool NpcLuaHelper::IsDisciple() { return npcObj->get_IsDisciple(); }
int NpcLuaHelper::GetSchool() { return npcObj->GetSchoolID(); }
float NpcLuaHelper::GetAge() { return npcObj->get_Age(); }
int NpcLuaHelper::GetSex() { return int(npcObj->get_Sex()); }
bool NpcLuaHelper::IsFamily(Npc* target) { return target && npcObj->get_RelationData()->IsFamily(target); }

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

bool NpcLuaHelper::CheckFeature(const Str& name) { return npcObj->PropertyMgr->CheckFeature(name); }
int NpcLuaHelper::GetSkillLevel(const Str& name) { return npcObj->PropertyMgr->SkillData->GetSkillLevel(skill(name)); }
int NpcLuaHelper::GetSillLove(const Str& name) { return npcObj->PropertyMgr->SkillData->GetSkillLove(skill(name)); }
float NpcLuaHelper::GetMood() { return npcObj->get_MoodData()->get_CurMoodValue(); }
int NpcLuaHelper::GetRuningMoodCount() { return npcObj->get_MoodData()->RuningMoodCount; }
float NpcLuaHelper::GetMoodComplexity() { return npcObj->get_MoodData()->get_MoodComplexity(); }
bool NpcLuaHelper::CheckMood(const Str& name) { return npcObj->get_MoodData()->CheckMood(name); }

ModifierBase* NpcLuaHelper::AddModifier(const Str& name, bool lockjob) {
  ModifierBase* modifier = npcObj->AddModifier(name, 1, true);
  if (!modifier) return nullptr;
  if (lockjob) modifier->LockJobID = npcObj->JobEngine ? npcObj->JobEngine->CurJobID : -1;
  if (!modifier->ModifierDesc.empty()) GameDefine::AddTempDescLine(modifier->ModifierDesc);
  return modifier;
}

void NpcLuaHelper::RemoveModifier(const Str& name) { npcObj->RemoveModifier(name); }
int NpcLuaHelper::GetModifierStack(const Str& name) {
  ModifierBase* modifier = npcObj->PropertyMgr->FindModifier(name);
  return modifier ? modifier->Stack : 0;
}
int NpcLuaHelper::CheckItemEquptCount(const Str& name, const Str& tag, int tmin, int tmax) {
  return npcObj->Equip->CheckEquptCount(name, tag, tmin, tmax);
}

// --- Wounds ---

void NpcLuaHelper::AddDamage(const Str& name, const Str& partname, float p, const Str& from) {
  MapStoryMgr::TryRecordWait([npc = npcObj, name, partname, p, from = causeOr(from)] {
    if (NpcDamage* wound = npc->AddDamage(partname, name, p, false)) wound->From = from;
  });
  tellWound(npcObj, partname);
}

void NpcLuaHelper::AddDamageRandomPart(int kind, const Str& name, float p, const Str& from) {
  NpcBodyPart* part = npcObj->get_BodyData()->RandomPart(g_emBodyPartKind(kind));
  NpcDamage* wound = part ? npcObj->get_BodyData()->AddDamage(part, name, p) : nullptr;
  if (!wound) return;
  wound->From = causeOr(from);
  tellWound(npcObj, wound->PartName);
}

void NpcLuaHelper::AddDamgeFromCache(const List<Ref<NpcDamagePackUnit>>& cache, int maxcount, float p,
                                     const Str& from) {
  if (!cache) return KLog::Err("Cache is null");
  MapStoryMgr::TryRecordWait([npc = npcObj, cache, times = World::RandomRange(1, maxcount + 1), p, from] {
    for (int i = 0; i < times; ++i) GameDefine::RandomDamage(npc, cache, p, from);
  });
  tell("{0}受伤了!", npcObj->GetName());
}

// --- Fame ---

void NpcLuaHelper::AddSchoolScore(int type, float v) {
  NpcTitle* title = npcObj->GetCurTitle();
  float byTitle = title && title->level >= 1 ? float(2 * title->level - 1) / 10 : 0;
  addSchoolScore(type, v * (1 + npcObj->GetProperty("ExperiencePrestigeAddP") + byTitle));
}

void NpcLuaHelper::AddSchoolRelation(int id, float value) {
  float before = SchoolMgr::Instance->GetSchoolRelation(id);
  float now = SchoolMgr::Instance->AddSchoolRelation(id, value);
  tell("{1:F0}点 [{0}]好感度", GetSchoolName(id), now - before);
}

void NpcLuaHelper::AddTitle(const Str& name, const Str& desc, int level) {
  if (npcObj->AddTitle(name, 0, g_emNpcTitleType::Normal, level, desc) >= 1)
    tell("{0}获得称号 [{1}]", npcObj->GetName(), name);
}
void NpcLuaHelper::AddRandomTitle(int mode, const Str& desc, int level) {
  AddTitle(NpcMgr::Instance->RandomTitle(npcObj, mode), desc, level);
}

// --- Cultivation ---

static NpcPractice& practiceOf(Npc* npc) { return *npc->get_Practice(); }

Str NpcLuaHelper::GetGongName() {
  GongDef* gong = practiceOf(npcObj).get_Gong();
  return gong ? gong->Name : Str();
}
int NpcLuaHelper::GetGLevel() { return practiceOf(npcObj).get_LogicStage(); }
int NpcLuaHelper::GetGRank() { return int(practiceOf(npcObj).get_GongStateLevel()); }
int NpcLuaHelper::GetDaoHang() { return practiceOf(npcObj).GetDaoHang(); }
int NpcLuaHelper::GetGoldLevel() { return practiceOf(npcObj).GetGoldLevel(); }
float NpcLuaHelper::GetGoldValue() { return practiceOf(npcObj).GoldLing; }
float NpcLuaHelper::GetCurNeckNeed() { return practiceOf(npcObj).GetCurPracticeNeed(); }
bool NpcLuaHelper::IsTouchNeck() { return IsDisciple() && practiceOf(npcObj).TouchNeck; }

void NpcLuaHelper::AddPracticeResource(const Str& typename_, float v) {
  if (!IsDisciple()) return;
  auto type = g_emPracticeResourceType(findEnum("g_emPracticeResourceType")->find(typename_).value_or(0));
  MapStoryMgr::TryRecordWait([npc = npcObj, type, v] { practiceOf(npc).AddResource(type, v); });
  tell("{0}点 {1}", v, TFMgr::Get(GameDefine::PracticeResourcTxts.get(type)));
}

float NpcLuaHelper::GetGodPenalty() { return practiceOf(npcObj).GetPenalty(); }
void NpcLuaHelper::AddPenalty(float v) {
  practiceOf(npcObj).AddPenalty(v);
  tell("{0:F0}点{1}", std::abs(v), TFMgr::Get(v > 0 ? "天谴" : "功德"));
}
float NpcLuaHelper::GetTreeExp() { return practiceOf(npcObj).TreeExp; }
void NpcLuaHelper::AddTreeExp(float v, bool immediate) {
  float added = practiceOf(npcObj).AddTreeExp(v, immediate);
  tell("{1}获得参悟经验：{0:F0}点", added, npcObj->GetName());
}
bool NpcLuaHelper::IsLearnedMagic(const Str& name) { return practiceOf(npcObj).CheckMagic(name); }

}  // namespace Tolvaran

#include "lua/npc_lua_helper.inc"
