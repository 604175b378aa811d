#pragma once
#include "defs/enums/npc_skill_type.h"

namespace Tolvaran {

// The former lives that the player designs for later games.
class ReincarnationMgr : public Object {
  GAME_CLASS(ReincarnationMgr)
 public:
  // Those that such a life can change, in the order in which they are shown.
  static inline List<g_emNpcSkillType> skills{
      g_emNpcSkillType::Mining,  g_emNpcSkillType::Farming,       g_emNpcSkillType::Building,
      g_emNpcSkillType::Manual,  g_emNpcSkillType::SocialContact, g_emNpcSkillType::Art,
      g_emNpcSkillType::Cooking, g_emNpcSkillType::Medicine,      g_emNpcSkillType::Fight,
      g_emNpcSkillType::Qi,      g_emNpcSkillType::DouFa,         g_emNpcSkillType::DanQi};
};

}  // namespace Tolvaran
