/*
 * Connects the helpers with their script classes by name; where no class is made, Init leaves the
 * helper as it was.
 */
#include "fight/skill_helper.h"

#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "lua/script_class.h"

namespace Tolvaran {

void SkillHelper::Init(const Str& name) {
  if (Ref table = makeScriptClass("_SkillScript", "GetSkill", name)) Init(table);
}

SkillHelper* scriptOf(FightSkillDef* skill) {
  return skill->ClassName.empty() ? nullptr : FightMgr::Instance->GetSkillScript(skill->ClassName);
}

void SkillActionHelper::Init(const Str& name) {
  Ref table = makeScriptClass("_SkillAction", "NewSkillClass", name);
  if (!table) return;
  Init(table);
  // Comes last, because the script's function can only be called through the bound table.
  CallFunctionNoRs("Init");
}

}  // namespace Tolvaran

#include "fight/skill_helper.inc"
