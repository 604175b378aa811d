#pragma once
// Spirits who come at night to see the firecrackers.
#include "core/tasks/task.h"

namespace Tolvaran {

class Map;

Task<> comeInProcession(Ref<Map> map, Ref<Object> announced);
// Those who were still to come when the game was saved.
Task<> endProcession(Ref<Map> map);

}  // namespace Tolvaran
