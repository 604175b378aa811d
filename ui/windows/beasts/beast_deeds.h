#pragma once
// What a spirit beast has done, and how fond it is of doing so.
#include "npc/ls_data.h"

namespace Tolvaran {

class Npc;
namespace UI::InGame {
class UI_FavourSlider_action;
}

List<Ref<ActionHappen>> deedsOf(Npc* beast);  // of late, the newest last; none for anybody else
void showFondness(UI::InGame::UI_FavourSlider_action* slider, Npc* beast, const Str& action);
Str fondnessText(Npc* beast, const Str& action);
// Either is also the answer, if the beast is waiting for one.
void judgeDeed(Npc* beast, int deed, bool reward);

}  // namespace Tolvaran
