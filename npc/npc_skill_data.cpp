/*
 * Keeps an NPC's skills as one unit per kind and changes their levels, experience and love.
 * Readers go through GetSkill and fall back to a default when there is no unit, while the methods
 * that add levels or love go through unit(), which creates what is missing. Level changes made
 * outside creation pass through keepShare, so that progress towards the next level survives them.
 * Mgr links the skills to their owner: properties are read there, and tell() and report() pass
 * changes on to the game.
 */
#include "npc/npc_skill_data.h"

#include "defs/enums/npc_skill_type.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/messages/message_ids.h"
#include "things/player_news.h"

namespace Tolvaran {

using SkillKind = g_emNpcSkillType;

namespace {

constexpr int MostLevels = 20, MostLove = 2;

// The enum's own name also ends the property keys and counts achievements, so renaming a kind
// breaks those lookups.
Str nameOf(SkillKind kind) { return enumOf<SkillKind>()->nameOf(int(kind)); }

// A change of level leaves the same share of the next level's experience.
template <class F>
void keepShare(NpcSkillData::NpcSkillUnit* skill, F change) {
  // The old need has to be read before change() runs. With 500 of 1000 and a new need of 10000,
  // Exp becomes 5000.
  const float whole = skill->get_MaxExp(), share = whole > 0 ? skill->Exp / whole : 0;  // a level may be below 0
  change();
  skill->Exp = share * skill->get_MaxExp();
}

}  // namespace

// Each fifth step costs double: level 3 needs 4000, level 4 needs 10000, level 5 needs 6000. Level
// -1 gives 0.
float NpcSkillData::NpcSkillUnit::GetMaxExp(int level) {
  float exp = 1000.f * (level + 1);
  return (level + 1) % 5 == 0 ? exp * 2 : exp;
}

// Returns true when a level was gained, at most one per call; what is left over stays in Exp for
// the next call. At the cap the gain is dropped.
bool NpcSkillData::NpcSkillUnit::AddExp(float v) {
  if (get_Level() >= Addv2 + MostLevels) return false;
  Exp += v;
  float need = get_MaxExp();
  if (Exp < need) return false;
  Exp -= need;
  ++BaseLevel;
  return true;
}

int NpcSkillData::GetSkillLevel(SkillKind kind) const {
  NpcSkillUnit* skill = GetSkill(kind);
  return skill && !skill->Ban ? skill->get_Level() : 0;
}
int NpcSkillData::GetSkillMaxLevel(SkillKind kind) const {
  NpcSkillUnit* skill = GetSkill(kind);
  if (!skill) return MostLevels;
  // A positive Addv does not lift the maximum, a negative one lowers it, and Addv2 shifts the
  // result: Addv -3 and Addv2 2 give 2 + 17 = 19.
  return std::max(skill->Addv2 + std::clamp(skill->Addv + MostLevels, 0, MostLevels), 0);
}
int NpcSkillData::GetSkillLove(SkillKind kind) const {
  NpcSkillUnit* skill = GetSkill(kind);
  return skill && !skill->Ban ? skill->Love : 0;
}
bool NpcSkillData::IsBanSkill(SkillKind kind) const {
  NpcSkillUnit* skill = GetSkill(kind);
  return skill && skill->Ban;
}

Vec2 NpcSkillData::GetSkillEvaluate(SkillKind kind) const {
  NpcSkillUnit* skill = GetSkill(kind);
  if (!skill || skill->Ban) return {};
  return {Mgr->GetProperty("SkillAbility_" + nameOf(kind)), Mgr->GetProperty("MaxSkillAbility_" + nameOf(kind))};
}

NpcSkillData::NpcSkillUnit* NpcSkillData::unit(SkillKind kind) {
  // A reference into the map, so that the new unit is stored there.
  auto& skill = m_mapSkills[kind];
  if (!skill) {
    skill = new NpcSkillUnit;
    skill->Type = kind;
  }
  return skill;
}

void NpcSkillData::tell() const {
  if (Mgr && Mgr->me) Mgr->me->raise(g_emEvent::NpcPropertyChange);
}

// Without levelUp the message is left out, but the achievement is still checked against the
// current level.
void NpcSkillData::report(NpcSkillUnit* skill, bool levelUp) const {
  Npc* me = Mgr->me;
  if (!me || !me->get_IsPlayerThing()) return;
  if (levelUp) {
    bool disciple = me->Rank == g_emNpcRank::Disciple;
    PlayerNews::message(MessageId::SkillRose, me, GameDefine::GetSkillName(skill->Type, disciple, me->get_GongKind()));
  }
  if (me->get_IsDisciple() && !me->get_IsVistor()) {
    PlayerNews::check(g_emAchievementCountKind::DSkillLevel, skill->get_Level(), nameOf(skill->Type));
  }
}

void NpcSkillData::AddSkillExp(SkillKind kind, float v) {
  NpcSkillUnit* skill = GetSkill(kind);
  if (!skill || v == 0 || skill->Ban) return;
  constexpr float ByLove[] = {1, 1.4f, 3};
  float learning = Mgr->GetProperty("IntelligenceSkillEXPConstant") +
                   World::SafeGetWeatherProperty(g_emMapProperty::IntelligenceSkillEXPConstant);
  // Love may lie outside the table, as AddSkillLove doesn't clamp it during creation. Love 2
  // triples the gain.
  if (skill->AddExp(ByLove[std::clamp(skill->Love, 0, MostLove)] * learning * v)) report(skill, true);
}

void NpcSkillData::AddSkillBaseLevel(SkillKind kind, int v, bool oncreate) {
  NpcSkillUnit* skill = unit(kind);
  auto change = [&] { skill->BaseLevel = std::clamp(skill->BaseLevel + v, 0, MostLevels); };
  // During creation Exp stays as it is instead of being rescaled.
  if (oncreate) {
    change();
  } else {
    keepShare(skill, change);
  }
  tell();
}

void NpcSkillData::AddSkillLove(SkillKind kind, int v, bool oncreate) {
  NpcSkillUnit* skill = unit(kind);
  skill->Love += v;
  if (!oncreate) skill->Love = std::clamp(skill->Love, 0, MostLove);
  tell();
}

void NpcSkillData::AddSkillLevelAddion(SkillKind kind, int v) {
  NpcSkillUnit* skill = unit(kind);
  keepShare(skill, [&] { skill->Addv += v; });
  tell();
}
void NpcSkillData::AddAllSkillLevelAddion(int v) {
  // Kind 0 is passed over; kinds without a unit get one. Listeners are told once, after the loop.
  for (int kind = 1; kind <= int(SkillKind::Zhen); ++kind) {
    NpcSkillUnit* skill = unit(SkillKind(kind));
    keepShare(skill, [&] { skill->Addv += v; });
  }
  tell();
}
void NpcSkillData::AddSkillLevelOverAddion(SkillKind kind, int v) {
  NpcSkillUnit* skill = unit(kind);
  keepShare(skill, [&] { skill->Addv2 += v; });
  report(skill, false);
  tell();
}

void NpcSkillData::BanSkill(SkillKind kind, bool b) {
  if (NpcSkillUnit* skill = GetSkill(kind)) skill->Ban = b;
}
void NpcSkillData::CreateSkillUnitIfNotExist(SkillKind kind) {
  unit(kind);
  tell();
}
void NpcSkillData::RemoveSkillEvaluate(SkillKind kind) {
  Mgr->RemovePropertyOverwrite("SkillAbility_" + nameOf(kind));
  Mgr->RemovePropertyOverwrite("MaxSkillAbility_" + nameOf(kind));
}

// Brings levels and love back into range, including love left unclamped by creation.
void NpcSkillData::FixSkillData() {
  for (auto& [kind, entry] : m_mapSkills) {
    NpcSkillUnit* skill = entry;
    keepShare(skill, [&] { skill->BaseLevel = std::clamp(skill->BaseLevel, 0, MostLevels); });
    skill->Love = std::clamp(skill->Love, 0, MostLove);
  }
}

Ref<NpcSkillData> NpcSkillData::Copy() const {
  Ref<NpcSkillData> copy = new NpcSkillData;
  copy->Mgr = Mgr;
  // Units are duplicated, so changing the copy's levels leaves the original alone, though both
  // share Mgr.
  for (auto& [kind, skill] : m_mapSkills) copy->m_mapSkills[kind] = new NpcSkillUnit(*skill);
  return copy;
}

}  // namespace Tolvaran

#include "npc/npc_skill_data.inc"
