/*
 * Prepares a person's five base values and potential for a six-spoked chart and writes the
 * captions around it. Both methods keep the same order, base values at 0 to 4 and potential at 5,
 * so spokes and captions match. Potential has its own scale, hence its own conversion and its own
 * steps for the rating words.
 */
#include "ui/windows/menu/base_value_chart.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/define/game_define.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_TxtFive.h"

namespace Tolvaran {

static float baseValue(Npc& npc, int index) {
  return npc.PropertyMgr->BaseData->GetValue(g_emNpcBasePropertyType(index));
}

List<float> BaseValueChart::valuesOf(Npc& npc) {
  auto values = List<float>::make();
  // Dividing by 10 brings a base value of 10 to 1 on the chart.
  for (int i = 0; i < Spokes - 1; ++i) values.Add(baseValue(npc, i) / 10);
  values.Add(GameDefine::Potential2UiValue(npc.get_Practice()->get_Potential()));
  return values;
}

// Most people have 1 or 2 of each base value, and a potential of 4.
static Str rankOf(float value, bool potential) {
  const float steps[] = {potential ? 3.2f : 1, potential ? 4.6f : 3, potential ? 6.f : 5};
  const char* words[] = {"偏弱", "寻常", "出色", "罕见"};
  // Rounded to one decimal like the number in the caption, so word and number agree: 2.96 shows as
  // 3.0, upper_bound passes the steps 1 and 3, and index 2 gives 出色. A value equal to a step gets
  // the higher word.
  const float shown = std::round(value * 10) / 10;
  return TFMgr::Get(words[std::ranges::upper_bound(steps, shown) - steps]);
}

void BaseValueChart::label(UI::InGame::UI_FiveBaseShow& chart, Npc* npc) {
  const Str usual = TFMgr::Get("各项多为1到2，3起算出色，5起罕见，最高10。"),
            usualPotential = TFMgr::Get("潜力多在4上下，4.6起算出色，6起罕见。");
  if (npc) chart.set_tooltip(usual + "\n" + usualPotential);
  for (int i = 0; auto caption : {chart.caption1(), chart.caption2(), chart.caption3(), chart.caption4(),
                                  chart.caption5(), chart.caption6()}) {
    bool potential = i == Spokes - 1;
    Str name = potential ? TFMgr::Get("潜力") : GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i));
    Str tip = GameDefine::BasePDesc[i];
    // Without a person the caption keeps the bare name and the general description.
    if (npc) {
      auto& way = *npc->get_Practice();
      float value = potential ? way.get_Potential() : baseValue(*npc, i);
      tip = potential ? TFMgr::Get("{1}:{2:F2}\n(先天:{3:F2} 后天:{4:F2})\n{0}",
                                   {tip, name, value, way.get_PotentialBase(),
                                    npc->GetProperty("PotentialOfBasepracticeAddValue")})
                      : TFMgr::Get("{1}:{2:F2}\n{0}", {tip, name, value});
      tip += "\n" + (potential ? usualPotential : usual);
      if (!potential && value == 0) tip += "\n" + TFMgr::Get("为0时，装备与效果的百分比加不上去。");
      const Str rank = rankOf(value, potential);
      // Potential has a scale of its own: beside the others its number would contradict its word.
      name = potential ? formatText("{0}\n{1}", name, rank) : formatText("{0}\n{1:F1} {2}", name, value, rank);
    }
    caption->set_text(name);
    caption->set_tooltip(tip);
    ++i;
  }
}

}  // namespace Tolvaran
