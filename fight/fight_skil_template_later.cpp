// Operations that are declared and not built yet.
#include "fight/fight_skil_template.h"

namespace Tolvaran {

// Each body here has the signature of one in fight_skil_template.cpp, so a program can link just
// one of the two files; with both, these functions would be defined twice.
void FightSkilTemplate::Init() { LATER("init"); }
FightSkillDef* FightSkilTemplate::GetDef(const Str&) { return LATER("get def"); }
FightSkillDef* FightSkilTemplate::GetBaseDef(const Str&) { return LATER("get base def"); }
Str FightSkilTemplate::GetNewDefName(const Str&) { return LATER("get new def name"); }
FightSkillDef* FightSkilTemplate::RandomNewDef(int, g_emFightSkillKind, g_emElementKind, const Str&,
                                               GMathUtl::RandomType) {
  return LATER("random new def");
}
void FightSkilTemplate::AddSkillDef(FightSkillDef*) { LATER("add skill def"); }
void FightSkilTemplate::SetDefSkipSave(const Str&, bool) { LATER("set def skip save"); }
void FightSkilTemplate::Save(SL_GAME*) { LATER("save"); }
void FightSkilTemplate::Load(SL_GAME*) { LATER("load"); }
void FightSkilTemplate::Load(SL_SKILL*) { LATER("load"); }
// The first argument tells the overloads apart: a g_emFightSkillKind doesn't turn into an int by
// itself, so a kind can't slip in as Glevel.
Ref<FightSkillDef> SkillRandomMechine::RandomSkill(int, g_emElementKind, RandomType) { return LATER("random skill"); }
Ref<FightSkillDef> SkillRandomMechine::RandomSkill(g_emFightSkillKind, int, g_emElementKind, RandomType) {
  return LATER("random skill");
}

}  // namespace Tolvaran
