// Whom the player means when pointing at a crowd.
#include "defs/enums/fight_camp.h"
#include "game/game_ult.h"
#include "game/picking_score.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "things/thing_mgr.h"

namespace Tolvaran {
namespace {

// A body as it is seen, from the place of its feet. Known without pictures, so that scripts pick alike everywhere.
constexpr Vec2 BodyCenter{0, 0.55f}, BodyHalf{0.4f, 0.6f};

Npc* bestTarget(Vec3 pos, float reach, Thing* caster, bool checkselect) {
  if (!World::Instance || !World::Instance->map) return nullptr;
  Npc* best = nullptr;
  for (Npc* npc : ThingMgr::Instance->NpcList) {  // the map lists no parts
    if (!npc->IsValid || !npc->AtG) continue;
    Vec2 off = pos.xy() - npc->get_ViewPos().xy() - BodyCenter;
    if (std::abs(off.x) > BodyHalf.x + reach || std::abs(off.y) > BodyHalf.y + reach) continue;
    if ((checkselect && !npc->get_IsSelectAble()) || (npc->get_Race() && npc->get_Race()->NoFight == 1)) continue;
    if (!best || pickingScore(*npc, caster) > pickingScore(*best, caster)) best = npc;
  }
  return best;
}

}  // namespace

int pickingScore(Npc& npc, Thing* caster) {
  int score = !npc.get_IsDeath() + (npc.Rank == g_emNpcRank::Disciple);
  if (npc.Camp == g_emFightCamp::Enemy) score += 10;
  if (npc.get_IsEliteEnemy()) score += 2;
  if (npc.get_IsPart()) score += 1000;
  if (npc.IsCorpse || &npc == caster || !npc.get_IsSelectAble()) score -= 10000;
  return score;
}

Npc* GameUlt::GetAttackTargetByPos(Vec3 pos, Thing* caster, bool checkselect) {
  return bestTarget(pos, 0, caster, checkselect);
}

Npc* GameUlt::GetAttackTargetByPos2(Vec3 pos, Thing* caster, bool checkselect) {
  return bestTarget(pos, 0.5f, caster, checkselect);
}

}  // namespace Tolvaran
