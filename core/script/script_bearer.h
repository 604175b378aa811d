#pragma once

namespace Tolvaran {

// For whom a script runs, such as a thing or an effect; game/script_bearer.h has the names. What it leaves for later
// runs for the same one: functions that it hands to the game do so by themselves, and whoever keeps a window, an order,
// a story or a text of it keeps the bearer, too.
struct ScriptBearer {
  ScriptBearer(const Str& name = {}, Object* newThing = nullptr) : name(name), newThing(newThing) {}

  Str name;
  Ref<Object> newThing;  // it has no number yet, and so no name
};
inline ScriptBearer scriptBearer;

}  // namespace Tolvaran
