// Operations that are declared and not built yet.
#include "fight/fight_define.h"

namespace Tolvaran {

// These definitions have the same signatures as those in fight_define.cpp, so a program can link
// only one of the two files; with both, each member would be defined twice.
const Dict<Str, Ref<FightDefine::SelectHelper>>& FightDefine::get_SelectHelpers() { return LATER("select helpers"); }
FightDefine::SelectHelper* FightDefine::selection(FightSkillDef*) { return LATER("selection"); }
const Dict<g_emFaBaoP, float>& FightDefine::get_FightFaBaoBaseP() { return LATER("fight fa bao base p"); }
const Dict<g_emFaBaoP, float>& FightDefine::get_TreasureFabaoBaseP() { return LATER("treasure fabao base p"); }
const Dict<g_emFaBaoP, Str>& FightDefine::get_TxtFabaoP() { return LATER("txt fabao p"); }
bool FightDefine::FitFightRelation(Thing*, Thing*, FightSkillDef*) { return LATER("fit fight relation"); }
Str FightDefine::GetHitSound(g_emWeaponKind) { return LATER("get hit sound"); }
// The default for npc stands in the header alone and must not be repeated here.
Str FightDefine::GetSkillDesc(const Str&, Npc*) { return LATER("get skill desc"); }

}  // namespace Tolvaran
