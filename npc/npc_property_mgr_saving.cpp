// Saving an NPC's properties, and handing them from one body to another.
#include "core/log/log.h"
#include "core/text/name_hash.h"
#include "defs/defs_loader.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/from_settings.h"
#include "defs/stand_ins.h"
#include "game/define/game_define.h"
#include "game/game_watch.h"
#include "game/once_begun.h"
#include "game/world_mgr.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_experience_mgr.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/race_def.h"
#include "npc/population/reincarnate_data.h"
#include "practice/body_practice.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "save/save_check.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_mgr.h"
#include "work/job_npc_engine.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

using Skill = g_emNpcSkillType;
// BeRobBody copies experience and base level for these six kinds; the other skills stay as the
// robbed body had them.
constexpr Skill MovesWithTheSoul[] = {Skill::Medicine,   Skill::Manual,  Skill::Fabao,
                                      Skill::FightSkill, Skill::Barrier, Skill::Zhen};

// Names were numbered in another way before.
const Dict<int, int>& newKeys() {
  // Leads from the number in column Hs to nameHash of the name in column K, which is the key that
  // m_mapPropertyExDatas_Int uses now.
  static FromSettings keys([] {
    auto made = Dict<int, int>::make();
    for (auto row : DefsLoader::LoadTab("Settings/17property.txt", DefsLoader::FirstRow)) {
      made[row.Get<int>("Hs")] = nameHash(row.Get<Str>("K"));
    }
    return made;
  });
  return keys();
}

// A mod's effect whose strength was divided by nought has added something endless, which would stay for good.
void endEndless(NpcPropertyMgr& of) {
  const auto end = [](auto&... sums) { ((sums = std::isfinite(sums) ? sums : 0), ...); };
  const auto isText = [](const Value& number) { return number.kind() == Kind::Text; };  // as "NaN" and "Infinity" are
  for (auto& [key, data] : of.m_mapPropertyExDatas_Int) {
    if (!data) continue;
    // Must run before end(), which would turn an endless lifespan into 0 added years. A negative
    // infinity isn't caught here and does become 0.
    if (key == u"MaxAge"_hash && data->addv > 0) data->addv = data->withEnd(data->addv);  // whoever is immortal
    end(data->addv, data->addp, data->basev, data->basep);
    if (isText(data->ow) && data->ow.toText() == "NaN") data->ow = {};
  }
  if (!of.BaseData) return;
  for (auto& [kind, data] : of.BaseData->m_mapData) {
    if (!data) continue;
    end(data->basevalue, data->addv, data->addp, data->addv2);
    if (isText(data->value)) data->value = {};  // it is worked out anew
  }
}

}  // namespace

// Gives an empty record without an NPC, or for one in a tomb within a building. Body, pasts and
// traits come first because a corpse keeps them; AfterLoad skips moods, relations and modifiers
// for corpses in the same way.
Ref<SL_NpcPropertyMgr> NpcPropertyMgr::GetSaveData() {
  Ref<SL_NpcPropertyMgr> data = new SL_NpcPropertyMgr;
  if (!me || (me->InTomb && me->InBuilding)) return data;
  BodyData->GetSaveData(data);
  for (int i = 0; i < BackStory.Count(); ++i) {
    // A past unknown here goes back under the id it came with: if 900 was not found and what
    // stands in its place has id 0, 900 is saved. A later past with an id above 0 wins over it.
    const int id = BackStory[i] ? BackStory[i]->ID : 0, gone = i < int(goneStories_.size()) ? goneStories_[i] : 0;
    data->BackStory.Add(id <= 0 && gone ? gone : id);
  }
  data->BackStoryDesc.AddRange(BackStoryDesc);
  for (auto& feature : FeatureList) data->Feature.Add(feature->Name);
  for (auto& experience : ExperienceList) {
    data->Experience.Add(experience->Name);
    Str own = ExperienceSpecDesc.get(experience->Name);
    if (!own.empty()) data->ExperienceSpecDesc[experience->Name] = own;
  }
  data->ReincarnateDes = ReincarnateDes;
  if (me->IsCorpse) return data;  // it would load none of the rest
  MoodData->GetSaveData(data);
  RelationData->GetSaveData(data);
  for (auto& m : m_lisModifiers) data->Modifier.Add(m->ID);
  data->MaxAge = me->get_MaxAge();
  return data;
}

// The first half of loading: it fills what needs no NPC and holds the record in tempdata for
// AfterLoad. endEndless comes before the null check, as the sums that it looks at aren't taken
// from the record here.
void NpcPropertyMgr::LoadSaveData(SL_NpcPropertyMgr* record) {
  tempdata = record;
  endEndless(*this);
  if (!record) return;
  checkRecord(record);
  // Only places that both lists have are filled, so BackStory must have its places before this
  // runs, and a longer record cannot write past them.
  for (int i = 0; i < std::min(record->BackStory.Count(), BackStory.Count()); ++i) {
    const int id = record->BackStory[i];
    if (id == 0) continue;
    BackStory[i] = NpcMgr::Instance->GetStory(id);
    if (BackStory[i] && BackStory[i]->ID != id) goneStories_[i] = id;
  }
  for (int i = 0; i < std::min(record->BackStoryDesc.Count(), BackStoryDesc.Count()); ++i) {
    BackStoryDesc[i] = record->BackStoryDesc[i];
  }
  using StandIn::keepingName;
  for (auto& name : record->Feature) FeatureList.Add(keepingName(name, NpcMgr::Instance->FeatureMgr->GetDef(name)));
  for (auto& name : record->Experience)
    ExperienceList.Add(keepingName(name, NpcMgr::Instance->ExperienceMgr->GetDef(name)));
  for (auto& [name, text] : record->ExperienceSpecDesc) ExperienceSpecDesc[name] = text;
  ReincarnateDes = record->ReincarnateDes;
}

// Init comes first, since me is used below. Old names go into the numbered map before VersionFix
// translates its keys, and keepYears needs both the restored modifiers and tempdata, so the record
// is let go last.
void NpcPropertyMgr::AfterLoad(Npc* npc, RaceDef* race) {
  Init(npc, race);
  SkillData->CreateSkillUnitIfNotExist(Skill::Zhen);
  BodyData->AfterLoad(tempdata);
  Practice->AfterLoad();
  if (!me->IsCorpse && tempdata) {
    MoodData->AfterLoad(tempdata);
    RelationData->AfterLoad(tempdata);
    restoreModifiers();
  }
  takeOldNames();
  VersionFix();
  keepYears();
  tempdata = nullptr;
}

// What gave somebody a long life may be gone for now, as a trait or a race of a mod that is off. Without those years he
// would be dead before it is back.
void NpcPropertyMgr::keepYears() {
  // Smaller losses are ignored: a lifespan saved as 300 that is now 220 keeps 80 years, while one
  // that is now 299.995 keeps none.
  constexpr float Least = 0.01f;
  const float before = tempdata ? tempdata->MaxAge : 0;
  const auto keep = [before, self = Ref(this)] {
    // Cleared before the lifespan is asked for, so that years kept by an earlier run cannot enter
    // the difference.
    self->keptYears_ = 0;
    const float lost = before > 0 ? before - self->me->get_MaxAge() : 0;
    self->keptYears_ = lost > Least ? lost : 0;
  };
  keep();
  // Measured a second time through OnceBegun, but only if years are missing now; should the
  // lifespan be back by then, the result is 0.
  if (keptYears_ > 0) OnceBegun::act(keep);
}

void NpcPropertyMgr::restoreModifiers() {
  for (int id : tempdata->Modifier) {
    ModifierBase* m = ModifierMgr::Instance->FindByID(id);
    // An id that the manager doesn't know is logged and skipped, so that one lost effect doesn't
    // cost him the others. The next save goes by m_lisModifiers and no longer names it.
    if (!m) {
      KLog::Err("Load Modifier Failed:{0}", id);
      continue;
    }
    m_lisModifiers.Add(m);
    m->AfterLoad(this);
  }
}

void NpcPropertyMgr::takeOldNames() {
  for (auto& [name, data] : m_mapPropertyExDatas) m_mapPropertyExDatas_Int[nameHash(name)] = data;
  m_mapPropertyExDatas.Clear();
}

void NpcPropertyMgr::VersionFix() {
  if (GameWatch::Instance()->LoadVersion > 1.17621f) return;
  auto translated = Dict<int, Ref<PropertyExData>>::make();
  // Filled into a second map, as a translated key could hit one that is still to be read. Keys
  // missing from the table stay unchanged.
  for (auto& [key, data] : m_mapPropertyExDatas_Int) translated[newKeys().get(key, key)] = data;
  m_mapPropertyExDatas_Int = translated;
}

// For the copy made by GetRealClone. Unlike AfterLoad it doesn't restore the modifiers that the
// record names; their sums came with the map, and the caller takes out those that are to go.
void NpcPropertyMgr::RealCloneAfterLoad(Npc* npc, RaceDef* race) {
  Init(npc, race);
  SkillData->CreateSkillUnitIfNotExist(Skill::Zhen);
  BodyData->AfterLoad(tempdata);
  if (!me->IsCorpse && tempdata) {
    MoodData->AfterLoad(tempdata);
    RelationData->AfterLoad(tempdata);
  }
  tempdata = nullptr;
  takeOldNames();
}

void NpcPropertyMgr::OverrideAfterLoad(Npc* npc, RaceDef* race) {
  me = npc;
  racedef = race;
  Race = race->Name;
  MoodData = new NpcMoodMgr(this);
  MoodData->AfterLoad(tempdata);
  BodyData = new NpcBodyData(this, race->Body);
  BodyData->AfterLoad(tempdata);
  Practice->Init(me, false);
  BaseData->Init(me);
  SkillData->Init(this);
  keepYears();
}

void NpcPropertyMgr::RewriteTempModifierId(const List<int>& ids) {
  // The ids are of use only between LoadSaveData and AfterLoad, which reads them from tempdata and
  // then lets it go.
  if (!tempdata) return KLog::Err("no tempdata");
  tempdata->Modifier = ids;
}

// What he has learned and lived through
static void takeOver(NpcPropertyMgr& own, const NpcPropertyMgr& from) {
  if (own.Practice && own.Practice != from.Practice) own.Practice->OnDestroy();  // it hears no more
  own.Practice = from.Practice;
  // Practice and skills are objects shared with the giver from here on, so both are bound anew to
  // their new owner.
  own.Practice->Init(own.me, false);
  own.m_mapPropertyExDatas = from.m_mapPropertyExDatas;
  own.m_mapPropertyExDatas_Int = from.m_mapPropertyExDatas_Int;
  own.Age = from.Age;
  own.SkillData = from.SkillData;
  own.SkillData->Init(&own);
}

void NpcPropertyMgr::BeOverride(NpcPropertyMgr* from, const List<Ref<ModifierBase>>& modifiers) {
  takeOver(*this, *from);
  FeatureList = from->FeatureList;  // whose effects are among the modifiers
  ExperienceList = from->ExperienceList;
  ExperienceSpecDesc = from->ExperienceSpecDesc;
  BaseData = from->BaseData;
  BaseData->Init(me);
  BodyData = from->BodyData;
  BodyData->BeOverride(this);
  BodyData->Dead = false;
  MoodData->BeOverride(from->MoodData);
  Sex = from->Sex;
  Ageadd = from->Ageadd;
  BackStory = from->BackStory;
  BackStoryDesc = from->BackStoryDesc;
  goneStories_ = from->goneStories_;
  // The loop below goes through the old bans and the new ones with BanJobMap already exchanged: a
  // job that was banned only before is found free and released at the JobEngine.
  const auto bans = std::exchange(BanJobMap, from->BanJobMap);
  for (auto& jobs : {bans, BanJobMap})
    for (auto& [job, count] : jobs) me->JobEngine->ChangeBehaviourBan(job, IsJobBan(job));
  const auto before = dropModifiers();
  m_lisModifiers = modifiers ? modifiers : List<Ref<ModifierBase>>::make();
  for (auto& m : m_lisModifiers) {
    m->Refush(this);
    ModifierMgr::Instance->RegisterModifier(m, false);
  }
  if (auto body = Practice->BodyPracticeData) {  // it looks at the body and the values that came with it
    body->AfterLoad();
    body->Init(me);
  }
  // The map has what those give with which he left.
  for (auto& m : m_lisModifiers.copy()) m->giveToMap();
  for (auto& m : before) m->takeFromMap();
}

// Here me is the body and from belongs to the one moving in. Body data, age and property sums
// stay; practice, soul cost and some skills come over.
void NpcPropertyMgr::BeRobBody(NpcPropertyMgr* from) {
  me->RemoveModifier("SysGodMonsterModifier");
  me->GodSoulCost = from->me->GodSoulCost;
  if (Practice && Practice != from->Practice) {
    // The old practice must give up its obsession and its effect while it is still in place; after
    // the exchange, LastYinyangLvl would be the newcomer's.
    Practice->ClearObsessionMind();
    if (Practice->LastYinyangLvl > 0) me->RemoveModifier(GameDefine::mapYinyangEffect[Practice->LastYinyangLvl]);
    Practice->OnDestroy();
  }
  Practice = from->Practice;
  me->resetGongKind();
  // Read before Init and the refresh and written back near the end, so that nothing in between
  // changes the number of souls.
  int souls = Practice->GodSoulCount;
  Practice->Init(me, true);
  for (Skill kind : MovesWithTheSoul) {
    auto mine = SkillData->GetSkill(kind), theirs = from->SkillData->GetSkill(kind);
    if (!mine || !theirs) continue;
    mine->Exp = theirs->Exp;
    mine->BaseLevel = theirs->BaseLevel;
  }
  Practice->RefushAfterBeRobBody(true);
  Practice->showMinds();
  if (GongStageNeck* neck = Practice->get_CurNeck()) {
    using Neck = g_emGongBottleNeckType;
    if (neck->Kind == Neck::Thunder || neck->Kind == Neck::God) {
      Practice->KillCloud();  // the new body may have raised one already
      Practice->AddJieCloud(g_emElementKind::None);
    }
  }
  Practice->GodSoulCount = souls;
  RelationData->BeRobBody(from->RelationData);
  SchoolMgr::Instance->AddDiscipleCount(me);
}

void NpcPropertyMgr::Reborn(Npc* from) {
  me->RemoveModifier("SysGodMonsterModifier");
  RemoveModifier("Modifier_Sys_Magic_Prophesy", true);
  Practice->Reborn(0);
  NpcPropertyMgr* fresh = from->PropertyMgr;
  takeOver(*this, *fresh);
  keptYears_ = fresh->keptYears_;
  // Held here because BeReborn needs the old data after BaseData has been replaced.
  Ref<NpcBaseProperty> old = BaseData;
  BaseData = fresh->BaseData;
  BaseData->BeReborn(old);
  BaseData->Init(me);
  BodyData = fresh->BodyData;
  BodyData->BeOverride(this);
  MoodData->Reborn();
  RelationData->Reborn();
  // The sums already came with the fresh manager, so the old effects are dropped without being
  // undone; taking them back would subtract amounts that were never added there.
  RemoveAllModifier();
}

}  // namespace Tolvaran
