// Operations that are declared and not built yet.
#include "practice/gong_def.h"

namespace Tolvaran {

List<int> GongDef::GetFiveBaseNeed() { return LATER("get five base need"); }
int GongDef::GetLogic2Stage(int) const { return LATER("get logic2 stage"); }
void GongDef::CopyFrom(GongDef*) { LATER("copy from"); }

}  // namespace Tolvaran
