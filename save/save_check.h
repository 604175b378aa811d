#pragma once

namespace Tolvaran {

// Throws, saying what is wrong, unless the record has all that the managers take for granted when they load it.
void checkSave(SL_GAME* game);

}  // namespace Tolvaran
