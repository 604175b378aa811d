#pragma once

namespace Tolvaran {

class Npc;

float gainBySitting(Npc& npc);  // points each second, by meditation where the person is now

}  // namespace Tolvaran
