#pragma once
// People as entries of a list from which the player picks.
#include "ui/bindings/UI_Bnt_SelectNpcItem.h"

namespace Tolvaran {

class Npc;

void sortDisciplesFirst(List<Ref<Npc>> npcs);
UI::InGame::UI_Bnt_SelectNpcItem* addNpcEntry(UI::ListView* list, Npc* npc, int candidate);  // it carries the id
void highlightOnly(UI::ListView* list, int position);
void bringTickTo(UI::ListView* list, int position, UI::Element* tickRow);  // where the pointer is
void offerTick(UI::Button* box, bool taken);  // a click only shows somebody: the box says that more is needed
// The player has pressed the box: the person at `position` is taken along, unless there are enough.
void takeTicked(UI::ListView* list, int position, UI::Button& box, std::set<int>& taken, int most);
Str howToTake(int count, int least);  // empty when there are enough
Str describeForChoice(Npc* npc);
Str readinessOf(Npc& npc);             // for a fight: health, ling and treasures
Str treasuresCarried(Npc& npc);        // and for how many there is room
Str whoIsUnarmed(UI::ListView* list);  // of the chosen; empty: nobody

}  // namespace Tolvaran
