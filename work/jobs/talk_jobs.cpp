/*
 * Lets two people talk or fight. In the first job the worker turns to a given person and plays a
 * random movement, walking up only for a fight. The second belongs to an order: the worker goes to
 * the person, holds him where that is possible, and when the job is done a conversation opens and
 * the order is finished.
 */
#include "work/jobs/talk_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "defs/enums/npc_race_type.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc_steps.h"
#include "npc/population/race_def.h"
#include "story/modifiers/modifier_kinds.h"
#include "things/buildings/building_helper_zhen.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/orders/base_commands.h"
#include "work/orders/people_commands.h"
#include "work/orders/ritual_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/people/conversation.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// Draws each entry with the same chance, so a name that is listed several times comes up more
// often. It relies on RandomRange leaving out its upper bound, since index N lies behind the
// array.
template <size_t N>
static const char* drawn(const char* const (&names)[N]) {
  return names[World::RandomRange(0, int(N))];
}

void JobTalk::given(Npc* person, bool fights) {
  target = person;
  fight = fights;
  GException::G_Assert(target, "nobody to talk to");
}
// True lets the job go on. It ends as soon as the other dies, vanishes or can no longer act, and
// also when a loaded job does not find him again.
bool JobTalk::OnCheckFaildCondition() {
  return target && target->IsValid && !target->get_IsDeath() && target->get_CanDoAction();
}
JobBase::Toils JobTalk::GetToilList() {
  static const char* const blows[] = {"kszdjidao1", "kszdpugong2", "kszdpugong3", "kszdpugong1", "kszdpugong4"};
  // "ksXL" fills five of nine entries here and five of the twelve below, so it is drawn in about
  // 56 and 42 percent of the talks.
  static const char* const words[] = {"kskd", "ksYH", "ksjujue", "ksLRDL", "ksXL", "ksXL", "ksXL", "ksXL", "ksXL"};
  static const char* const hers[] = {"kskd", "ksYH", "ksjujue", "ksLRDL", "ksXL",     "ksXL",
                                     "ksXL", "ksXL", "ksXL",    "kssq@F", "kscry1@F", "kshx1@F"};
  if (fight)
    return {ToilGoto::GotoThing(target, Mode_::TouchOnly, 0, true),
            new ToilIdle(3, false, TFMgr::Get("打架"), drawn(blows))};
  bool woman = Worker->get_Sex() == g_emNpcSex::Female;
  return {new ToilIdle(3, false, TFMgr::Get("交流"), woman ? drawn(hers) : drawn(words))};
}
void JobTalk::OnEnterJob(KStateQUnit*) {
  if (target) Worker->Face2Pos(target->get_ViewPos(), true);
}
// Only the ID is written; OnAfterLoad looks the person up by it once things exist again.
void JobTalk::OnGetSaveData(SL_Job* data) { data->nP1 = idOf(target); }
void JobTalk::OnAfterLoad(SL_Job* data) {
  if (data) target = thingOf<Npc>(data->nP1);
}

static bool isDragon(Npc* npc) {
  return npc->get_RaceType() == g_emNpcRaceType::Special && npc->get_Race()->Flag == "Zhulong";
}

// An order lasts while somebody is on the way, but there is no talk with the dead.
bool JobTryTalk::OnCheckFaildCondition() { return CMD && !CMD->CheckRemoveAble(); }

JobBase::Toils JobTryTalk::GetToilList() {
  Npc* him = as<CommandTryTalk>(CMD.get())->get_target();
  GException::G_Assert(him, "nobody to talk to");
  bool special = him->get_RaceType() == g_emNpcRaceType::Special;
  // The worker stops 5 away from a dragon, but 0.5 from anybody else.
  Toils toils{ToilGoto::GotoThing(him, Mode_::Touch, 0, true)->SetMinDis(isDragon(him) ? 5 : 0.5f)};
  // Somebody inside a building or of a special race is not made to turn and wait. The others get
  // 9999 seconds, far more than the short talk needs.
  if (!him->InBuilding && !special) toils.Add(new ToilFaceIdle(him->ID, Worker->ID, 9999, TFMgr::Get("交流")));
  toils.Add(new ToilIdle(1, false, TFMgr::Get("交流"), "ksXL", true));
  return toils;
}
void JobTryTalk::OnLeaveJob(KStateQUnit*) {
  // A talk that was broken off leaves the order unfinished and opens nothing.
  if (!Did || !CMD) return;
  Npc* him = as<CommandTryTalk>(CMD.get())->get_target();
  // The person is read from the order before it is finished. If he is gone, the order ends without
  // a conversation.
  if (him) Conversation::open(isDragon(him) ? Conversation::Dragon : Conversation::Plain, him, Worker);
  CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/talk_jobs.inc"
