/*
 * Has the out-of-line bodies for copying and zipping skills, each of them a LATER marker, and
 * takes in the .inc file at the end.
 */
#include "save/records/sl_skill.h"

namespace Tolvaran::SaveLoad {

void FsOther::CopyFrom(FightSkillDef*) { LATER("packing skills"); }
void FsOther::CopyTo(FightSkillDef*) const { LATER("packing skills"); }
void SL_SKILL::Zip() { LATER("packing skills"); }
void SL_SKILL::UnZip() { LATER("packing skills"); }

}  // namespace Tolvaran::SaveLoad

#include "save/records/sl_skill.inc"
