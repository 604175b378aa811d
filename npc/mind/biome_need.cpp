/*
 * Gives the needs their common tools: a rate of fall taken from the biome, and ways to act on the
 * NPC. The constructor picks the biome's data once, and fall() reads it by the current Level. The
 * reactions of the derived kinds then use the rest to write an order, interrupt the job at hand,
 * deal damage or post a message. The constructor dereferences npc, so it must not be null.
 */
#include "npc/mind/biome_need.h"

#include "core/object/class.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "game/kinds_of_game.h"
#include "game/on_fight_map.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "story/messages/message_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/orders/command.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

BiomeNeed::BiomeNeed(g_emNeedType type, Npc* npc) : NeedBase(type, npc) {
  Map* map = npc->get_map();
  if (!map && World::Instance) map = World::Instance->map;
  BiomeDef* biome = map ? map->get_Biomedef() : nullptr;
  // A missing map, biome or table leaves NeedDef null; fall() then returns 0 and hurt() does
  // nothing.
  if (!biome || !biome->Needs) return;
  BiomeNeedDatas* needs = biome->Needs;
  switch (type) {
    case g_emNeedType::Food: NeedDef = needs->Food; break;
    case g_emNeedType::Water: NeedDef = needs->Water; break;
    case g_emNeedType::Fun: NeedDef = needs->Fun; break;
    case g_emNeedType::Rest: NeedDef = needs->Rest; break;
    default: break;  // needs of the mind are alike in all countries
  }
}

float BiomeNeed::fall() const {
  if (!NeedDef || NeedDef->SubSpeed.empty()) return 0;
  // Speeds are listed from level 1, so level 3 reads index 2. The clamp lets level 0 use the first
  // entry and a level beyond a short list its last.
  return NeedDef->SubSpeed[std::clamp(Level - 1, 0, NeedDef->SubSpeed.Count() - 1)];
}

bool BiomeNeed::needsNothing() const { return npc->IsBrokenNeck || npc->HasSpecialFlag(Flag::FLAG_NONEED); }
bool BiomeNeed::fighting() const { return npc->isFighting(); }
bool BiomeNeed::chases() const {
  if (!fighting() || !npc->get_IsPlayerThing() || npc->get_InZhen() || inAdventure() || onFightMap()) return false;
  auto prey = as<Npc>(npc->FightBody->get_Target());
  return prey && !prey->get_IsSmartRace() && !prey->isFighting();
}

void BiomeNeed::writeOrder(const Str& order, int level, bool onlyNew) {
  Command* command = npc->AddCommandIfNotExist(order);
  if (!command) return;
  // With onlyNew, an order that already carries this urgency is left alone, creation time
  // included.
  if (onlyNew && command->has(Param::Urgency) && command->get(Param::Urgency) == level) return;
  command->set(Param::Urgency, level);
  if (onlyNew) command->RefushCreateTime(0);
}

bool BiomeNeed::interruptFor(const Str& order, const Str& reason, bool inFights) {
  JobBase* job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
  // Without the test of job->CMD for null, a job with no command would equal a missing order and
  // count as serving this need.
  if (!job || (job->CMD && job->CMD == npc->CheckCommandSingle(order)) || (!inFights && fighting())) return false;
  npc->JobEngine->InterruptJob(reason, true);
  return true;
}

void BiomeNeed::interruptFollowing(const Str& reason) {
  // A match proves that JobEngine exists, so it needs no test here.
  if (isDoing({"JobFollow"})) npc->JobEngine->InterruptJob(reason, true);
}

bool BiomeNeed::isDoing(std::initializer_list<std::string_view> jobs) const {
  JobBase* job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
  for (const Class* type = job ? job->getClass() : nullptr; type; type = type->base)
    if (std::find(jobs.begin(), jobs.end(), type->shortName()) != jobs.end()) return true;
  return false;
}

void BiomeNeed::hurt() {
  if (NeedDef && !NeedDef->Damage.empty()) npc->get_BodyData()->AddDamage("TheWholeBody", NeedDef->Damage);
}

void BiomeNeed::post(int id) {
  if (npc->get_IsPlayerThing() && MessageMgr::Instance) MessageMgr::Instance->AddMessage(id, {Ref<Thing>(npc)});
}

}  // namespace Tolvaran

#include "npc/mind/biome_need.inc"
