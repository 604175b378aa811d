// Operations that are declared and not built yet.
#include "map/map.h"
#include "things/thing.h"

namespace Tolvaran {

// The bodies here read none of their arguments, so the parameters have no names, and only their
// types tell the overloads apart.
void Map::AddJoiner(const Str&, int, int, int, const List<float>&) { LATER("add joiner"); }
void Map::_AddJoiner(const Str&, int, int, const Str&, int, const List<float>&, const Fn<int()>&,
                     const Action<Npc*, Str, int>&) {
  LATER("add joiner");
}
void Map::_NormalJoinerAfter(Npc*, const Str&, int) { LATER("normal joiner after"); }
void Map::_GrabJoinerAfter(Npc*, const Str&, int) { LATER("grab joiner after"); }
void Map::GrabJoiner(Npc*, const Str&, int, int, const List<float>&) { LATER("grab joiner"); }
// From here on LATER also stands as a return value, so it has to convert to Npc*, List<Ref<Npc>>
// and bool alike.
Npc* Map::AddWalker(int, const Str&, int, int, const Str&) { return LATER("add walker"); }
void Map::AddWalker(Npc*, const Str&, int, int, const Str&) { LATER("add walker"); }
// Told from the two overloads above by its first arguments: a race and a count, instead of a seed
// or an npc.
void Map::AddWalker(const Str&, int, const Str&, int, int, const Str&, int, int) { LATER("add walker"); }
void Map::AddWalkerAnimal(const Str&, int, int) { LATER("add walker animal"); }
void Map::EnterRPGMode(Npc*) { LATER("enter rpg mode"); }
List<Ref<Npc>> Map::CallEnemies(const Str&, int, g_emNpcRichLable, bool, int, bool, int) {
  return LATER("call enemies");
}
bool Map::AddEnemyAtSide(const Str&, g_emThingDir, int, g_emNpcRichLable, float, float, int, int, const Str&) {
  return LATER("add enemy at side");
}
// The same parameters as the overload before it, with a list for the npcs put in front. A change
// to one signature has to be made in both.
bool Map::AddEnemyAtSide(Out<List<Ref<Npc>>>, const Str&, g_emThingDir, int, g_emNpcRichLable, float, float, int, int,
                         const Str&) {
  return LATER("add enemy at side");
}
bool Map::AddEnemyAtKey(Out<List<Ref<Npc>>>, const Str&, const Str&, int, int, g_emNpcRichLable, float, float, int, int,
                        float, int, int, g_emEnemyType, bool, const Action<Npc*>&, g_emFightCamp, bool) {
  return LATER("add enemy at key");
}
// The counterpart of the overload above without the list; the remaining parameters match one by
// one.
bool Map::AddEnemyAtKey(const Str&, const Str&, int, int, g_emNpcRichLable, float, float, int, int, float, int, int,
                        g_emEnemyType, bool, const Action<Npc*>&, g_emFightCamp, bool) {
  return LATER("add enemy at key");
}
// Takes an npc that exists already, so it has no rich label among its parameters.
bool Map::AddEnemyAtKey(Npc*, const Str&, int, float, float, int, float, int, int, g_emEnemyType, const Action<Npc*>&,
                        g_emFightCamp, bool, int) {
  return LATER("add enemy at key");
}
bool Map::AddGodAnimal(const Str&, float) { return LATER("add god animal"); }
Npc* Map::CallBoss(const Str&, int, bool) { return LATER("call boss"); }
void Map::BossFightEnd() { LATER("boss fight end"); }
void Map::letArrive() { LATER("arrivals"); }

}  // namespace Tolvaran
