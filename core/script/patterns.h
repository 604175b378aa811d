#pragma once

struct lua_State;

namespace Tolvaran::Lua {

// string.find, match, gmatch and gsub as Lua has them, but a pattern that takes for ever ends when the script's time is
// over: inside of Lua's own nothing could stop it.
void openPatterns(lua_State* L);

}  // namespace Tolvaran::Lua
