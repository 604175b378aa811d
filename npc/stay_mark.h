#pragma once

namespace Tolvaran {

class Npc;

// Who stands still makes its cell costlier to cross, so that others go around.
namespace StayMark {
void step(Npc* npc, float dt);
void end(Npc* npc);  // once it leaves the cell
}  // namespace StayMark

}  // namespace Tolvaran
