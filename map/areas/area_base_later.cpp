// Operations that are declared and not built yet.
#include "map/areas/area_base.h"

namespace Tolvaran {

// map/areas/area_base.cpp defines Init as well, and C++ allows one definition of a non-inline
// member in a program, so the two files can't be linked together.
void AreaBase::Init(AreaTypeDef*, int) { LATER("init"); }
void AreaBase::FixDef() { LATER("fix def"); }
// Whatever LATER yields must convert to each return type used here: a pointer, a bool, an int and
// a Ref.
Map* AreaBase::get_map() const { return LATER("map"); }
void AreaBase::AddGrid(int) { LATER("add grid"); }
void AreaBase::AddGrid(int, int) { LATER("add grid"); }
void AreaBase::RemoveGrid(int) { LATER("remove grid"); }
// Declared with OrNull<SpaceThing>; the two match only as long as that names the same type as
// SpaceThing*.
void AreaBase::RemoveGrid(SpaceThing*) { LATER("remove grid"); }
void AreaBase::RemoveAllGrid() { LATER("remove all grid"); }
void AreaBase::DoForeachAdd() { LATER("do foreach add"); }
bool AreaBase::GridInArea(int) const { return LATER("grid in area"); }
int AreaBase::RandomGrid() const { return LATER("random grid"); }
int AreaBase::RandomGridWableAble(Npc*) const { return LATER("random grid wable able"); }
void AreaBase::MakeCenter() { LATER("make center"); }
void AreaBase::ChangeName(const Str&) { LATER("change name"); }
void AreaBase::ThingEnter(int, Thing*) { LATER("thing enter"); }
void AreaBase::ThingLeave(int, Thing*) { LATER("thing leave"); }
void AreaBase::NpcEnterArea(Npc*, int) { LATER("npc enter area"); }
void AreaBase::NpcLeaveArea(Npc*, int) { LATER("npc leave area"); }
void AreaBase::AfterLoad() { LATER("after load"); }
Ref<SL_AreaBase> AreaBase::GetSaveData() { return LATER("get save data"); }
void AreaBase::LoadSaveData(SL_AreaBase*) { LATER("load save data"); }
void AreaBase::SpaceLockChange(SpaceThing*, const Str&, const Str&) { LATER("space lock change"); }
void AreaBase::SpaceFree(SpaceThing*) { LATER("space free"); }
int AreaBase::SpaceThingCompare(SpaceThing*, SpaceThing*) { return LATER("space thing compare"); }
// The Show with two arguments is inline in the header and ends up here with SelectUI, unless a
// kind overrides this one.
void AreaBase::Show(bool, bool, g_emTileMapType) { LATER("show"); }
void AreaBase::_AddToFree(SpaceThing*) { LATER("add to free"); }
void AreaBase::_RemoveFromFree(SpaceThing*) { LATER("remove from free"); }
void AreaBase::nameIt(const Str&) { LATER("name it"); }
SpaceThing* AreaBase::slotAt(int) const { return LATER("slot at"); }
// Private, but AreaMgr is a friend, so a new signature can affect code outside the class.
void AreaBase::Draw(int, bool) { LATER("draw"); }

}  // namespace Tolvaran
