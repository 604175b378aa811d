#pragma once

namespace Tolvaran {

class Npc;
enum class g_emElementKind;

// The share of an element's damage that the NPC and the weather keep from him.
float resistanceTo(g_emElementKind element, Npc* npc);

}  // namespace Tolvaran
