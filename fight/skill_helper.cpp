#include "fight/skill_helper.h"

#include "core/log/log.h"
#include "core/text/format.h"
#include "lua/lua_mgr.h"

namespace Tolvaran {

static LuaTable* makeScript(const char* chunk, const Str& name) {
  std::vector<Value> made = LuaMgr::Instance->Run(formatText(chunk, name));
  LuaTable* table = made.empty() ? nullptr : as<LuaTable>(made[0].to<Object*>());
  if (!table) KLog::Err("{0} Error", name);
  return table;
}

void SkillHelper::Init(const Str& name) {
  Init(makeScript("return GameMain:GetMod('_SkillScript'):GetSkill('{0}', false)", name));
}

void SkillActionHelper::Init(const Str& name) {
  Init(makeScript("return GameMain:GetMod('_SkillAction'):NewSkillClass('{0}')", name));
  if (GetTable()) CallFunctionNoRs("Init");
}

}  // namespace Tolvaran

#include "fight/skill_helper.inc"
