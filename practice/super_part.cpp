/*
 * Works out the values, waiting time, cost and target of a body part used as a weapon. A fire time
 * that is still running changes both the wait and the cost.
 */
#include "practice/super_part.h"

#include "core/random/weight_random.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/population/body_def.h"
#include "practice/practice_mgr.h"

namespace Tolvaran {

using Property = g_emBodyPractice_Property;

float SuperPart::GetValue(Property pname, Npc* me) const {
  PropertyExData* data = Level == 0 ? nullptr : GetExData(pname);
  if (!data) return 0;
  // With basev 10, b 20, basep 0.5, addp 0.1 and addv 3, this gives 3 + (10 + 30) * 1.1 = 47.
  float v = data->addv + (data->basev + data->b * (1 + data->basep)) * (1 + data->addp);
  // The range relies on the order of the enum. The person's own bonuses come before the caps
  // below, so they can't lift a rate past them.
  if (me && pname >= Property::AtkPower && pname <= Property::CatchFabao) {
    const Str name = Str(enumOf<Property>()->nameOf(int(pname)));
    v = (v + me->GetProperty("BodyPractice_SuperPartAddv_" + name)) *
        (1 + me->GetProperty("BodyPractice_SuperPartAddp_" + name));
  }
  bool rate = pname == Property::AtkRate || pname == Property::DefRate || pname == Property::CatchFabao;
  return pname == Property::ArmorPenetration ? std::min(v, 0.75f) : rate ? std::min(v, 0.95f) : v;
}

// Negative once the time has run out, so callers ask whether it is above 0.
float SuperPart::GetFireTime() const { return FireTo == 0 ? 0 : FireTo - World::Instance->get_TolSecond(); }

Vec2 SuperPart::GetCD() const {
  float cd = GetFireTime() > 0 ? GameDefine::ATTACKSUPERPARTFIRECD : GameDefine::ATTACKSUPERPARTCD;
  float passed = (World::Instance->get_TolSecond() - LastCast) / cd;
  // After 4 of 10 seconds, a share of 0.6 and 6 seconds are left. A last cast that lies ahead of
  // the clock counts as the full wait.
  float share = passed < 0 ? 1 : 1 - std::min(passed, 1.f);
  return {share, cd * share};
}

float SuperPart::GetCastCost(Npc* me) const {
  return GetFireTime() > 0 ? 0 : 2 * GetValue(Property::FightCost, me) + GameDefine::ATTACKSUPERPART_BASECOST;
}

Str SuperPart::RandomPart(Npc* me) const {
  auto parts = List<Ref<NpcBodyPart>>::make();
  for (auto& part : PracticeMgr::Instance->GetBPSuperPartDef(Name)->Parts) {
    NpcBodyPart* data = me->get_BodyData()->GetPart(part->Name);
    if (data && data->Integrity > 0 && data->GetWeight() > 0) parts.Add(data);
  }
  auto all = [](auto&) { return true; };
  auto part = WeightRander::Random(parts, all, 0, [](auto& part) { return part->GetWeight(); });
  // Without a part that is whole enough and has weight, the name is empty.
  return part ? part->def->Name : Str();
}

}  // namespace Tolvaran

#include "practice/super_part.inc"
