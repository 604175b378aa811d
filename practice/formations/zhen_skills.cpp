/*
 * Carries out the joint skills, energy sharing and signals of a formed formation. The functions
 * work on the Zhen passed in: coreNpc casts and pays, while the people in npcInZhen receive
 * energy, fly to the core or get events. JointSkill and JointJian take their scale from the Zhen
 * and hand it to their Override forms, which can also be called with a scale of the caller's own.
 */
#include "fight/fight_body.h"
#include "fight/fight_skill_def.h"
#include "fight/skill_helper.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_records.h"
#include "practice/formations/zhen_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/formation_jobs.h"

namespace Tolvaran {

float ZhenMgr::GetZhenSkillCostLing(Zhen* z, FightSkillDef* def) {
  // A script's cost of 0 stands; a negative one hands over to the core's base cost.
  if (SkillHelper* script = scriptOf(def))
    if (float cost = script->GetCost(def, z->coreNpc); cost >= 0) return cost;
  return z->coreNpc->GetSkillBaseCostLing(def);
}

void ZhenMgr::RecoverZhenSkillCD(Zhen* z) {
  if (z) z->fLastSkillTime = World::Instance->get_TolSecond();
}

void ZhenMgr::AddLing2Zhen(Zhen* z, float lingadd, bool average) {
  if (!z || z->npcInZhen.empty()) return;
  // Averaged, 100 among four gives 25 to each; otherwise each gets the full 100.
  if (average) lingadd /= float(z->npcInZhen.Count());
  for (auto& npc : z->npcInZhen.copy()) npc->AddLing(lingadd, 0);
}

void ZhenMgr::LingqiZhuru(Zhen* z, float) {
  if (z) _AverageLing(z);
}

// The next spell of the core has the strength of all, and all pay for it.
void ZhenMgr::JointSkill(Zhen* z, float scale) {
  JointSkillOverride(z, z->get_MagicPowerK_Joint() * scale);
  for (auto& npc : z->npcInZhen)
    if (npc != z->coreNpc) Stage::Get().Fly(npc->get_ViewPos(), z->coreNpc->get_ViewPos(), 0.2f);
}
void ZhenMgr::JointSkillOverride(Zhen* z, float scale) {
  auto next = make<NextSkillModifyInfo>();
  next->fPowerupK = next->fCostupK = scale;
  z->coreNpc->nextSkillModifyInfo = next;
  z->coreNpc->AddModifier("Zhen_FashuhejiEffect");
}

void ZhenMgr::JointJian(Zhen* z, float) { JointJianOverride(z, z->get_FabaoPowerK_Joint()); }
void ZhenMgr::JointJianOverride(Zhen* z, float scale) {
  FightBody* body = z->coreNpc->FightBody;
  // The second argument is what the scale adds beyond the single amount: scale 3 with 100 gives
  // 200.
  body->CastJointFabao(scale, (scale - 1) * body->GetFirstFabaoRawMaxLing());
  BoardcastToZhenNode(z, "enterjointjian", {});
}

void ZhenMgr::BoardcastToZhenNode(Zhen* z, const Str& info, const Str& v) {
  if (!z) return;
  // Members whose current job is another one don't get the event, nor does the core.
  for (auto& npc : z->npcInZhen)
    if (npc != z->coreNpc)
      if (auto stay = as<JobStayInZhen>(npc->JobEngine->get_CurJob())) stay->AddEvent(info, v);
}

}  // namespace Tolvaran
