/*
 * Names the skills of an NPC, numbered without gaps from None (0) to Zhen (16).
 */
#pragma once

namespace Tolvaran {

enum class g_emNpcSkillType {
  None,
  Fight,
  Qi,
  SocialContact,
  Medicine,
  Cooking,
  Building,
  Farming,
  Mining,
  Art,
  Manual,
  DouFa,
  DanQi,
  Fabao,
  FightSkill,
  Barrier,
  Zhen
};

}  // namespace Tolvaran
