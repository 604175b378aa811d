#include "game/script_bearer.h"

#include "mods/mod_files.h"
#include "things/thing.h"

namespace Tolvaran {

Str bearerAtWork() {
  auto thing = as<Thing>(scriptBearer.newThing);
  const Str name = thing && thing->ID > 0 ? bearerOf(thing->ID) : scriptBearer.name;
  return name.empty() || ModFiles::othersTakePart() ? name : Str();
}

}  // namespace Tolvaran
