/*
 * Gives a skill its picture: its own Icon if it has one, otherwise one that goes by Kind. Sheild
 * and Script share theirs, and a kind without a case gets an empty string.
 */
#include "fight/fight_skill_def.h"

#include "fight/enums/fight_skill_kind.h"

namespace Tolvaran {

Str FightSkillDef::GetIcon() const {
  if (!Icon.empty()) return Icon;
  switch (Kind) {
    case g_emFightSkillKind::Damage: return "res/Sprs/ui/icon_shanghaizengqiang01";
    case g_emFightSkillKind::Health: return "res/Sprs/ui/icon_huifuzengqiang01";
    case g_emFightSkillKind::Fabao: return "res/Sprs/ui/icon_feijianzengqiang01";
    case g_emFightSkillKind::Skill: return "res/Sprs/ui/icon_fashuzengqiang01";
    case g_emFightSkillKind::Sheild:
    case g_emFightSkillKind::Script: return "res/Sprs/ui/icon_hudunzengqiang01";
    default: return "";
  }
}

}  // namespace Tolvaran

#include "fight/fight_skill_def.inc"
