/*
 * Makes an NPC react when one of its special flags changes. HandleFlag passes changes on NPCs to a
 * single shared table, filled by the constructor, which ties a flag to its reaction. Reactions get
 * the new and the old value; most act only when the flag crosses 0, so a change from 1 to 3 leaves
 * them idle.
 */
#include "npc/npc_flag.h"

#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_plant.h"
#include "npc/npc.h"
#include "npc/npc_steps.h"
#include "story/messages/message_ids.h"
#include "things/crowd.h"
#include "things/player_news.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

namespace {

// Flags are numbers, and 0 or less is off: 0 to 2 turns on, 2 to 3 does not.
bool turnedOn(int value, int old) { return old <= 0 && value > 0; }
bool turnedOff(int value, int old) { return value <= 0 && old > 0; }
bool turned(int value, int old) { return turnedOn(value, old) || turnedOff(value, old); }

void practise(Npc* npc, int, int value, int old) {
  if (!npc->get_IsPlayerThing() || !turned(value, old) || !AreaMgr::Instance) return;
  // Looks up the fields where the NPC stands at the moment of the change.
  for (auto& area : AreaMgr::Instance->CheckAreas(npc->Key, "LingPlant"))
    if (auto field = as<AreaLingPlant>(area.get()))
      value > 0 ? field->NpcEnterPrative(npc) : field->NpcLeavePrative(npc);
}

// Goes by the new value alone: 8 brings the message, 10 also starts the defection unless one is
// already waiting.
void grumble(Npc* npc, int, int value, int) {
  if (value <= 0) PlayerNews::endMessage(MessageId::Discontent, npc);
  if (value >= 8) PlayerNews::message(MessageId::Discontent, npc);
  if (value >= 10 && npc->get_IsPlayerThing() && !npc->HasSpecialFlag(Flag::WaitDefection)) npc->GoingDefection();
}

void vanish(Npc* npc, int, int value, int old) {
  if (turnedOn(value, old)) {
    npc->ClearDraw();
    npc->SetHide(true);
    npc->AddStep(new ThingStep::RunJobWhenHide);
  } else if (turnedOff(value, old)) {
    // Shown again before it is drawn, the reverse of hiding.
    npc->SetHide(false);
    npc->OnDraw(true);
    npc->RemoveStep<ThingStep::RunJobWhenHide>();
  }
}

void fallHelpless(Npc*, int, int value, int old) {
  if (turnedOn(value, old)) Crowd::changed();
}

}  // namespace

NpcFlag::NpcFlag() {
  on(Flag::FLAG_MAGICING, fallHelpless);
  on(Flag::FLAG_TREATSLEEP, fallHelpless);
  on(Flag::FLAG_PRACTIVING, practise);
  on(Flag::FLAG_DISSATISFACTION, grumble);
  on(Flag::FLAG_INVISIBLE_THING, vanish);
  on(Flag::FLAG_WHITEHAIR, [](Npc* npc, int, int, int) { npc->raise(g_emEvent::UpdateNpcView); });
  on(Flag::FLAG_FORBID_FABAO, [](Npc* npc, int, int value, int old) {
    if (turnedOn(value, old) && npc->isFighting()) npc->FightBody->RecallFaBao();
  });
  on(Flag::FLAG_INSPRINT, [](Npc* npc, int, int value, int old) {
    if (turnedOff(value, old) && npc->IsMoving && !npc->IsFlying) npc->PlayAnimation("Run");
  });
  on(Flag::FLAG_ISVISTOR, [](Npc* npc, int, int value, int old) {
    // One of the two values is on here, so old > 0 means the flag has just been cleared.
    if (turned(value, old) && npc->get_IsPlayerThing()) npc->OnChangeRealPlayer(old > 0);
  });
}

void SpecialFlagHandler::HandleFlag(Thing* thing, int flag, int value, int oldvalue) {
  // Built on the first call and kept for all later ones.
  static const Ref<NpcFlag> ofNpcs = new NpcFlag;
  if (as<Npc>(thing)) ofNpcs->HandleFlag(thing, flag, value, oldvalue);
}

}  // namespace Tolvaran

#include "npc/npc_flag.inc"
