#pragma once
#include "uikit/combo_box.h"

namespace Tolvaran {

// The races of people whom the player names himself: those that come by chance, and half-demons, who don't.
List<Str> racesToName();
void offerRaces(UI::ComboBox& box);

}  // namespace Tolvaran
