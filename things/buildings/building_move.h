#pragma once

namespace Tolvaran {

class BuildingThing;

// A building that was picked up comes to stand where its placeholder is.
void takePlace(BuildingThing& building, BuildingThing* placeholder);

}  // namespace Tolvaran
