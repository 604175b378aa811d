// Operations that are declared and not built yet.
#include "map/snow_data.h"

namespace Tolvaran {

Str SnowData::get_data() const { return LATER("data"); }
void SnowData::set_data(const Str&) { LATER("data"); }
void SnowData::Init(int, int) { LATER("init"); }
void SnowData::LoadInit(int, int) { LATER("load init"); }
void SnowData::Step(float) { LATER("step"); }
void SnowData::SetAllSnow(float) { LATER("set all snow"); }
void SnowData::AllSnow(uint8_t) { LATER("all snow"); }
void SnowData::updateCell(int) { LATER("update cell"); }

}  // namespace Tolvaran
