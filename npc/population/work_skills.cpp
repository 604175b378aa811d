/*
 * Decides who may do a work, how well he suits it, and who gets it. shareOut first finds the
 * ablest person for each work, then gives the works out by score, using the first result to hold
 * back those who are best at many.
 */
#include "npc/population/work_skills.h"

#include "game/define/game_define.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

using Work = g_emBehaviourWorkKind;

static bool needsSkill(Work work) { return GameDefine::BehaviourLinkSkill.ContainsKey(work); }
static NpcSkillData::NpcSkillUnit* skillFor(Npc* npc, Work work) {
  return npc->PropertyMgr->SkillData->GetSkill(GameDefine::BehaviourLinkSkill.get(work));
}

bool WorkSkills::mayDo(Npc* npc, Work work) {
  if (npc->PropertyMgr->IsJobBan(work)) return false;
  if (!needsSkill(work)) return true;
  auto skill = skillFor(npc, work);
  // Someone without an entry for the skill is still allowed; only an explicit ban refuses him.
  return !(skill && skill->Ban);
}

float WorkSkills::ability(Npc* npc, Work work) {
  return npc->PropertyMgr->SkillData->GetSkillEvaluate(GameDefine::BehaviourLinkSkill.get(work)).x;
}

float WorkSkills::score(Npc* npc, Work work) {
  if (!needsSkill(work)) return 0;
  auto skill = skillFor(npc, work);
  // An ability of 8 with a Love of 2 scores 8 + 3 * 2 = 14.
  return ability(npc, work) + 3 * float(skill ? skill->Love : 0);
}

std::unordered_map<Npc*, int> WorkSkills::shareOut(const List<Ref<Npc>>& people, const List<Work>& works, Sharing how) {
  auto best = [&](Work work, auto value) {
    Npc* chosen = nullptr;
    float most = -100;
    for (auto& npc : people) {
      if (!mayDo(npc, work) || !(how.helplessToo || npc->get_CanDoAction())) continue;
      // Strictly greater, so on a tie the earlier person in the list wins.
      if (float v = value(npc.get()); v > most) {
        most = v;
        chosen = npc;
      }
    }
    return chosen;
  };
  std::unordered_map<Npc*, std::vector<Work>> bestAt;
  for (Work work : works)
    if (Npc* npc = best(work, [&](Npc* npc) { return ability(npc, work); })) bestAt[npc].push_back(work);
  std::unordered_map<Npc*, int> given;
  for (Work work : works) {
    // Switched off for everybody first, so a work for which nobody is found stays off.
    for (auto& npc : people) npc->JobEngine->ChangeBehaviourEnable(work, false);
    Npc* chosen = best(work, [&](Npc* npc) {
      float v = score(npc, work);
      if (how.luck > 0) v += float(World::RandomRange(-how.luck, how.luck));
      auto& own = bestAt[npc];
      const bool leaves = !own.empty() && std::ranges::find(own, work) == own.end();
      // Best at five works, he loses 5 * (5 - 3) = 10 on any other work; up to three cost nothing.
      return v - (leaves ? 5 * float(std::max(0, int(own.size()) - 3)) : 0);
    });
    if (!chosen) continue;
    chosen->JobEngine->ChangeBehaviourEnable(work, true);
    ++given[chosen];
  }
  return given;
}

}  // namespace Tolvaran
