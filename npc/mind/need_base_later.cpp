// Operations that are declared and not built yet.
#include "npc/mind/need_base.h"

namespace Tolvaran {

void NeedBase::begin() { LATER("begin"); }
void NeedBase::set_Value(float) { LATER("value"); }
int NeedBase::GetLevel() const { return LATER("get level"); }
void NeedBase::ChangeValue(float, float) { LATER("change value"); }
void NeedBase::Step(float) { LATER("step"); }

}  // namespace Tolvaran
