/*
 * What a skill is aimed at; 0 is Target, not None.
 */
#pragma once

namespace Tolvaran {

enum class g_emFightSkillTargetType { Target, Self, Thing, AutoThing, Point, Area, AllNpc, NpcInZhen };

}  // namespace Tolvaran
