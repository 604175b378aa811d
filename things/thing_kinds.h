#pragma once

namespace Tolvaran {

class Thing;

// Whether a thing is what it says of itself. The game files it by that, and records from elsewhere can say anything.
bool fitsItsKind(Thing& thing);

}  // namespace Tolvaran
