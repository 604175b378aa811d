#pragma once

namespace Tolvaran {

class ItemThing;

// Of a try with a crystal; can be more than certain. base: GameDefine::SOULCRYSTAL…_BASE and what the place adds to it.
float chanceOfTempering(const ItemThing& item, float base, float factor);

}  // namespace Tolvaran
