#include "ui/framework/system_pause.h"

namespace Tolvaran {

void SystemPause::hold() { return LATER("pausing the game for a window"); }
void SystemPause::release() { return LATER("letting the game go on after a window"); }

}  // namespace Tolvaran
