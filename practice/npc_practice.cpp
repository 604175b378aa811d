#include "practice/npc_practice.h"

#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/gong_def.h"

namespace Tolvaran {

const List<g_emNpcSkillType> NpcPractice::UpdateSill{g_emNpcSkillType::Fabao,   g_emNpcSkillType::FightSkill,
                                                     g_emNpcSkillType::Barrier, g_emNpcSkillType::Medicine,
                                                     g_emNpcSkillType::Manual,  g_emNpcSkillType::Zhen};

NpcPractice::NpcPractice() = default;

}  // namespace Tolvaran

#include "practice/npc_practice.inc"
