/*
 * Judges whether an NPC can carry out an order that concerns another person, and tidies up when an
 * apprenticeship order ends. The shared checks cover his existence and the way to him; the derived
 * orders add whether he is alive, has time and can pay.
 */
#include "work/orders/apprentice_commands.h"

#include "defs/enums/npc_specail_flag.h"
#include "map/enums/path_end_mode.h"
#include "npc/npc.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing_by_id.h"
#include "things/things_bag.h"
#include "work/job_npc_engine.h"
#include "work/reach.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Flag_ = g_emNpcSpecailFlag;

Npc* PersonCommand::get_npc() const { return thingOf<Npc>(NpcID); }
int PersonCommand::get_GridKey() {
  auto him = get_npc();
  return him ? him->Key : Command::get_GridKey();
}
bool PersonCommand::CheckRemoveAble() {
  auto him = get_npc();
  return !him || !him->IsValid;
}
bool PersonCommand::CouldBeFind(Npc* npc) {
  auto him = get_npc();
  return him && him->IsValid && canReach(npc, him->Key, Mode_::Touch);
}

static bool hasTime(Npc* him) {
  return him && !him->get_IsDeath() && him->JobEngine && him->JobEngine->CanInterruptJob();
}

bool CommandReceiveApprentice::CheckRemoveAble() {
  // The base check must come first: it is true when the person is missing, so get_npc() is not
  // followed when null.
  return PersonCommand::CheckRemoveAble() || get_npc()->get_IsDeath();
}
bool CommandReceiveApprentice::CouldBeFind(Npc* npc) {
  auto him = get_npc();
  // hasTime also tests for null, which is why it precedes the flag.
  return hasTime(him) && !him->HasSpecialFlag(Flag_::BrokenNeck) && PersonCommand::CouldBeFind(npc);
}
void CommandReceiveApprentice::OnFinished(bool did) {
  Command::OnFinished(did);
  auto him = get_npc();
  if (!him) return;
  him->SubSpecialFlag(Flag_::WaitReceive);
  // An order that ends undone also calls off the apprenticeship; the waiting flag is taken away in
  // both cases.
  if (!did && him->get_Practice()) him->get_Practice()->CancelApprentice();
}

void CommandTeachHim::given(GivenThing student, const Str& art) {
  PersonCommand::given(student);
  EId = art;
}
bool CommandTeachHim::waitsForMod() { return EsotericaMgr::Instance->isLost(EId); }
bool CommandTeachHim::CheckRemoveAble() { return PersonCommand::CheckRemoveAble() || !get_npc()->get_IsDisciple(); }
bool CommandTeachHim::CouldBeFind(Npc* npc) {
  auto him = get_npc();
  if (npc->HasSpecialFlag(Flag_::FLAG_BEPICK) || !hasTime(him) || him->HasSpecialFlag(Flag_::MapExploring))
    return false;
  if (!PersonCommand::CouldBeFind(npc)) return false;
  bool own = him->get_Practice()->MasterID == npc->ID;
  // For an art that costs 1000 the student needs 500 TreeExp if this NPC is his master, otherwise
  // 750.
  return him->get_Practice()->TreeExp >= him->get_Practice()->expNeededFor(EId) * (own ? 0.5f : 0.75f);
}

}  // namespace Tolvaran

#include "work/orders/apprentice_commands.inc"
