#pragma once

namespace Tolvaran {

class Thing;
enum class ThingStepRes;

// The step at this place of the thing's list takes its turn, and leaves if it is over.
ThingStepRes stepAttachedAt(Thing& thing, int place, float dt);

}  // namespace Tolvaran
