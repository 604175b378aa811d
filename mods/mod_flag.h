#pragma once

namespace Tolvaran {

// Definitions remember their mod by a flag, "name|version"; those of the game have none.
inline Str modNameIn(const Str& flag) { return flag.empty() ? Str() : Str(flag.str().substr(0, flag.sv().rfind('|'))); }

}  // namespace Tolvaran
