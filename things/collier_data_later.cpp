// Operations that are declared and not built yet.
#include "things/collier_data.h"

namespace Tolvaran {

void CollierData::Init(const List<List<int>>&, Vec2) { LATER("collier data: init"); }
int CollierData::GetKey(int, Vec2) const { return LATER("collier data: get key"); }
List<int> CollierData::GetObstacle(int) const { return LATER("collier data: get obstacle"); }
List<Vec2> CollierData::GetRange(int) const { return LATER("collier data: get range"); }

}  // namespace Tolvaran
