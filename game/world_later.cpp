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
Str World::GetNoteBook(int) { return LATER("notebook"); }
void World::SetNoteBook(int, const Str&) { LATER("notebook"); }
void World::OpenIllustratedHandbook(const Str&, int) { LATER("handbook"); }
int World::GetIllustratedHandbookNum(const Str&) { return LATER("handbook"); }
void World::AddReincarnateSee(int) { LATER("reincarnations seen"); }
bool World::CheckReincarnateSee(int) { return LATER("reincarnations seen"); }
float World::GetFuValue(const Str&) { return LATER("the best talismans"); }
void World::SaveFuValue(const Str&, float) { LATER("the best talismans"); }
void World::SaveNpcUploadKey(Npc*, int, const Str&) { LATER("shared people"); }
Str World::GetNpcUploadKey(int) { return LATER("shared people"); }
float World::GetNpcFightPower(Npc*) { return LATER("strength for fights with other players"); }
bool World::get_Fengshui() const { return LATER("fengshui"); }
void World::OpenLingView() { LATER("the view of ling"); }
void World::AddMood2AllPlayerNpc(const Str&, const Str&) { LATER("moods of all disciples"); }
void World::AddFavour2AllPlayerNpc(const Str&, Npc*, bool) { LATER("favour of all disciples"); }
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
