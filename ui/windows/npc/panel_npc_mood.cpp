/*
 * Shows one person's mood as a slider and a list of causes. UpdateData rebuilds the list, weighs
 * stacked moods, and leaves their sum in listed_. OnUpdate then moves the slider and uses that sum
 * to work out the usual level underneath the causes, so the sum has to come from the same npc as
 * the live figures. A change of the moods comes in through the ModifierMood event, which runs
 * UpdateData again for the npc already held.
 */
#include "ui/windows/npc/panel_npc_mood.h"

#include "assets/tf_mgr.h"
#include "core/text/list_fix.h"
#include "core/text/unicode.h"
#include "defs/enums/gong_kind.h"
#include "game/enums/event.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/population/npc_defs.h"
#include "ui/bindings/UI_FavourSlider.h"
#include "ui/bindings/UI_FavourSlider2.h"
#include "ui/bindings/UI_InfoListItem.h"
#include "ui/bindings/UI_NpcInfoLable.h"

namespace Tolvaran {

constexpr float StrongMood = 10;

Panel_NpcMood::Panel_NpcMood(UI::InGame::UI_Panel_NpcMood* p) : Panel(p) {
  Panel->causes()->set_informationOnly(true);
  Panel->moodSlider()->m_Flag->set_visible(true);
  // The slider and its flag get the same maximum, so the felt mood and the mood aimed at can be
  // compared on one scale.
  Panel->moodSlider()->set_max(NpcMoodMgr::Highest);
  Panel->moodSlider()->m_Flag->set_max(NpcMoodMgr::Highest);
  follow(g_emEvent::ModifierMood, [this] { UpdateData(npc); });
}

void Panel_NpcMood::UpdateData(Npc* n) {
  npc = n;
  Panel->causes()->removeChildrenToPool();
  // The comparison gives 0 or 1, which serves as the page index: 1 for a god. OnUpdate reads it
  // back to decide whether to fill in the turmoil.
  Panel->m_Mode->set_selectedIndex(npc->get_GongKind() == g_emGongKind::God);
  if (!npc->get_MoodData()) return;
  auto merged = make<ListFix>();
  listed_ = 0;
  for (auto& [group, moods] : npc->get_MoodData()->MoodList)
    for (float weight = 1; auto& mood : moods) {
      // The weight starts at 1 for each group and shrinks or grows by the StackRatio of every mood
      // passed, so order within a group matters. Three moods worth 8 with ratio 0.5 count 8, 4 and
      // 2, together 14. A Stack of 0 still counts as one.
      const float value = weight * std::max(mood->Stack, 1) * mood->def->Value;
      merged->AddItem(mood->def->DisplayName, value, {}, mood);
      listed_ += value;
      weight *= mood->def->StackRatio;
    }
  merged->ItemDid([this](const Str& label, float value, const Str&, const List<Value>& moods) {
    auto row = addRow<UI::InGame::UI_InfoListItem>(Panel->causes());
    // Exactly 10 or -10 is already strong: -10 gives 3, 10 gives 4, and 9.9 gives 0.
    row->m_Mode->set_selectedIndex(value <= -StrongMood ? 3 : value >= StrongMood ? 4 : 0);
    const Str gap = TFMgr::Instance->get_SpaceConnectStr();
    row->set_title(formatText("{0}{3}{1}{2:N0}", label, plusSign(value >= 0), value, gap));
    row->set_name(label);
    // The tooltip holds its own copy of the list of moods, because the callback's argument is gone
    // by the time somebody points at the row.
    row->setTooltip([this, moods](UI::Element*, const Value&) { return GetTip(moods); });
  });
}

Str Panel_NpcMood::GetTip(const List<Value>& moods) const {
  Str text = "";
  for (auto& each : moods) {
    auto& mood = *as<NpcMood>(each.toObject());
    Str story = GameDefine::GetFixedStory(npc, mood.def->Desc, nullptr, mood.ExDesc);
    // Only moods with a duration have time left to tell. Each of these entries ends in a blank
    // line, which is why the end of the text is trimmed on return.
    if (mood.def->Duration > 0)
      text += Str(trimmed((story + tr("\n剩余: {0}", timeLeft(mood.def->Duration, mood.KeepTime))).sv())) + "\n\n";
    else
      text = story;
  }
  return withoutLastBreak(text);
}

void Panel_NpcMood::OnUpdate(float) {
  auto& mood = *npc->get_MoodData();
  auto& slider = *Panel->moodSlider();
  float felt = mood.RealMoodValue, aim = mood.get_CurMoodValue();
  slider.set_value(felt);
  slider.m_value->set_text(formatText("{0:N0}/{1}", felt, NpcMoodMgr::Highest));
  slider.m_Flag->set_value(aim);
  slider.set_tooltip(formatText("{0:N0}({1:N0})", felt, aim));
  slider.m_Dir->set_selectedIndex(aim < felt ? 1 : aim > felt ? 2 : 0);
  // Both are rounded before they are compared, so the sentence speaks of a change only when the
  // whole numbers differ. With 49.6 felt and 50.4 aimed at, it says the mood stays at 50, though
  // the arrow, which compares the exact values, points up.
  const float factor = npc->GetProperty("EmotionAmplificationFactor"), moved = std::round(aim) - std::round(felt);
  // The usual level is what remains of the aim without the amplified causes: an aim of 60 with
  // causes of 10 and a factor of 1.5 leaves 45. The factor is mentioned only when it isn't 1.
  Panel->m_sum->set_text(tr(moved > 0   ? "平常{0:N0}，算上下面各项{1}，正慢慢升到{2:N0}"
                            : moved < 0 ? "平常{0:N0}，算上下面各项{1}，正慢慢降到{2:N0}"
                                        : "平常{0:N0}，算上下面各项{1}，共{2:N0}",
                            aim - listed_ * factor, factor == 1 ? Str("") : tr("（{0:N2}倍）", factor), aim));
  if (Panel->m_Mode->get_selectedIndex() == 0) return;

  // From here on only gods are left. One complexity value picks both the word and its colour,
  // through two separate maps.
  float complexity = mood.get_MoodComplexity();
  Panel->turmoil()->set_text(GameDefine::GetValueByMap(GameDefine::MoodComplexity2Desc, complexity));
  Panel->turmoil()->m_title->set_color(
      GameDefine::GetRateColor(GameDefine::GetValueByMap(GameDefine::MoodComplexity2Rate, complexity)));
  Panel->turmoil()->set_tooltip(
      tr("心绪：{0:N0}"
         "\n所有情绪的绝对值相加，情绪的数量和程度都会提高心绪的复杂程度。心绪也受情绪放大系数影响。\n共五个层次：\n["
         "color=#FFFFFF]■[/color]心咆意哮\n[color=#00c400]■[/color]心猿意马\n[color=#0099cc]■[/"
         "color]心念芜杂\n[color=#F700FF]■[/color]心宁气静\n[color=#FF8B00]■[/color]心如止水",
         complexity));
}

}  // namespace Tolvaran

#include "ui/windows/npc/panel_npc_mood.inc"
