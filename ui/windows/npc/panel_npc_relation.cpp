/*
 * Lists the reasons for one person's favour towards another and keeps a slider at its present
 * value. UpdateData stores the pair and builds the rows, merging labels into shared lines; a row
 * calls GetTip when its tooltip is asked for. OnUpdate refreshes the slider and the sum but not
 * the rows, which change through UpdateData, also triggered by the ModifierFavour event. The data
 * is looked up through relation(), which is null unless both people are set.
 */
#include "ui/windows/npc/panel_npc_relation.h"

#include "core/text/list_fix.h"
#include "game/enums/event.h"
#include "npc/mind/npc_relation.h"
#include "npc/population/npc_defs.h"
#include "ui/bindings/UI_FavourSlider.h"
#include "ui/bindings/UI_NpcInfoListItem.h"

namespace Tolvaran {

constexpr float DriftASecond = 0.0033f;

static FavourLable& labelOf(const Value& data) { return *as<FavourLable>(data.toObject()); }

Panel_NpcRelation::Panel_NpcRelation(UI::InGame::UI_Panel_NpcFavour* p) : Panel(p) {
  Panel->causes()->set_informationOnly(true);
  Panel->regardSlider()->set_max(Span);
  follow(g_emEvent::ModifierFavour, [this] { UpdateData(npc, him); });
}

NpcRelationData* Panel_NpcRelation::relation() const {
  return npc && him ? npc->get_RelationData()->GetRelationData(him) : nullptr;
}

void Panel_NpcRelation::UpdateData(Npc* me, Npc* h) {
  npc = me;
  him = h;
  Panel->causes()->removeChildrenToPool();
  auto known = relation();
  if (!known) return;
  auto merged = make<ListFix>();
  for (auto& [name, labels] : known->FavourLables)
    for (auto& label : labels) {
      // The definition in force depends on the present favour, so a label's words and value can
      // differ from those of its own def.
      auto def = label->def->GetRealDef(known->get_Value());
      merged->AddItem(GameDefine::GetFixedStory(npc, def->DisplayName, him, label->ExTxt), def->Value, {}, label);
    }
  auto show = [&](const Str& title, float value, const Str&, const List<Value>& labels) {
    auto row = addRow<UI::InGame::UI_NpcInfoListItem>(Panel->causes());
    row->set_text(GameDefine::BindUBBColor(Str(value < 0 ? "#b3261e" : "#2f7d4f"),
                                           formatText("{0} {1}{2}", title, plusSign(value > 0), value)));
    // Merged labels share one row, and the first of them decides whether it is marked as lasting:
    // a Duration of 0 or less.
    row->m_Mode->set_selectedIndex(labelOf(labels[0]).def->Duration <= 0);
    row->setTooltip([this, labels](UI::Element*, const Value&) { return GetTip(labels); });
  };
  merged->ItemDid(show,
                  [](ListFixItem* item) { return item->value <= labelOf(item->datas[0]).def->Duration ? -1.f : 0.f; });
}

Str Panel_NpcRelation::GetTip(const List<Value>& labels) const {
  auto known = relation();
  if (known) known->tellAges();
  Str text = "";
  for (auto& each : labels) {
    auto& label = labelOf(each);
    if (!text.empty()) text += "\n--\n";
    text +=
        GameDefine::GetFixedStory(npc, label.def->GetRealDef(known ? known->get_Value() : 0)->Desc, him, label.ExTxt);
    if (label.def->Duration > 0) text += tr("\n剩余:{0}", timeLeft(label.def->Duration, label.KeepTime));
  }
  return text;
}

void Panel_NpcRelation::OnUpdate(float) {
  auto known = relation();
  float value = known ? known->get_Value() : 0, drift = known ? known->CurValue : 0;
  auto& slider = *Panel->regardSlider();
  slider.set_visible(bool(him));
  // Moves -100 to 100 onto the slider's 0 to 200: a favour of -40 stands at 60.
  slider.set_value(Span / 2 + value);
  slider.m_value->set_text(formatText("{0:N0}", value));
  slider.set_tooltip(formatText("{0:N1}({1:N2}/s)", value, drift * DriftASecond));
  slider.m_Dir->set_selectedIndex(drift < 0 ? 1 : drift > 0 ? 2 : 0);
  Panel->m_sum->set_visible(known && !known->FavourLables.empty());
  if (!known) return;
  // Rounded first so that the two parts add up to the favour as displayed: 37.6 with 30 lasting
  // gives 38 - 30 = 8.
  const float lasting = known->AddValue, grown = std::round(value) - lasting;
  Str sum =
      tr("粗体的长久，共{0}{1:N0}；日积月累{2}{3:N0}", plusSign(lasting >= 0), lasting, plusSign(grown >= 0), grown);
  if (drift != 0) sum += tr(drift > 0 ? "\n其余会淡忘，眼下正让好感上升" : "\n其余会淡忘，眼下正让好感下降");
  Panel->m_sum->set_text(sum);
}

}  // namespace Tolvaran

#include "ui/windows/npc/panel_npc_relation.inc"
