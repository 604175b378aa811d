#pragma once
// What the windows that offer a choice have in common.
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/framework/window.h"

namespace Tolvaran {

class ThingDef;

// The frame closes and moves the window, which begins in the middle of the screen.
void useFrame(Window* window, UI::InGame::UI_WindowFrame* frame);

template <class T>
T* clickedEntry(UI::Event* event) {
  return as<T>(event->data.toObject());
}
List<int> selectedData(UI::ListView* list);       // the numbers that the selected entries carry
void keepOnly(UI::ListView* list, int position);  // no other entry stays selected
void setMember(std::set<int>& set, int member, bool isMember);

Str titleOrDefault(const Str& title);
Str countText(int count, int least, int most);

void explainEmpty(UI::ListView& list, const char* why);  // a line in a list that has no entries

// Shows the picture of a kind of thing, in its colour.
void showThingIcon(UI::Loader* icon, ThingDef* def);

}  // namespace Tolvaran
