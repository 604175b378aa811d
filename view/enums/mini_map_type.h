/*
 * Numbers None, Mine, Wall and Building from 0 to 3.
 */
#pragma once

namespace Tolvaran {

enum class MiniMapType { None, Mine, Wall, Building };

}  // namespace Tolvaran
