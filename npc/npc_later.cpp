// Operations that are declared and not built yet.
#include "npc/npc.h"

namespace Tolvaran {

Npc::~Npc() {}

}  // namespace Tolvaran
