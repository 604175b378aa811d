/*
 * Lists the HeLian types; _Count is 8, None included.
 */
#pragma once

namespace Tolvaran {

enum class HeLianType { None, Disciple, Fabao, Magic, FightHU, RefiningDan, Refining, Practice, _Count };

}  // namespace Tolvaran
