// What a treasure attacks: treasures first, then fighters. Fighters are ranked once in a frame, for all treasures.
#include <random>

#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/enums/fabao_mode.h"
#include "fight/enums/fabao_state.h"
#include "fight/enums/fabao_target_type.h"
#include "fight/enums/fight_body_type.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"

namespace Tolvaran {

using Camps = std::vector<g_emFightCamp>;
using Lists = std::vector<List<Ref<FightBody>>>;
using Flag = g_emNpcSpecailFlag;

namespace {

constexpr float Lowest = std::numeric_limits<float>::lowest();
// One lock costs as much as 100 units of distance, because findTreasure works with squared
// distances. Urgent makes up for ten locks and Chosen for a thousand.
constexpr float PerHolder = 10000, Urgent = 100000, Chosen = 10000000;

float distance2(Vec3 a, Vec3 b) {
  Vec3 d = a - b;
  return d.x * d.x + d.y * d.y + d.z * d.z;
}

// Camp None has no opponents, and with an empty list both searches in FindTarget come back with
// nothing.
Camps opponents(g_emFightCamp camp) {
  using C = g_emFightCamp;
  if (camp == C::None) return {};
  return camp == C::Enemy ? Camps{C::Player, C::Friend} : Camps{C::Enemy};
}

}  // namespace

Object* FabaoBase::FindTarget(int frame, bool justfb) {
  // The old frame number decides about ranking below. With 41 stored and 42 passed in, the bodies
  // are ranked; a second call for 42 finds 42 and reuses the flags and scores left on the bodies.
  int ranked = std::exchange(FindTargetFrame, frame);
  if (CantAttack > 0 || get_IsPractice()) return nullptr;
  Camps camps = opponents(Camp);
  if (FabaoBase* treasure = findTreasure(camps)) return treasure;
  if (justfb) return nullptr;

  auto mode = GameWatch::Instance()->Mode;
  bool noBuildings = mode == g_emGameMode::RPG || (Camp == g_emFightCamp::Enemy && mode == g_emGameMode::Fight);
  Lists lists;
  for (auto camp : camps)
    if (auto list = FightMgr::Instance->GetFightBodys(camp)) lists.push_back(list);
  if (lists.empty()) return nullptr;
  // Each pass turns the order of equals round; two leave it as it was.
  for (int pass = 0; ranked < frame && pass < 2; ++pass) rankBodies(lists, noBuildings);
  return chooseBody(lists, noBuildings);
}

FabaoBase* FabaoBase::findTreasure(const Camps& camps) {
  FabaoBase* best = nullptr;
  float most = Lowest;
  for (auto camp : camps)
    for (int id : FightMgr::Instance->FabaoMgr->GetFabaosByCamp(camp)) {
      FabaoBase* other = FightMgr::Instance->FabaoMgr->GetFaBao(id);
      if (!other || other == this || other->NeedLing || other->get_Ling() == 0 ||
          (Mode == g_emFaBaoMode::None && other->FB_LockCount > 2))
        continue;
      // A cloud is a target just for a treasure of the same owner, and just while it is running.
      // It is then returned at once, whatever the best value so far.
      if (other->get_IsJieCloud()) {
        if (other->Owner == Owner && other->JieRuning) return other;
        continue;
      }
      auto state = other->get_State();
      if ((state == g_emFaBaoState::Idle || state == g_emFaBaoState::None) && other->CantAttack < 1) continue;
      // Nearness counts until locks come in: a free treasure 50 away scores -2500 and beats one 10
      // away with a single lock, which scores -100 - 10000 = -10100.
      float value = -distance2(Pos, other->Pos) - PerHolder * other->FB_LockCount;
      IFaBaoTarget* prey = other->target();
      // A treasure flying at something other than a treasure is the more pressing one to stop. One
      // without a target gets no bonus.
      if (prey && prey->get_FB_Type() != g_emFaBaoTargetType::FaBao) value += Urgent;
      if (value > most) {
        most = value;
        best = other;
      }
    }
  return best;
}

void FabaoBase::rankBodies(const Lists& lists, bool noBuildings) {
  // Scores are shared by all treasures of the frame, yet this bonus comes from the owner of the
  // one that happens to rank. Without an owner, -1 stands for no part.
  int chosenPart = OwnerNpc && OwnerNpc->FightBody ? OwnerNpc->FightBody->TargetID : -1;
  for (auto list : lists) {
    int number = 0;
    for (auto& body : list) {
      // Cleared first, so that each continue below leaves the body out of chooseBody, even if it
      // was eligible in the last ranking.
      body->CanBeFbTarget = false;
      Thing* thing = body->BindThing;
      if (!thing || thing->get_IsDeath() || !thing->IsValid || thing->HasSpecialFlag(Flag::FLAG_CANTSCAN)) continue;
      float value = 0;
      if (Npc* him = body->Npc) {
        if (him->HealthState != g_emNpcHealthState::Normal || him->HasSpecialFlag(Flag::FLAG_FIGHTHIDE) ||
            him->get_IsPassiveAttacker() || (him->get_IsEliteEnemy() && !body->IsFighting && !body->IsAttacker))
          continue;
        if (him->HasSpecialFlag(Flag::SkillSing)) value += Urgent;
        // The part the owner is aiming at goes to the top, and other parts fall behind whole
        // fighters with the same number of locks.
        if (him->get_IsPart()) value += him->ID == chosenPart ? Chosen : -Urgent;
      } else if (body->BodyType == g_emFightBodyType::Building) {
        if (noBuildings || !thing->CheckWorkingAfterPutdown()) continue;
        value = -Chosen;
      }
      body->CanBeFbTarget = true;
      // The running number sets equals apart: three free fighters get 0, 1 and 2, so sorting turns
      // them round. It grows just for eligible bodies.
      body->FbSearchV = value - PerHolder * body->FB_LockCount + number++;
    }
    std::stable_sort(list.items().begin(), list.items().end(),
                     [](auto& a, auto& b) { return a->FbSearchV > b->FbSearchV; });
  }
}

FightBody* FabaoBase::chooseBody(const Lists& lists, bool noBuildings) {
  FightBody* best = nullptr;
  float most = Lowest;
  for (auto& list : lists)
    for (auto& body : list) {
      if (!body->CanBeFbTarget || (noBuildings && body->BodyType == g_emFightBodyType::Building)) continue;
      if (Npc* him = body->Npc) {
        if (!CheckEnemyVaild(him) || (keepsNoLock() && !body->IsFighting) ||
            (Mode == g_emFaBaoMode::Zhen && !him->get_IsDisciple()))
          continue;
      }
      // Of equals the one who stands farther off: a treasure strikes past the front.
      float value = body->FbSearchV + distance2(Pos, body->BindThing->Pos);
      if (value > most) {
        most = value;
        best = body;
      }
      // The list is sorted downwards, so after a score beyond 10000 either way the rest of this
      // list is not weighed. With 100002, 1 and 0 the first is taken however far off the others
      // stand; a list of the next camp is still compared.
      if (std::abs(body->FbSearchV) > PerHolder) break;
    }
  return best;
}

bool FabaoBase::CheckEnemyVaild(Npc* nt) { return !OwnerNpc || OwnerNpc->CheckEnemyVaild(nt); }

// The interface is a base beside Object, so it takes a dynamic cast to reach it. Any other object
// gives null, which the assertion reports.
IFaBaoTarget& FabaoBase::targetIn(Object* object) {
  auto target = dynamic_cast<IFaBaoTarget*>(object);
  GException::G_Assert(target, "treasures fly at fight bodies and at other treasures");
  return *target;
}

Vec3 FabaoBase::GetTargetPos(Object* t) { return GetTargetPos(&targetIn(t)); }

// Attackers of some targets spread around them, each at a place of its own.
Vec3 FabaoBase::GetTargetPos(IFaBaoTarget* t) {
  Vec3 place = t->get_FB_TargetPos();
  if (!t->get_RandomizeTargetPos()) return place;
  // The seed depends on the two IDs alone, so a treasure gets the same offset at every call and
  // its goal does not jitter. IDs 5 and 7 give seed 25, whose first number 1206775 leaves 574, an
  // x offset of -2.426. Offsets run from -3 to 3.
  std::minstd_rand random((t->get_FB_ID() + ID) * 2 + 1);
  auto offset = [&] { return float(random() % 6001) / 1000 - 3; };
  place.x += offset();
  place.y += offset();
  return place;
}

}  // namespace Tolvaran
