/*
 * The states of a treasure, from locked to finished.
 */
#pragma once

namespace Tolvaran {

enum class TreasureStatus { Lock, UnFinished, CanFinished, Finished };

}  // namespace Tolvaran
