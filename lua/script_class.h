#pragma once
#include "core/script/lua_ref.h"

namespace Tolvaran {

// What a script's module makes for the class of that name; null, with an error in the log, if it knows none.
// The name can come with another player's people: it is handed over, and never becomes part of a script's text.
Ref<LuaTable> makeScriptClass(const Str& module, const char* function, const Str& name);
Str classWithMod(const Str& module, const Str& name);  // "Bells/Foundry"; the game's own by their names alone

// A thing or an effect has kept the text of a class, by that name. Another mod may have given it another class since:
// each gets back what it has kept itself. Only authors can give their classes other names, so one of the same mod goes
// on with the text of a class that is no more.
void chooseText(Str& text, const Str& keeper, Dict<Str, Str>& ofOthers, const Str& module, const Str& present);

}  // namespace Tolvaran
