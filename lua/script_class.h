#pragma once
#include "core/script/lua_ref.h"

namespace Tolvaran {

// What a script's module makes for the class of that name; null, with an error in the log, if it knows none.
// The name can come with another player's people: it is handed over, and never becomes part of a script's text.
Ref<LuaTable> makeScriptClass(const Str& module, const char* function, const Str& name);
bool isScriptClass(const Str& module, const Str& name);

}  // namespace Tolvaran
