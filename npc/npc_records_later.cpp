// Operations that are declared and not built yet.
#include "npc/npc_records.h"

namespace Tolvaran {

Str NpcTitle::GetTitle() const { return LATER("get title"); }
int NpcTitle::GetLevel() const { return LATER("get level"); }
void MutationNpcGlobalModifierData::RecordModify(const Str&, int) { LATER("record modify"); }
bool MutationNpcGlobalModifierData::RemoveOneModifier(const Str&, Out<int>) { return LATER("remove one modifier"); }

}  // namespace Tolvaran
