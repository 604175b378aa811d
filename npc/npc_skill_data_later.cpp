// Operations that are declared and not built yet.
#include "npc/npc_skill_data.h"

namespace Tolvaran {

// Static and given the level as an argument; get_MaxExp in the header passes the effective level
// here.
float NpcSkillData::NpcSkillUnit::GetMaxExp(int) { return LATER("get max exp"); }
// The name of the nested class has to be spelled out, since the unit's own members are defined
// outside both classes.
bool NpcSkillData::NpcSkillUnit::AddExp(float) { return LATER("add exp"); }
int NpcSkillData::GetSkillLevel(g_emNpcSkillType) const { return LATER("get skill level"); }
int NpcSkillData::GetSkillMaxLevel(g_emNpcSkillType) const { return LATER("get skill max level"); }
int NpcSkillData::GetSkillLove(g_emNpcSkillType) const { return LATER("get skill love"); }
bool NpcSkillData::IsBanSkill(g_emNpcSkillType) const { return LATER("is ban skill"); }
// What LATER yields has to convert to Vec2 here, and elsewhere to numbers, a Ref and a bare
// pointer.
Vec2 NpcSkillData::GetSkillEvaluate(g_emNpcSkillType) const { return LATER("get skill evaluate"); }
void NpcSkillData::AddSkillExp(g_emNpcSkillType, float) { LATER("add skill exp"); }
// The default of oncreate stands in the header alone; C++ does not allow it to be given again
// here.
void NpcSkillData::AddSkillBaseLevel(g_emNpcSkillType, int, bool) { LATER("add skill base level"); }
void NpcSkillData::AddSkillLove(g_emNpcSkillType, int, bool) { LATER("add skill love"); }
void NpcSkillData::AddSkillLevelAddion(g_emNpcSkillType, int) { LATER("add skill level addion"); }
void NpcSkillData::AddAllSkillLevelAddion(int) { LATER("add all skill level addion"); }
void NpcSkillData::AddSkillLevelOverAddion(g_emNpcSkillType, int) { LATER("add skill level over addion"); }
void NpcSkillData::BanSkill(g_emNpcSkillType, bool) { LATER("ban skill"); }
void NpcSkillData::CreateSkillUnitIfNotExist(g_emNpcSkillType) { LATER("create skill unit if not exist"); }
void NpcSkillData::RemoveSkillEvaluate(g_emNpcSkillType) { LATER("remove skill evaluate"); }
void NpcSkillData::FixSkillData() { LATER("fix skill data"); }
Ref<NpcSkillData> NpcSkillData::Copy() const { return LATER("copy"); }
// The return type is read before the class scope is entered, so NpcSkillUnit needs its full name
// here but not within a parameter list.
NpcSkillData::NpcSkillUnit* NpcSkillData::unit(g_emNpcSkillType) { return LATER("unit"); }
void NpcSkillData::tell() const { LATER("tell"); }
void NpcSkillData::report(NpcSkillData::NpcSkillUnit*, bool) const { LATER("report"); }

}  // namespace Tolvaran
