/*
 * Hands the steps of a cast to a script object and brings its answers back. Init builds that
 * object from the def's ClassName, so it has to come before the calls that use it.
 */
#include "practice/magic_base.h"

#include "lua/script_class.h"
#include "practice/practice_mgr.h"

namespace Tolvaran {

void MagicBase::Init(const Str& defname) {
  def = PracticeMgr::Instance->GetMagicDef(defname);
  if (!def) return;
  Ref table = makeScriptClass("MagicHelper", "NewMagicClass", def->ClassName);
  if (!table) return;
  // Qualified because this class's Init hides the base's. The script's own Init runs last, when
  // the table is in place.
  GLuaTable::Init(table);
  CallFunctionNoRs("Init");
}

bool MagicBase::TargetCheck(int key, Thing* t) { return CallFunction<bool>("TargetCheck", key, t); }
bool MagicBase::EnableCheck(Thing* t) { return CallFunction<bool>("EnableCheck", t); }
void MagicBase::MagicEnter(const List<int>& ids, bool isthing) { CallFunctionNoRs("MagicEnter", ids, isthing); }
int MagicBase::MagicStep(float dt, float keep) { return CallFunction<int>("MagicStep", dt, keep); }
void MagicBase::MagicLeave(bool success) { CallFunctionNoRs("MagicLeave", success); }
float MagicBase::GetProgress() { return CallFunction<float>("GetProgress"); }
void MagicBase::LoadData(const Str& txt, const List<int>& ids, bool isthing) { takeBack(txt, {txt, ids, isthing}); }

}  // namespace Tolvaran

#include "practice/magic_base.inc"
