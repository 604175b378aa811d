/*
 * Names the bearer whose script is at work, passing from each name to its heir until one has none.
 */
#include "game/script_bearer.h"

#include "game/runtime_var.h"
#include "things/thing.h"

namespace Tolvaran {

Str bearerAtWork() {
  if (!areBearersNoted) return {};
  auto thing = as<Thing>(scriptBearer.newThing);
  Str name = thing && thing->ID > 0 ? bearerOf(thing->ID) : scriptBearer.name;
  while (auto heir = RuntimeVar::get_Var()->heirs.find(name)) name = *heir;
  return name;
}

}  // namespace Tolvaran
