#pragma once

namespace Tolvaran {

class AreaPlant;

void sow(AreaPlant& field, const Str& crop);  // from now on, as the player wants it

}  // namespace Tolvaran
