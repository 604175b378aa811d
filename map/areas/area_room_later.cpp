// Operations that are declared and not built yet.
#include "map/areas/area_room.h"

namespace Tolvaran {

g_emFengshuiRank AreaRoom::get_FengShui() const { return LATER("feng shui"); }
// Step calls this with UpdateDataFlag still set and clears it afterwards.
void AreaRoom::DoUpdateData() { LATER("do update data"); }
// Called with false by AddOwner, for the player's own people, and with true by RemoveOwner, for
// whoever was listed.
void AreaRoom::UpdateFengshuiModifier(Npc*, bool) { LATER("update fengshui modifier"); }
void AreaRoom::EnableFSItemModifier(int, const Str&, Npc*, bool, float, int) { LATER("enable fs item modifier"); }
// Differs from the overload above by having no npc, so the argument count picks between them.
void AreaRoom::EnableFSItemModifier(int, const Str&, bool, float, int) { LATER("enable fs item modifier"); }
void AreaRoom::RemoveModifier(const Str&) { LATER("remove modifier"); }
void AreaRoom::OnNpcEnterArea(Npc*, int) { LATER("on npc enter area"); }
void AreaRoom::OnNpcLeaveArea(Npc*, int) { LATER("on npc leave area"); }
void AreaRoom::OnRemove() { LATER("on remove"); }
float AreaRoom::judgeThings() { return LATER("judge things"); }
void AreaRoom::judgeDoors() { LATER("judge doors"); }
void AreaRoom::judgeItems() { LATER("judge items"); }
void AreaRoom::tellRank() { LATER("tell rank"); }

}  // namespace Tolvaran
