#include "npc/population/work_skills.h"

#include "game/define/game_define.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "work/enums/behaviour_work_kind.h"

namespace Tolvaran {

using Work = g_emBehaviourWorkKind;

static bool needsSkill(Work work) { return GameDefine::BehaviourLinkSkill.ContainsKey(work); }
static NpcSkillData::NpcSkillUnit* skillFor(Npc* npc, Work work) {
  return npc->PropertyMgr->SkillData->GetSkill(GameDefine::BehaviourLinkSkill.get(work));
}

bool WorkSkills::mayDo(Npc* npc, Work work) {
  if (npc->PropertyMgr->IsJobBan(work)) return false;
  if (!needsSkill(work)) return true;
  auto skill = skillFor(npc, work);
  return !(skill && skill->Ban);
}

float WorkSkills::ability(Npc* npc, Work work) {
  return npc->PropertyMgr->SkillData->GetSkillEvaluate(GameDefine::BehaviourLinkSkill.get(work)).x;
}

float WorkSkills::score(Npc* npc, Work work) {
  if (!needsSkill(work)) return 0;
  auto skill = skillFor(npc, work);
  return ability(npc, work) + 3 * float(skill ? skill->Love : 0);
}

}  // namespace Tolvaran
