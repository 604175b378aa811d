// Operations that are declared and not built yet.
#include "npc/mind/npc_event.h"

namespace Tolvaran {

// Registers nothing with the event manager, as the body is empty and listen isn't called. It is
// also the one member here without a LATER, so creating an NpcEvent doesn't run into one, whereas
// a call of the others does.
NpcEvent::NpcEvent() {}
void NpcEvent::Destroy() { LATER("destroy"); }
void NpcEvent::DNDeath(int, int) { LATER("dn death"); }
void NpcEvent::listen(bool) { LATER("listen"); }
void NpcEvent::onPutDown(Thing*, const List<Value>&) { LATER("on put down"); }
void NpcEvent::onFirstMeeting(Thing*, const List<Value>&) { LATER("on first meeting"); }
void NpcEvent::onDayChange(Thing*, const List<Value>&) { LATER("on day change"); }
void NpcEvent::onDeath(Thing*, const List<Value>&) { LATER("on death"); }
void NpcEvent::onExpelled(Thing*, const List<Value>&) { LATER("on expelled"); }
void NpcEvent::onDefection(Thing*, const List<Value>&) { LATER("on defection"); }
void NpcEvent::strangerDied(Npc*) { LATER("stranger died"); }
void NpcEvent::mourn(Npc*, Npc*) { LATER("mourn"); }

}  // namespace Tolvaran
