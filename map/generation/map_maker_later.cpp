// Operations that are declared and not built yet.
#include "map/generation/map_maker.h"

namespace Tolvaran {

Task<> MapMaker::Make(Str, int, int, Ref<World>, Ref<Map>) { co_return; }

}  // namespace Tolvaran
