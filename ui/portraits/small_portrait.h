#pragma once
#include "uikit/component.h"

namespace Tolvaran {

class Npc;

// Somebody's face in an entry of a list, where `place` is and before it. The entry keeps it, as its second datum, for
// whoever comes there next.
void showSmallPortrait(UI::Component& entry, Npc* npc, const UI::Element& place);

}  // namespace Tolvaran
