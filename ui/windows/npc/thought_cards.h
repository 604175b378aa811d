#pragma once
// What the windows of a thinking animal share: the card of an aggregate.
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "ui/bindings/UI_A2HAggCard.h"

namespace Tolvaran {

int pageOfFragmentKind(const Str& kind);
bool hasHadItsEffect(Npc& animal, const Str& frag);
// Without an aggregate the card is an empty place for one of the kind that its page shows.
void showAggregate(UI::InGame::UI_A2HAggCard& card, Npc& animal, ThinkAggregate* aggregate, bool colouredTip = false);

}  // namespace Tolvaran
