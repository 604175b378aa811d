#include "fight/might.h"

#include "defs/enums/equip_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "fight/enums/fabao_p.h"
#include "fight/enums/skill_type.h"
#include "fight/fabao_data.h"
#include "fight/npc_fight_driver.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "things/item_thing.h"
#include "things/things_bag.h"

namespace Tolvaran {

namespace {

constexpr float Flesh = 30;  // what a healthy body bears without ling
constexpr float Flight = 3;  // seconds that a treasure is on its way between two strikes

// A great beast has neither weapon nor treasure. What its deeds do on average, also those of its later stages.
float deedsOf(Npc& beast) {
  constexpr float DeedSeconds = 4;  // from one to the next
  auto driver = beast.GetStep<NpcFightDriver>();
  float harm = 0, chances = 0;
  for (auto& stage : driver && driver->def ? driver->def->Stages : nullptr)
    for (auto& deed : stage->Skills)
      if (deed->Type == SkillType::Normal) {
        harm += deed->Rate * deed->fParam1;
        chances += deed->Rate;
      }
  return chances > 0 ? harm / chances / DeedSeconds : 0;
}

float blowsOf(Npc& npc) {
  if (npc.get_IsBoss()) return deedsOf(npc);
  ItemThing* weapon = npc.Equip ? npc.Equip->GetWeapon() : nullptr;
  auto equip = weapon && weapon->def->Item ? weapon->def->Item->Equip.get() : nullptr;
  if (!equip) return 0;
  return blowOf(npc, *weapon) * std::clamp(equip->AttackSpeed, 0.1f, 2.f) *
         std::max(npc.GetProperty("NpcFight_BaseHitChance"), 0.3f);
}

float strikesOf(Npc& npc, ItemThing* treasure) {
  if (!treasure || !treasure->Fabao) return 0;
  auto& fabao = *treasure->Fabao;
  // One that is out draws new ling from its owner, and strikes again. At rest it has to be filled before it can fly.
  if (treasure->get_LingV() <= 0 && !fabao.get_IsFighting()) return 0;
  float wait = fabao.GetProperty(g_emFaBaoP::AttackRate) * (1 + npc.GetProperty("NpcFight_FabaoCoolDownAddP"));
  return fabao.GetProperty(g_emFaBaoP::AttackPower) * (1 + npc.GetProperty("NpcFight_FabaoPowerAddP")) /
         (std::max(wait, 0.f) + Flight);
}

}  // namespace

float blowOf(Npc& npc, ItemThing& weapon, float luck) {
  if (npc.get_IsEliteEnemy()) return npc.GetProperty("YaoShou_BaseAttack");
  const float quality = weapon.GetQualityEquipValue(false), rate = weapon.get_Rate() * 0.1f;
  return luck * weapon.def->Item->Equip->Damage * (quality * rate + 1);
}

Might& Might::operator+=(const Might& other) {
  endures += other.endures;
  strikes += other.strikes;
  flying += other.flying;
  recovers += other.recovers;
  return *this;
}

Might mightOf(Npc& npc) {
  const bool body = npc.get_GongKind() == g_emGongKind::Body;
  Might might;
  might.endures = Flesh * npc.get_HealthValue() +
                  (body ? npc.get_ZhenQi() : std::max(npc.get_LingV(), 0.f) * npc.get_ShieldConversion());
  if (!body) might.recovers = std::max(npc.DynamicLing, 0.f) * npc.get_ShieldConversion();
  if (npc.get_IsEliteEnemy() || npc.get_IsLingShou()) {  // they carry their treasures in the bag
    for (auto& item : npc.Bag ? npc.Bag->m_lisItems : List<Ref<ItemThing>>()) might.flying += strikesOf(npc, item);
  } else {
    for (auto slot : Npc::get_AtkFabaoEquipTypes()) might.flying += strikesOf(npc, npc.GetEquip(slot));
  }
  might.strikes = blowsOf(npc) + might.flying;
  return might;
}

float oddsOf(const Might& ours, const Might& theirs) {
  return ours.endures * ours.strikes / std::max(theirs.endures * theirs.strikes, 1.f);
}

}  // namespace Tolvaran
