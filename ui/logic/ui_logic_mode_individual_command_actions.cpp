// What the mode does with a confirmed target, and the few orders that scripts give through it.
#include "assets/tf_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/body_def.h"
#include "practice/enums/body_part_kind.h"
#include "ui/logic/orders/dialogs.h"
#include "ui/logic/orders/order_action.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/new_job.h"
#include "work/orders/give.h"
#include "work/orders/magic_commands.h"

namespace Tolvaran {

// Carries the order out for one target and returns the commands it made. DoThings passes the
// picked count as ex; Apply2Thing leaves it at 0.
TargetMode::Commands UILogicMode_IndividualCommand::ToApply2Thing(int key, Thing* t, int ex) {
  UILogicMgr::Instance->CommandThing = t;
  // The roles swap between these orders: here BindThing is the shelf and t the item, while for
  // ShelfMove and ShelfMoveMul BindThing is the item and t the shelf.
  if (Type == Type_::ItemShelf || Type == Type_::ItemShelfFabo) addShelfMove(t, BindThing);
  if (Type == Type_::ShelfMove || Type == Type_::ShelfMoveMul) addShelfMove(BindThing, t);
  Orders::OrderAction action{Type, BindThing, things, key, t, szParam, magicname, param1, ex};
  action.run();
  EventMgr::Instance->EventTrigger(g_emEvent::ThingUpdate, BindThing);
  return action.made;
}

int UILogicMode_IndividualCommand::get_cuiCostCount() { return CommandAbsorbLing::get_cuiCostCount(); }

void UILogicMode_IndividualCommand::SetDoCount(Thing*, const Action<int>& SetCount, int current) {
  constexpr int MostTimes = 30;
  if (!SetCount) return;
  auto tempering = Orders::temperingOf(Type);
  int stock = tempering ? World::Instance->map->Things->GetSpecialItemFreeCount(tempering->costItem) : 0;
  // An order without tempering has a stock of 0 and ends here, given a cost above 0, so tempering
  // can be used below. The first time isn't a repeat, hence the minus 1: a cost of 10 and a stock
  // of 45 allow 3 repeats, a stock of 400 allows min(40, 30) - 1 = 29.
  if (stock <= get_cuiCostCount()) return SetCount(0);
  Orders::askRepeats(TFMgr::Get(tempering->repeatTitle), std::min(stock / get_cuiCostCount(), MostTimes) - 1, current,
                     SetCount);
}

// A restored part brings back the parts attached to it, so those aren't offered.
void UILogicMode_IndividualCommand::BuildBody(Npc* npc, Npc* t) {
  auto& lost = t->PropertyMgr->BodyData->RemovedParts;
  std::vector<Orders::Choice> parts;
  for (auto& part : lost)
    if (!lost.Contains(part->Parent) && part->def->Kind != g_emBodyPartKind::Meridian)
      parts.push_back({part->def->Name, part->def->DisplayName});
  // The answer may come later, so the callback holds a Ref to the builder and just the ID of the
  // other. An earlier BuildBody command is replaced, not added to.
  Orders::chooseOne({}, parts, [builder = Ref(npc), id = t->ID](Str part) {
    builder->RemoveCommand("BuildBody");
    giveAs<CommandAbsorbGong>("BuildBody", builder, id, part);
  });
}

// The body of t is taken over: he is given an idle job first, and from turns into a corpse only
// after BeRobBody has used him.
void UILogicMode_IndividualCommand::DeathRobBody(Npc* t, Npc* from) {
  t->JobEngine->BeginJob(newJob<JobFaceIdle>(nullptr, 10, TFMgr::Get("被夺舍")));
  t->BeRobBody(from, 0, 0);
  from->ChangeToCorpse();
}

}  // namespace Tolvaran
