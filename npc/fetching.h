#pragma once

namespace Tolvaran {

class Npc;

// While one of the people steps, the memory that the next ones touch in their steps is on its way.
void fetchBehind(const List<Ref<Npc>>& people, int stepping);

}  // namespace Tolvaran
