#pragma once

namespace Tolvaran {

class Npc;
enum class g_emBehaviourWorkKind;

// By what works are shared out among people. Some works need no skill.
namespace WorkSkills {

bool mayDo(Npc* npc, g_emBehaviourWorkKind work);
float ability(Npc* npc, g_emBehaviourWorkKind work);
float score(Npc* npc, g_emBehaviourWorkKind work);  // more for what he loves to do

struct Sharing {
  bool helplessToo = false;  // who can't do anything now
  int luck = 0;              // by how much chance can change a score
};
// Each work goes to one of the people, mostly to the most able; whoever is best at many leaves some to the others.
// The answer is how many works each has got.
std::unordered_map<Npc*, int> shareOut(const List<Ref<Npc>>& people, const List<g_emBehaviourWorkKind>& works,
                                       Sharing how = {});

}  // namespace WorkSkills

}  // namespace Tolvaran
