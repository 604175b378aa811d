// Operations that are declared and not built yet.
#include "story/events/map_story_mgr.h"

namespace Tolvaran {

void MapStoryMgr::TriggerStorySelection(const Str&, Npc*, Object*, const Str&, const Dict<Str, Str>&) {
  LATER("map story mgr: trigger story selection");
}

}  // namespace Tolvaran
