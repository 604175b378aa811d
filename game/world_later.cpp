#include "game/world.h"

namespace Tolvaran {

World::World(World*) : World() {}
void World::MakeMap(Map*) { LATER("the map of a world"); }
Task<> World::MakeMap(int) { co_return; }
void World::Destroy() { Instance = nullptr; }
void World::Start(int, float) { LATER("the world's clock"); }
void World::SetDay(int, float, int) { LATER("the world's clock"); }
void World::Step(float) { LATER("the world's clock"); }
void World::Render(float) { LATER("the world's frames"); }
void World::ChangeDay() { LATER("the change of days"); }
void World::ChangeYear() { LATER("the change of years"); }
float World::SafeGetWeatherProperty(g_emMapProperty) { return LATER("properties of the map"); }
int World::Position2GridKey(Vec3, bool) { return LATER("cells of places"); }
Vec3 World::Key2Position(int) { return LATER("places of cells"); }
void World::PlayerReady() { LATER("the first disciples"); }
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
