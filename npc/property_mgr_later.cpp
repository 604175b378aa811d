// Operations that are declared and not built yet.
#include "npc/property_mgr.h"

namespace Tolvaran {

Str PropertyMgr::get_Desc() const { return LATER("desc"); }
void PropertyMgr::InitConfig() { LATER("init config"); }
void PropertyMgr::Destroy() { LATER("destroy"); }
PropertyDef* PropertyMgr::GetDef(const Str&) { return LATER("get def"); }
PropertyDef* PropertyMgr::GetDef(int) { return LATER("get def"); }
Str PropertyMgr::RandomProperty(int) { return LATER("random property"); }
float PropertyMgr::GetProperty(PropertyDef*, Npc*, float, float, float, float, bool) { return LATER("get property"); }
float PropertyMgr::GetProperty(const Str&, Npc*, float, float, float, float, bool) { return LATER("get property"); }
float PropertyMgr::GetProperty(int, Npc*, float, float, float, float, bool) { return LATER("get property"); }
float PropertyMgr::GetProperty2(PropertyDef*, Npc*, float, float, float, float, bool, int) {
  return LATER("get property2");
}
float PropertyMgr::GetFlagProperty(int, Npc*, float, float, float, float, bool, int) {
  return LATER("get flag property");
}
Str PropertyMgr::GetPropertyEffectDesc(const Str&, Npc*, bool) { return LATER("get property effect desc"); }
Str PropertyMgr::GetPropertyAddtionDesc(const Str&, Npc*, float, float, float, float) {
  return LATER("get property addtion desc");
}
Str PropertyMgr::GetPropertyAddtionAbsoultDesc(const Str&, Npc*, float, float, float, float) {
  return LATER("get property addtion absoult desc");
}
Str PropertyMgr::GetPropertyAddtionDesc(const Str&, Npc*, const Str&, float, float, float, float) {
  return LATER("get property addtion desc");
}
Str PropertyMgr::GetNpcPropertyDebug(Npc*) { return LATER("get npc property debug"); }
PropertyDef* PropertyMgr::need(int) { return LATER("need"); }
float PropertyMgr::baseOf(PropertyDef*, Npc*) { return LATER("base of"); }
float PropertyMgr::factor(PropertyDef*, Npc*, int) { return LATER("factor"); }
float PropertyMgr::_GetMathematicaProperty(PropertyDef*, Npc*) { return LATER("get mathematica property"); }
float PropertyMgr::_GetMathemathicValue(MathematicValue*, Npc*, const Variables&) {
  return LATER("get mathemathic value");
}
float PropertyMgr::valueOf(MathematicValueNode*, Npc*, const Variables&) { return LATER("value of"); }
void PropertyMgr::_Create(List<Ref<MathematicValueNode>>&, const Str&, const Variables&) { LATER("create"); }

}  // namespace Tolvaran
