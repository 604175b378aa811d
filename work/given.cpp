/*
 * Makes a GivenThing from a thing, or from a value holding an id or thing.
 */
#include "work/given.h"

#include "things/thing.h"
#include "things/thing_by_id.h"

namespace Tolvaran {

GivenThing::GivenThing(Thing* thing) : id(idOf(thing)) {}

GivenThing Unboxed<GivenThing>::from(const Value& v) {
  if (v.isNumber()) return v.to<int>();
  return v.to<Thing*>();
}

}  // namespace Tolvaran
