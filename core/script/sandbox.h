#pragma once

namespace Tolvaran {

class LuaEnv;

// Takes away all that reaches beyond the game: files, programs, the debug library, code that isn't a text. `require`
// finds nothing until the environment gets a loader.
void makeSandbox(LuaEnv& env);

}  // namespace Tolvaran
