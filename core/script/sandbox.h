#pragma once
#include <string_view>

namespace Tolvaran {

class Class;
class LuaEnv;

using ClosedMethods = bool (*)(const Class& owner, std::string_view method);

// Takes away all that reaches beyond the game: files, programs, the debug library, code that isn't a text. `require`
// finds nothing until the environment gets a loader. The game relies on its objects being there, so scripts in a
// sandbox can't put nil in the place of one, nor call the `closed` methods.
void makeSandbox(LuaEnv& env, ClosedMethods closed = nullptr);

}  // namespace Tolvaran
