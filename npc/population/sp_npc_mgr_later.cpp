// Operations that are declared and not built yet.
#include "npc/population/sp_npc_mgr.h"

namespace Tolvaran {

// These members are also defined in sp_npc_mgr.cpp, so one program can link only one of the two
// sources; with both, each member would have two definitions.
Str SpNpcInfo::get_Name() const { return LATER("name"); }
void SpNpcInfo::ForEachModifier(const Action<Str, float>&) const { LATER("for each modifier"); }
Str SpNpcMgr::get_Desc() const { return LATER("desc"); }
void SpNpcMgr::InitConfig() { LATER("init config"); }
void SpNpcMgr::Save(SL_GAME*) { LATER("save"); }
void SpNpcMgr::Load(SL_GAME*) { LATER("load"); }
void SpNpcMgr::AfterLoad(SL_GAME*) { LATER("after load"); }
// The result of LATER is returned as a pointer here and as a Ref, a Str and an int elsewhere, so
// it must convert to all of these.
SpNpcInfo* SpNpcMgr::AddSpNpc(const List<Str>&) { return LATER("add sp npc"); }
Ref<SpNpcInfo> SpNpcMgr::RandomSpNpcInfo() { return LATER("random sp npc info"); }
Str SpNpcMgr::RandomTitle(g_emNpcSex) { return LATER("random title"); }
void SpNpcMgr::CreateRandomModifierInfo(SpNpcInfo*) { LATER("create random modifier info"); }
// Parameter types alone tell this overload from the one before it.
void SpNpcMgr::CreateRandomModifierInfo(Npc*, SpNpcInfo*) { LATER("create random modifier info"); }
void SpNpcMgr::CreateSpNpcBaseInfo(Npc*, SpNpcInfo*) { LATER("create sp npc base info"); }
Npc* SpNpcMgr::CallSpNpc(int) { return LATER("call sp npc"); }
Npc* SpNpcMgr::CallSpNpc(const Str&) { return LATER("call sp npc"); }
Npc* SpNpcMgr::CreateSpNpc(Map*, SpNpcInfo*, int, int, float, RandomType) { return LATER("create sp npc"); }
// Here the first int is the seed and the second the key, the reverse of the overload above.
Npc* SpNpcMgr::CreateSpNpc(Npc*, Map*, SpNpcInfo*, int, int, float, RandomType) { return LATER("create sp npc"); }
void SpNpcMgr::SpNpcEscape(Npc*) { LATER("sp npc escape"); }
void SpNpcMgr::SpDrop(const Str&, Thing*) { LATER("sp drop"); }
int SpNpcMgr::GetAvailableKey() { return LATER("get available key"); }
// Private helpers follow the header too: a changed signature there must be changed here as well,
// or this no longer compiles.
void SpNpcMgr::drawModifiers(SpNpcInfo*, const List<Str>&, int) { LATER("draw modifiers"); }
void SpNpcMgr::makeBodyPower(Npc*, SpNpcInfo*, int, float) { LATER("make body power"); }
void SpNpcMgr::makeDaoPower(Npc*, SpNpcInfo*, int, float, RandomType) { LATER("make dao power"); }
void SpNpcMgr::addModifiers(Npc*, SpNpcInfo*) { LATER("add modifiers"); }
void SpNpcMgr::equip(Npc*) { LATER("equip"); }
void SpNpcMgr::place(Npc*, Map*, int) { LATER("place"); }
void SpNpcMgr::setAttack(Npc*) { LATER("set attack"); }
void SpNpcMgr::restore(Npc*) { LATER("restore"); }

}  // namespace Tolvaran
