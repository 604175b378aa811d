// Operations that are declared and not built yet.
#include "practice/magic_def.h"

namespace Tolvaran {

// These are the same members that magic_cost_check.cpp, magic_def.cpp and magic_base.cpp define. A
// program can hold only one definition of each, so this file and those are not linked together.
bool MagicCostCheck::Check(MagicExtraCost*, Npc*) { return LATER("check"); }
void MagicCostCheck::Cost(MagicExtraCost*, Npc*) { LATER("cost"); }
Str MagicCostCheck::GetDesc(MagicExtraCost*, Npc*) { return LATER("get desc"); }
List<Str> MagicCostCheck::BuildSortk(const Dict<Str, Value>&) { return LATER("build sortk"); }
Str MagicDef::get_Desc() const { return LATER("desc"); }
bool MagicDef::CheckTarget(g_emMagicTarget) { return LATER("check target"); }
Ref<MagicExtraCost> MagicDef::GetECost(Npc*) { return LATER("get e cost"); }
// Private, yet reached from outside: the four RealCost methods are inline in the header and end
// here.
float MagicDef::cost(const Str&, float, Npc*) const { return LATER("cost"); }
// Parameters go unnamed because no body reads them; their types must still match the declarations.
void MagicBase::Init(const Str&) { LATER("init"); }
bool MagicBase::TargetCheck(int, Thing*) { return LATER("target check"); }
bool MagicBase::EnableCheck(Thing*) { return LATER("enable check"); }
void MagicBase::MagicEnter(const List<int>&, bool) { LATER("magic enter"); }
int MagicBase::MagicStep(float, float) { return LATER("magic step"); }
void MagicBase::MagicLeave(bool) { LATER("magic leave"); }
Str MagicBase::GetSaveData() { return LATER("get save data"); }
float MagicBase::GetProgress() { return LATER("get progress"); }
void MagicBase::LoadData(const Str&, const List<int>&, bool) { LATER("load data"); }

}  // namespace Tolvaran
