#pragma once
#include "engine/figures/figure.h"

namespace Tolvaran {

// The figure that shows somebody as he is now.
Engine::Figure figureOf(Npc& npc);

// Which of the tools in people's hands stands for a thing; empty: none is seen.
std::string toolFor(std::string_view name);

}  // namespace Tolvaran
