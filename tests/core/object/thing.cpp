/*
 * Gives Thing's methods simple results that a caller can recognise.
 */
#include "tests/core/object/thing.h"

namespace Tolvaran {

int Thing::Count = 0;

Str Thing::AddModifier(const Str& name, bool lockjob, float scale) {
  return name + (lockjob ? " locked " : " free ") + Value(scale).toText();
}
bool Thing::Find(const Str& name, Out<int> key, Out<float> dist) {
  // Both results are written even when the name doesn't match and the answer is false.
  key = 42;
  dist = 1.5f;
  return name == "x";
}
void Thing::Ask(const Str&, Action<int, Thing*> done) {
  if (done) done(7, this);
}
// Defined here because Npc is still incomplete where Thing is declared.
Npc* Thing::AsNpc() { return as<Npc>(this); }
Ref<Thing> Thing::Make(const Str& name) {
  auto thing = make<Thing>();
  thing->m_szName = name;
  return thing;
}

}  // namespace Tolvaran

#include "tests/core/object/thing.inc"
