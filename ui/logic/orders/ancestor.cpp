/*
 * Finds the ancestor whose remains lie in a shrine, calls him to a cell where he starts a job at
 * once, and draws the light that carries his power from one thing to another.
 */
#include "ui/logic/orders/ancestor.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "npc/npc.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/buildings/building_helpers.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"

namespace Tolvaran::Orders::Ancestor {

Npc* of(BuildingThing& shrine) {
  auto remains = as<BuildingHelperYiTui>(shrine.Helper);
  return remains ? Npc::byId(remains->NpcID) : nullptr;
}

// Without an ancestor nothing is spent and the job isn't begun. The price isn't checked here: of
// 60 incense 11 are left, so the caller must know beforehand that there is enough.
void descend(BuildingThing& shrine, int key, const char* modifier, JobBase* job) {
  auto ancestor = of(shrine);
  if (!ancestor) return;
  shrine.Incense -= Descent;
  // He is moved before the effect below, which is shown at his Pos.
  ancestor->SetPostion(key);
  ancestor->AddModifier(modifier);
  ancestor->AtkMode = ancestor->DefMode = 1;
  ancestor->TargetMode = 2;
  ancestor->AddLing(ancestor->get_MaxLing());
  ancestor->JobEngine->BeginJobImmediately(job);
  Stage::Get().ShowEffect(EffectId::Arrival, ancestor->Pos, 10);
  MessageMgr::Instance->AddMessage(MessageId::SpiritPasses, {ancestor}, ancestor->GetName(), 1, ancestor->Key);
}

void sendPower(Thing* from, Thing* to, int effect) {
  constexpr float Seconds = 3;
  Stage::Get().Fly(from->get_ViewPos(), to->get_ViewPos(), 0.2f, {1, 0.9f, 0.5f, 1});
  if (effect) Stage::Get().ShowEffect(effect, to->get_ViewPos(), Seconds);
}

}  // namespace Tolvaran::Orders::Ancestor
