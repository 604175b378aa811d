// Operations that are declared and not built yet.
#include "npc/npc_skill_tree.h"

namespace Tolvaran {

NpcSkillTree::NpcSkillTree() {}
void NpcSkillTree::Init() { LATER("init"); }
NpcSkillTreeDef* NpcSkillTree::GetDef(const Str&) { return LATER("get def"); }
List<Str> NpcSkillTree::GetGongTree(const Str&) { return LATER("get gong tree"); }

}  // namespace Tolvaran
