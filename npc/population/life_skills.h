#pragma once
#include "defs/enums/npc_skill_type.h"

namespace Tolvaran {

// The skills that people begin with, in the order in which they are shown. Records of people count them like this.
inline constexpr g_emNpcSkillType LifeSkills[] = {
    g_emNpcSkillType::Mining,        g_emNpcSkillType::Farming, g_emNpcSkillType::Building, g_emNpcSkillType::Manual,
    g_emNpcSkillType::SocialContact, g_emNpcSkillType::Art,     g_emNpcSkillType::Cooking,  g_emNpcSkillType::Medicine,
    g_emNpcSkillType::Fight,         g_emNpcSkillType::Qi,      g_emNpcSkillType::DouFa,    g_emNpcSkillType::DanQi};

}  // namespace Tolvaran
