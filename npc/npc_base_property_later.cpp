// Operations that are declared and not built yet.
#include "npc/npc_base_property.h"

namespace Tolvaran {

float NpcBaseProperty::NpcBasePropertyData::GetValue(g_emNpcBasePropertyType, std::optional<float>, bool) const {
  return LATER("get value");
}
Str NpcBaseProperty::NpcBasePropertyData::ToString() const { return LATER("to string"); }
float NpcBaseProperty::GetValue(g_emNpcBasePropertyType, std::optional<float>) { return LATER("get value"); }
void NpcBaseProperty::SetBaseValue(g_emNpcBasePropertyType, float) { LATER("set base value"); }
void NpcBaseProperty::AddBaseAddion(g_emNpcBasePropertyType, float) { LATER("add base addion"); }
void NpcBaseProperty::ScaleBaseValue(float) { LATER("scale base value"); }
// NpcBodyData calls this when a part weakens, goes or comes back, and after loading when wounds
// and losses no longer amount to what the save recorded. It passes a signed change as addv, such
// as -0.2 for a lost share of a function, and leaves addp at 0 and keepfiveV false.
void NpcBaseProperty::AddAddion(g_emNpcBasePropertyType, float, float, bool) { LATER("add addion"); }
void NpcBaseProperty::Addv2Addion(g_emNpcBasePropertyType, float) { LATER("addv2 addion"); }
void NpcBaseProperty::OverWrite(g_emNpcBasePropertyType, float) { LATER("over write"); }
void NpcBaseProperty::CleanOverwrite(g_emNpcBasePropertyType) { LATER("clean overwrite"); }
void NpcBaseProperty::BeReborn(NpcBaseProperty*) { LATER("be reborn"); }
void NpcBaseProperty::tell(g_emNpcBasePropertyType) { LATER("tell"); }

}  // namespace Tolvaran
