#pragma once

namespace Tolvaran {

class LuaEnv;
class LuaFunction;

// Takes away all that reaches beyond the game: files, programs, the debug library, code that isn't a text. `require`
// finds nothing until the environment gets a loader. The game relies on its objects being there, so scripts in a
// sandbox can't put nil in the place of one, nor call or write what isClosedToScripts (core/tables/members.h) names.
// What they touch outside of the game is decided by core/files/script_reach.h.
void makeSandbox(LuaEnv& env);

// The global function `apart`, with which one script calls another that may never end, and `standIn`. Not for mods,
// which could call the next endless function with them.
void offerApart(LuaEnv& env, bool offered);

std::string placeOf(const LuaFunction& function);  // "Bell/Scripts/bell.lua:12", where it is written

}  // namespace Tolvaran
