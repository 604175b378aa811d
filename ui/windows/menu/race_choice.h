#pragma once
#include "uikit/combo_box.h"

namespace Tolvaran {

// Offers the races of people whom the player names himself: those that come by chance, and half-demons, who don't.
void offerRaces(UI::ComboBox& box);

}  // namespace Tolvaran
