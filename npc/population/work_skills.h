#pragma once

namespace Tolvaran {

class Npc;
enum class g_emBehaviourWorkKind;

// By what works are shared out among people. Some works need no skill.
namespace WorkSkills {

bool mayDo(Npc* npc, g_emBehaviourWorkKind work);
float ability(Npc* npc, g_emBehaviourWorkKind work);
float score(Npc* npc, g_emBehaviourWorkKind work);  // more for what he loves to do

}  // namespace WorkSkills

}  // namespace Tolvaran
