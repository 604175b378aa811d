// Operations that are declared and not built yet.
#include "things/plants/plant_thing.h"

namespace Tolvaran {

PlantLuaHelper* PlantThing::get_LuaHelper() { return LATER("plant thing: lua helper"); }

}  // namespace Tolvaran
