/*
 * Gives the world's story methods short bodies: the tasks end at once, so whoever awaits them goes
 * straight on, and the others hand LATER a name for what was asked.
 */
#include "game/world.h"

namespace Tolvaran {

Task<> World::BeginEvent() { co_return; }
Task<> World::ShowTeacher() { co_return; }
Task<> World::CallDog(float) { co_return; }
Task<> World::Long() { co_return; }
Task<> World::NewBorn() { co_return; }
Npc* World::GetTeacher() { return LATER("the teacher"); }
void World::LoadStart() { LATER("a loaded world"); }
void World::GameFix() { LATER("mending old saves"); }
void World::InitOldSchool(const Str&, g_emPrestigeRank, const Str&) { LATER("the former sect"); }
void World::CheckFinaleAll(int) { LATER("the finale"); }
int World::GetFinaleSucOK() { return LATER("the finale"); }

}  // namespace Tolvaran
