#include "practice/magic_base.h"

#include "core/log/log.h"
#include "core/text/format.h"
#include "lua/lua_mgr.h"
#include "practice/practice_mgr.h"

namespace Tolvaran {

// Definitions come from mods, too: a name stays a name.
static Str scriptText(const Str& name) {
  std::string safe;
  for (char c : name.sv()) {
    if (std::isalnum(static_cast<unsigned char>(c)) || c == '_') safe += c;
  }
  return safe;
}

void MagicBase::Init(const Str& defname) {
  def = PracticeMgr::Instance->GetMagicDef(defname);
  if (!def) return;
  auto made = LuaMgr::Instance->Run(
      formatText("return GameMain:GetMod('MagicHelper'):NewMagicClass('{0}')", scriptText(def->ClassName)));
  auto table = made.empty() ? nullptr : as<LuaTable>(made[0].counted());
  if (!table) {
    KLog::Err("{0} Error", defname);
    return;
  }
  GLuaTable::Init(table);
  CallFunctionNoRs("Init");
}

bool MagicBase::TargetCheck(int key, Thing* t) { return CallFunction<bool>("TargetCheck", key, t); }
bool MagicBase::EnableCheck(Thing* t) { return CallFunction<bool>("EnableCheck", t); }
void MagicBase::MagicEnter(const List<int>& ids, bool isthing) { CallFunctionNoRs("MagicEnter", ids, isthing); }
int MagicBase::MagicStep(float dt, float keep) { return CallFunction<int>("MagicStep", dt, keep); }
void MagicBase::MagicLeave(bool success) { CallFunctionNoRs("MagicLeave", success); }
Str MagicBase::GetSaveData() { return CallFunction<Str>("GetSaveData"); }
float MagicBase::GetProgress() { return CallFunction<float>("GetProgress"); }
void MagicBase::LoadData(const Str& txt, const List<int>& ids, bool isthing) {
  CallFunctionNoRs("LoadData", txt, ids, isthing);
}

}  // namespace Tolvaran

#include "practice/magic_base.inc"
