#pragma once

namespace Tolvaran {

class AreaBase;
class AreaPlant;

void sow(AreaPlant& field, const Str& crop);  // from now on, as the player wants it

namespace Actions {
void chooseCrop(AreaBase& field);  // asks the player
}

}  // namespace Tolvaran
