/*
 * Tells fighting bodies of Npcs from those of buildings.
 */
#pragma once

namespace Tolvaran {

enum class g_emFightBodyType { None, Npc, Building };

}  // namespace Tolvaran
