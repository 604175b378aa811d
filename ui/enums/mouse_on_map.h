/*
 * Tells a click on the map from the stages of a drag.
 */
#pragma once

namespace Tolvaran {

enum class g_emMouseOnMap { OnMapClick, OnMapDragBegin, OnMapDraging, OnMapDragEnd };

}  // namespace Tolvaran
