// What a new person can do. Some numbers are drawn and not used, so that those after them stay the same.
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/most_made.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/race_def.h"
#include "work/enums/behaviour_work_kind.h"

namespace Tolvaran {

namespace {

using Skill = g_emNpcSkillType;
using Base = g_emNpcBasePropertyType;
// Shared by loveFights and the end of spreadPoints. loveFights draws in this order, so reordering
// the entries changes what a given seed produces.
constexpr Skill FIGHT_SKILLS[] = {Skill::Fabao, Skill::FightSkill, Skill::Barrier, Skill::Zhen};

// Draws one or two skills that a person likes, and up to two that they love.
template <class Add>
void drawLoves(NpcSkillData* data, const NpcRandomMechine::Skills& list, Add add) {
  // The loop below redraws whenever it hits a banned skill, so it needs at least one that is not
  // banned to come to an end. An empty list leaves this true as well and returns before an index
  // is drawn from it.
  bool allBanned = true;
  for (Skill skill : list) allBanned &= data->IsBanSkill(skill);
  if (allBanned) return;
  for (int love : {1, 2}) {
    int picks = love == 1 ? World::RandomRange(1, 3) : World::RandomRange(0, 3);
    while (picks > 0) {
      Skill skill = list[World::RandomRange(0, list.Count())];
      // A banned draw uses up a random number but not a pick. Nothing stops the same skill from
      // coming up again: liked once and loved once, it is added with 1 and then with 2, 3 in all.
      if (data->IsBanSkill(skill)) continue;
      add(skill, love);
      --picks;
    }
  }
}

void loveFights(NpcSkillData* data) {
  for (Skill skill : FIGHT_SKILLS) {
    // The second draw happens when the first succeeds, so the count of numbers used varies. For
    // each skill the chance is 0.3 * 0.35 = 10.5% for a love of 2 and 19.5% for a love of 1.
    if (World::RandomRate(0.3f)) data->AddSkillLove(skill, World::RandomRate(0.35f) ? 2 : 1);
  }
}

// Turns points into base levels, weighted by love, then gives skills some experience. A negative
// forceSkillLevel uses the points; from 0 up it replaces them with one fixed level, though the
// points are still drawn.
void spreadPoints(NpcSkillData* data, const NpcRandomMechine::Skills& list,
                  const NpcRandomMechine::SkillCounts& increments, int points, int forceSkillLevel) {
  auto table = NpcRandomMechine::SkillCounts::make();
  points = std::min(points, MostMade);
  for (Skill skill : list) {
    // Skills with some love get their first point before chance decides the rest. This happens
    // even if points run out: with 2 points and 3 loved skills, points ends at -1 and the loop
    // below does nothing.
    if (data->GetSkillLove(skill) + increments.get(skill) <= 0) continue;
    table[skill] = 1;
    --points;
  }
  for (; points > 0 && !list.empty(); --points) ++table[list[World::RandomRange(0, list.Count())]];

  if (forceSkillLevel < 0) {
    for (auto& [skill, count] : table) {
      static constexpr float perPoint[] = {1, 1.4f, 3};
      // Love below 0 counts as 0 and above 2 as 2, which keeps the index inside perPoint. Four
      // points give 4 levels without love, 5 with a love of 1 (5.6 cut down) and 10 with a love of
      // 2 (12 capped). The cap is on what is added here, not on the resulting level.
      int love = std::clamp(data->GetSkillLove(skill), 0, 2);
      data->AddSkillBaseLevel(skill, std::min(int(float(count) * perPoint[love]), 10));
    }
  } else {
    // Both ends are included, and neither list nor bans are consulted, so skills outside the list
    // get the level too.
    for (int skill = int(Skill::Fight); skill <= int(Skill::DouFa); ++skill)
      data->AddSkillBaseLevel(Skill(skill), forceSkillLevel);
  }
  for (Skill skill : list) {
    auto unit = data->GetSkill(skill);
    if (unit) unit->Exp = World::RandomRange(0.f, 0.8f) * unit->get_MaxExp();
  }
  for (Skill skill : FIGHT_SKILLS) data->AddSkillBaseLevel(skill, 0);
}

}  // namespace

NpcRandomMechine::Skills NpcRandomMechine::_PremakeSkill(Npc* npc) {
  using Work = g_emBehaviourWorkKind;
  NpcSkillData* data = npc->PropertyMgr->SkillData;
  int crafts = 0;
  for (auto& [work, bans] : npc->PropertyMgr->BanJobMap) {
    if (bans < 1) continue;
    // These three kinds of work share the Manual skill, so they are counted instead of banning it
    // one by one. It is banned below when all three are; two banned crafts leave it open.
    if (work == Work::Smithing || work == Work::Sew || work == Work::Handwork) {
      ++crafts;
    } else if (Skill* skill = GameDefine::BehaviourLinkSkill.find(work)) {
      data->BanSkill(*skill);
    }
  }
  if (crafts > 2) data->BanSkill(Skill::Manual);
  data->FixSkillData();
  auto list = Skills::make();
  // Scanning by number gives the list a fixed order, which the later draws by index depend on.
  // Skills numbered after DanQi are left out. The result can be empty.
  for (int skill = 0; skill <= int(Skill::DanQi); ++skill) {
    if (data->GetSkill(Skill(skill)) && !data->IsBanSkill(Skill(skill))) list.Add(Skill(skill));
  }
  return list;
}

// Leaves data unchanged and returns the sums for the caller to apply: null for an empty list, an
// empty table if all its skills are banned. spreadPoints takes its rate per point from data alone,
// so these increments raise that rate only once _AddSkillLevelByLove has applied them.
NpcRandomMechine::SkillCounts NpcRandomMechine::_RandomSkillLoveAdd(NpcSkillData* data, const Skills& list) {
  if (list.empty()) return nullptr;
  auto increments = SkillCounts::make();
  drawLoves(data, list, [&](Skill skill, int love) { increments[skill] += love; });
  return increments;
}

void NpcRandomMechine::_AddSkillLevelByLove(NpcSkillData* data, const Skills&, const SkillCounts& increments) {
  for (auto& [skill, love] : increments) data->AddSkillLove(skill, love);
  loveFights(data);
}

void NpcRandomMechine::_AddFiveBaseRandomly(Npc* npc, bool skipSetValue) {
  NpcBaseProperty* base = npc->PropertyMgr->BaseData;
  for (int n = World::RandomRange(5, 11); n > 0; --n) {
    auto kind = Base(World::RandomRange(0, 5));
    // The kind is drawn before this test, so skipSetValue uses the same random numbers. A point
    // that falls on a value of 10 or more is lost, not drawn again.
    if (!skipSetValue && base->GetValue(kind) < 10) base->AddBaseAddion(kind, 1);
  }
}

void NpcRandomMechine::_PresetFiveBase(Npc* npc, int value) {
  for (int kind = 0; kind < 5; ++kind) npc->PropertyMgr->BaseData->SetBaseValue(Base(kind), float(value));
}

void NpcRandomMechine::_AddSkillRandomly(Npc* npc, RaceDef* race, const Skills& list, const SkillCounts& increments,
                                         int forceSkillLevel) {
  float quickness = npc->GetProperty("IntelligenceSkillEXPConstant") +
                    World::SafeGetWeatherProperty(g_emMapProperty::IntelligenceSkillEXPConstant);
  float years = std::min(npc->get_Age(), 40.f);
  float perYear = race->YearSkillPoint == UNSET ? 0 : race->YearSkillPoint;
  // Age stops counting at 40. With 2 points a year, age 20 and a quickness of 1 this gives 2 * 20
  // + 45 = 85 points; at 40 or older it gives 125. spreadPoints then caps them at MostMade.
  int points = int(std::floor((perYear * years + 45) * quickness));
  spreadPoints(npc->PropertyMgr->SkillData, list, increments, points, forceSkillLevel);
}

void NpcRandomMechine::MakeA2HNpcFiveBase(Npc* npc, Npc* from) {
  for (int kind = 0; kind < 5; ++kind)
    npc->PropertyMgr->BaseData->SetBaseValue(Base(kind), from->PropertyMgr->BaseData->GetValue(Base(kind)));
}

// skillcount is the number of points to spread, not of skills. Loves go straight into data before
// spreadPoints reads them, which is why it gets null for increments; the -1 selects levels by
// points.
void NpcRandomMechine::MakeA2HNpcSkill(Npc* npc, int skillcount) {
  NpcSkillData* data = npc->PropertyMgr->SkillData;
  Skills list = _PremakeSkill(npc);
  if (!list.empty()) drawLoves(data, list, [&](Skill skill, int love) { data->AddSkillLove(skill, love); });
  loveFights(data);
  spreadPoints(data, list, nullptr, skillcount, -1);
}

}  // namespace Tolvaran
