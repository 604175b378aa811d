#pragma once
// The row of heads by which a window of cultivation turns to another disciple. Each carries its person as data.
#include "uikit/list_view.h"

namespace Tolvaran {
class Npc;
enum class g_emFightCamp;
enum class g_emGongKind;
}  // namespace Tolvaran

namespace Tolvaran::DiscipleHeads {

void fill(UI::ListView& list, g_emGongKind way, g_emFightCamp camp);
bool shows(const UI::ListView& list, Npc* npc);
void refresh(UI::ListView& list, Npc* shown);

}  // namespace Tolvaran::DiscipleHeads
