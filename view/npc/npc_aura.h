#pragma once
#include "view/effects/effect_pool.h"

namespace Tolvaran {

class Npc;
enum class g_emGongStageLevel;
namespace Engine {
class FigureRenderer;
}

// The light that cultivation gives to a body.
g_emGongStageLevel auraLevelOf(Npc& npc);
std::vector<HeldEffect> auraOf(Npc& npc, Engine::FigureRenderer& body);

}  // namespace Tolvaran
