/*
 * Groups of properties, numbered from Worker at 1 to God at 4.
 */
#pragma once

namespace Tolvaran {

enum class PropertyType { None, Worker, Body, Dan, God };

}  // namespace Tolvaran
