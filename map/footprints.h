#pragma once

namespace Tolvaran {

class Map;

// A foot makes rings in water and leaves its print in deep snow.
void showStep(Map& map, int key, Vec3 place);

}  // namespace Tolvaran
