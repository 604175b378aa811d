// What somebody's treasures, or secret bodies, come to in a fight.
#include "fight/enums/fabao_p.h"
#include "fight/fabao_data.h"
#include "practice/body_practice.h"
#include "practice/enums/body_practice_property.h"
#include "practice/enums/super_part_equpt_kind.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "ui/windows/npc/panel_npc_practice.h"

namespace Tolvaran {

namespace {

struct Row {
  const char *name, *ofBeast, *format;
};
constexpr Row Rows[] = {{"法宝战斗强度:", "内丹战斗强度:", "{0:N0}"},
                        {"法宝灵气容量:", "内丹灵气容量:", "{0:N0}"},
                        {"法宝回灵速度:", "内丹回灵速度:", "{0:F1}/秒"},
                        {"法宝攻击间隔:", "内丹攻击间隔:", "{0:F1}秒"},
                        {"法宝飞行速度:", "内丹飞行速度:", "{0:F0}米/秒"},
                        {"法宝转弯速度:", "内丹转弯速度:", "{0:F0}度/秒"},
                        {"术法伤害加成:", nullptr, "{0:P1}"},
                        {"术法冷却缩短:", nullptr, "{0:P1}"},
                        {"术法消耗加成:", nullptr, "{0:P1}"},
                        {"护盾强度:", nullptr, "{0:N2}点/灵气"}};
// Rows 0 to 2, 3 to 5 and 6 to 9. These indexes are the same i that GetFabaoValue switches on, so
// moving a row means moving its case and these limits as well.
constexpr int FirstAverage = 3, FirstOwn = 6;  // sums come first, then averages, then the person's own values
constexpr float MostDodge = 0.95f;

// What comes to nothing stands back, so that one sees what counts.
void addLine(UI::ListView* list, const Str& title, const Str& tip, float value) {
  constexpr float Pale = 0.45f;
  auto line = list->addItemFromPool();
  line->set_text(title);
  line->set_tooltip(tip);
  line->set_alpha(value == 0 ? Pale : 1);
}

// A LingShou's treasures come from its bag. Anybody else's come from the attack slots, passing
// over empty slots and items without Fabao; without Equip the list is empty.
List<Ref<ItemThing>> treasuresOf(Npc& npc) {
  if (npc.get_IsLingShou()) return npc.Bag->AllLingShouFabaoItem();
  auto treasures = List<Ref<ItemThing>>::make();
  for (auto slot : GameDefine::get_AtkFabaoEquipTypes())
    if (auto item = npc.Equip ? npc.GetEquip(slot) : nullptr; item && item->Fabao) treasures.Add(item);
  return treasures;
}

}  // namespace

// Without a treasure the first six rows give 0, and this early return keeps raised from reading
// through null. The later rows then read the person's plain properties, where a treasure would
// have its own final value asked for instead.
float Panel_NpcPractice::GetFabaoValue(ItemThing* fabao, int i, Npc* npc) {
  if (!fabao && i < FirstOwn) return 0;
  auto own = [&](const char* name) {
    return fabao ? fabao->Fabao->GetNpcPropertyFinalValue(npc, name, true) : npc->GetProperty(name);
  };
  // The person's bonus is a fraction on top of the treasure's value: 200 with a bonus of 0.25
  // gives 200 * 1.25 = 250.
  auto raised = [&](g_emFaBaoP property, const char* by) {
    return fabao->Fabao->GetProperty(property) * (1 + own(by));
  };
  switch (i) {
    case 0: return raised(g_emFaBaoP::AttackPower, "NpcFight_FabaoPowerAddP");
    case 1: return fabao->get_MaxLing();
    case 2: return raised(g_emFaBaoP::LingRecover, "NpcFight_FabaoLingRecoverAddP");
    case 3: return raised(g_emFaBaoP::AttackRate, "NpcFight_FabaoCoolDownAddP");
    case 4: return raised(g_emFaBaoP::FlySpeed, "NpcFight_FabaoFlySpeedAddP");
    case 5: return raised(g_emFaBaoP::RotSpeed, "NpcFight_FabaoTurnSpeedAddP");
    case 6: return own("NpcFight_SpellPowerAddP");
    case 7: return own("NpcFight_SpellCoolDownAddP");
    case 8: return own("NpcFight_SpellLingCostAddP");
    case 9:
      // The equipment's share is flat and isn't raised by the percentage: a rate of 2, a bonus of
      // 0.5 and 1 from equipment give 2 * 1.5 + 1 = 4.
      return own("NpcFight_ShieldConversionRate") * (1 + own("NpcFight_ShieldConversionRateAddP")) +
             own("NpcFight_ShieldConversionEquipAdd");
    default: return 0;
  }
}

void Panel_NpcPractice::showTreasureSummary() {
  auto treasures = treasuresOf(*npc);
  Panel->m_FightPs->removeChildrenToPool();
  for (int i = 0; i < int(std::size(Rows)); ++i) {
    auto& row = Rows[i];
    Str name = tr(npc->get_IsLingShou() && row.ofBeast ? row.ofBeast : row.name), each = "";
    float value = GetFabaoValue(nullptr, i, npc);
    if (i < FirstOwn)
      for (auto& treasure : treasures) {
        float part = GetFabaoValue(treasure, i, npc);
        // Dividing each part gives the mean as the loop ends: intervals of 1 and 3 add 0.5 and 1.5
        // to make 2. The count can't be 0 in here, since the loop needs a treasure to run.
        value += i < FirstAverage ? part : part / treasures.Count();
        each += formatText("\n\t{0}:{1}", treasure->GetName(), tr(row.format, part));
      }
    if (i < FirstOwn && treasures.empty()) each = "\n" + tr(row.format, value);
    Str title = name + tr(row.format, value);
    addLine(Panel->m_FightPs, title, each.empty() ? title : Str(name + each), value);
  }
}

void Panel_NpcPractice::UpdateBodyPracticePs() {
  using Property = g_emBodyPractice_Property;
  using Kind = g_emSuperPartEquptKind;
  auto& body = *npc->get_Practice()->BodyPracticeData;
  auto list = Panel->m_FightPs_body;
  list->removeChildrenToPool();
  // Walks the enum by number, so the properties from AtkPower to RecoverQi must stay next to each
  // other, with those averaged before FightCost and the totals from it on.
  for (int i = int(Property::AtkPower); i <= int(Property::RecoverQi); ++i) {
    auto property = Property(i);
    bool total = property >= Property::FightCost;
    // An average looks at parts of one kind: Defense for DefPower and DefRate, Attack for the
    // others. Totals take in every kind and ignore this.
    Kind source = property == Property::DefPower || property == Property::DefRate ? Kind::Defense : Kind::Attack;
    const char* format = total                            ? "{0}: {1:F2}/秒\n"
                         : property <= Property::DefPower ? "{0}: {1:F2}\n"
                                                          : "{0}: {1:P4}\n";
    Str each = "";
    float sum = 0, count = 0;
    for (auto& [kind, names] : body.EquptSuperParts)
      for (auto& name : names) {
        if (name.empty() || name.sv().starts_with("_L_") || (!total && kind != source)) continue;
        SuperPart* part = body.GetSuperPartData(name);
        float value = part->GetValue(property, total ? nullptr : npc.get());
        if (!total || value != 0) each += tr(format, part->DisName, value);
        sum += value, ++count;
      }
    // For totals the sum over the parts isn't used: the body gives its own figure for recovery or
    // cost, and the parts serve the tooltip alone.
    float value = !total                            ? share(sum, count)
                  : property == Property::RecoverQi ? body.get_RecoverZhenQi()
                                                    : body.GetZhenQiCost();
    addLine(list, formatText(TFMgr::Get(GameDefine::BPPropertyName.get(property)), value),
            formatText("{2}\n{0}\n--\n{1}", TFMgr::Get(GameDefine::BPPropertyDesc.get(property)), each,
                       tr(total ? "(总值)" : "(平均值)")),
            value);
  }
  // A chance of 1.2 is shown as 0.95, while one under the cap stays as it is.
  const float dodge = std::min(npc->GetProperty("NpcFight_BaseDodgeChance"), MostDodge);
  addLine(list, tr("全局闪避：{0:P2}", dodge), tr("躲闪率：炼体者直接躲避攻击的几率。"), dodge);
  const float strength = npc->GetProperty("BodyPratice_BodyStrong");
  addLine(list, tr("身体强度：{0:F2}", strength), tr("身体强度：炼体者身躯的综合强度，决定炼体者承受伤害的能力。"),
          strength);
}

}  // namespace Tolvaran
