/*
 * Fills small widgets that describe a person: a chart with captions, a skill bar, and tags for
 * stories and traits. drawChart keeps its drawing in the chart's data and only updates it later,
 * while labelChart writes names and numbers into the captions. TraitTags gathers an entry for each
 * tag it adds, and explainAs hands these on.
 */
#include "ui/windows/regions/person_card.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/gong_kind.h"
#include "game/define/game_define.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "ui/bindings/UI_CSFItem.h"
#include "ui/bindings/UI_CSFItemBtn.h"
#include "ui/bindings/UI_TxtFive.h"
#include "ui/framework/starof_david.h"
#include "ui/windows/menu/base_value_chart.h"

namespace Tolvaran {

using namespace UI::InGame;

void drawChart(UI_FiveBaseShow& chart, const List<float>& values, float whole, Color colour) {
  auto spokes = List<float>::make();
  // A value of 5 with a whole of 10 gives a spoke of 0.5, so whole must not be zero.
  for (float value : values) spokes.Add(value / whole);
  // The drawing is made on the first call only; a different colour passed later has no effect.
  if (!chart.get_data().toObject()) chart.set_data(StarofDavid::NewView(chart.m_FiveBase, colour));
  as<StarofDavid>(chart.get_data().toObject())->UpdateData(spokes);
}

void labelChart(UI_FiveBaseShow& chart, const List<float>& values) {
  // The names have to be fresh, because the loop reads each from its caption and then adds the
  // value. On a second call the old number would otherwise pass for part of the name.
  BaseValueChart::label(chart, nullptr);
  for (int i = 0; auto caption : {chart.caption1(), chart.caption2(), chart.caption3(), chart.caption4(),
                                  chart.caption5(), chart.caption6()}) {
    // Fewer values than captions leave the remaining captions with their bare names.
    if (i >= values.Count()) break;
    Str name = caption->get_text();
    caption->set_tooltip(formatText("{1}:{2:F2}\n{0}", GameDefine::BasePDesc[i], name, values[i]));
    caption->set_text(formatText("{0}\n{1:F1}", name, values[i]));
    ++i;
  }
}

UI_SkillProgressBarMini* addSkill(UI::ListView& list, g_emNpcSkillType skill, int level, const Str& tip) {
  auto bar = as<UI_SkillProgressBarMini>(list.addItemFromPool());
  bar->m_text->set_text(GameDefine::GetSkillName(skill, false, g_emGongKind::Dao));
  bar->m_icon->set_url(GameDefine::GetSkillIcon(skill, false, g_emGongKind::Dao));
  bar->m_levelb->set_text(std::to_string(level));
  bar->set_tooltip(tip);
  return bar;
}

// Empties the list at once, so tags that an earlier TraitTags put there are gone.
TraitTags::TraitTags(UI::ListView& list) : list_(list) { list.removeChildrenToPool(); }

void TraitTags::add(const Str& name, const Str& description) {
  auto tag = as<UI_CSFItem>(list_.addItemFromPool());
  tag->m_add->set_text(name);
  drawBtns.Add(new DrawEntryBtnInfo(tag, name, description, 0));
}

void TraitTags::addTraitsOf(Npc& npc) {
  // Traits with HideInUI above 0 get no tag, and the description is worked out for this very
  // person.
  for (auto& trait : npc.PropertyMgr->FeatureList)
    if (trait && trait->HideInUI <= 0) add(trait->DisplayName, GameDefine::GetFixedStory(&npc, trait->Desc));
}

}  // namespace Tolvaran
