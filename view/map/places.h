#pragma once
// The simulation counts places from the middle of a cell, pictures from the map's lower left corner.
#include "core/math/vec.h"

namespace Tolvaran {

constexpr Vec2 CellMiddle{0.5f, 0.5f};
inline Vec2 toPicture(Vec3 place) { return place.xy() + CellMiddle; }
inline Vec3 toWorld(Vec2 picture) { return {picture.x - CellMiddle.x, picture.y - CellMiddle.y, 0}; }

// What stands farther up the map is covered by what stands below it.
inline float mapSide = 0;
inline float depthAt(float pictureY) { return pictureY - CellMiddle.y - mapSide; }

}  // namespace Tolvaran
