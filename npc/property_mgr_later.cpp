// Operations that are declared and not built yet.
#include "npc/property_mgr.h"

namespace Tolvaran {

// The parameters are unnamed because the bodies don't read them; LATER gets only a text that names
// the operation.
Str PropertyMgr::GetPropertyEffectDesc(const Str&, Npc*, bool) { return LATER("get property effect desc"); }
Str PropertyMgr::GetPropertyAddtionDesc(const Str&, Npc*, float, float, float, float) {
  return LATER("get property addtion desc");
}
Str PropertyMgr::GetPropertyAddtionAbsoultDesc(const Str&, Npc*, float, float, float, float) {
  return LATER("get property addtion absoult desc");
}
// Passes the same text as the overload without valueformat, so the text alone doesn't tell which
// was called.
Str PropertyMgr::GetPropertyAddtionDesc(const Str&, Npc*, const Str&, float, float, float, float) {
  return LATER("get property addtion desc");
}
Str PropertyMgr::GetNpcPropertyDebug(Npc*) { return LATER("get npc property debug"); }

}  // namespace Tolvaran
