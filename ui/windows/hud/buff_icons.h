#pragma once
// The small badges that stand for the modifiers of an NPC.
#include "uikit/list_view.h"

namespace Tolvaran {

bool isShownBuff(ModifierBase* modifier);
Str buffTitle(ModifierBase* modifier);                                       // name, stack and remaining time
void showBadge(UI::Element* badge, const Str& name, float fill, int stack);  // on a "bufficon"
void showBadge(UI::Element* badge, ModifierBase* modifier);
void showBuffs(UI::ListView& list, Npc* npc, int most = INT_MAX);

}  // namespace Tolvaran
