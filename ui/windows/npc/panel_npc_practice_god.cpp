// The page of one who cultivates as a god.
#include "defs/enums/gong_kind.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_BntNickItem.h"
#include "ui/bindings/UI_MindStateBall_God.h"
#include "ui/bindings/UI_Obj_MindStateLevel.h"
#include "ui/bindings/UI_PracticeSpeedItem.h"
#include "ui/bindings/UI_SpeedItem.h"
#include "ui/bindings/UI_godcity_objnumber.h"
#include "ui/windows/gods/god_mind.h"
#include "ui/windows/npc/panel_npc_practice.h"

namespace Tolvaran {

using namespace UI::InGame;

// Fills the page from one reading of the god's state. GodMind works out value, level and reached
// once, so the ball and its tooltip agree.
void Panel_NpcPractice::showGodhood(GodPractice& god) {
  auto& ui = *Panel;
  const GodMind mind(god);
  // Each level spans 100 on the ball, which shows the progress inside the level: 250.7 at level 2
  // gives 250 - 200 = 50.
  ui.godMindBall()->set_value(std::floor(mind.value) - 100 * float(mind.level));
  ui.godMindBall()->m_Level->set_selectedIndex(mind.level);
  ui.godMindBall()->m_RealLevel->set_selectedIndex(mind.reached);
  ui.godMindBall()->levelMark()->m_RealLevel->set_selectedIndex(mind.level);
  ui.godMindBall()->m_value->set_text(formatText("{0:N0}", mind.value));
  ui.godMindBall()->set_tooltip(
      mind.tip(tr("心境：{0:N0}/{1:N0}\n层次：{2}{3}\n趋势：{5}{4:F2}/"
                  "天\n\t({6})\n突破条件：{7}\n突破进度：{8:P2}({9:N1}/{10:N1})\n\n"
                  "心境会大幅度影响修炼相关行为的效率和成功率。只有足够强大的心境才能驾驭信徒的祈祷之念。")));

  // Until some GodCityArea exists the limit on people is the fixed PeopleWithoutCity, and the
  // tooltip speaks of followers instead of the realm's people.
  const bool founded = god.GodCityArea >= 1;
  ui.godPeople()->set_title(
      formatText("{0}/{1}", god.Population, founded ? god.get_MaxPopulation() : GodPractice::PeopleWithoutCity));
  ui.godPeople()->set_tooltip(founded ? tr("神民数量\n神国中拥有的神民数量。")
                                      : tr("信徒数量\n靠行走天下获得。在开辟神国之前，你最多只能拥有1000个信徒。"));
  ui.godFaith()->set_title(formatText("{0:N0}", god.Faith));
  ui.godStage()->set_title(
      GameDefine::GetGongStageLevelTxt(npc->get_Practice()->get_GongStateLevel(), g_emGongKind::God));

  // Item and gauge take the same page, held within 0 to 10, so an extreme factor can't ask for one
  // beyond that.
  auto rate = [](UI_PracticeSpeedItem* item, int page) {
    item->m_Mode->set_selectedIndex(std::clamp(page, 0, 10));
    item->gauge()->m_Mode->set_selectedIndex(std::clamp(page, 0, 10));
  };
  const float complexity = npc->get_MoodData() ? npc->get_MoodData()->get_MoodComplexity() : 0;
  rate(ui.godMindFactor(), 5);
  // The higher the GodPower need value, the lower the page: 35 gives 10 - int(3.5) = 7, and 100
  // gives 0.
  rate(ui.humanityFactor(), 10 - int(npc->Needs->GetNeedValue(g_emNeedType::GodPower) / 10));
  rate(ui.turmoilFactor(),
       5 + int(GameDefine::GetValueByMap(GameDefine::MoodComplexity2PracticeEffect, complexity)[1]));
  rate(ui.relicFactor(), god.GetGodFabaoRate() - 1);
}

void Panel_NpcPractice::showTrialsOfFaith(GodPractice& god, bool obeys) {
  const bool free = obeys && !npc->CheckCommandSingle("BrokenNeck", false);
  auto show = [&](UI_BntNickItem& button, bool due, float seconds, const Str& tip) {
    // Must come first: the countdown and the beckoning below read the greyed state back from the
    // button.
    button.set_greyed(!free || !due);
    button.set_tooltip(formatText(tip, god.FaithJieCount));
    button.m_ColdDown->set_text(button.get_greyed() || seconds < 1 ? Str("") : tr("{0:N0}秒", seconds));
    beckon(button, !button.get_greyed());
  };
  NpcPractice& practice = *npc->get_Practice();
  // Due while the timer has at least a second left, and that time is what the button counts down.
  show(*Panel->m_xinyangtianjie, god.FaithJieColdDown >= 1, god.FaithJieColdDown,
       tr("因神国中神民怨念累积到100%而产生的信仰天劫。如果度过，则使怨念清零，如若失败，则灰飞烟灭。\n已渡信仰天劫：{"
          "0}次"));
  show(*Panel->m_xinyangfeishen, god.FeishengJieColdDown >= 1, god.FeishengJieColdDown,
       tr("因神性圆满而产生的信仰天劫。如果度过，则留下遗蜕神化飞升，如若失败，则灰飞烟灭。\n已渡信仰天劫：{0}次"));
  // No timer runs for this one, so 0 seconds keeps the countdown blank. HasObsessionMind gives -1
  // when there is no obsession to face.
  show(*Panel->m_xinyangzhinian,
       practice.get_GongStateLevel() >= g_emGongStageLevel::God && practice.HasObsessionMind() != -1, 0,
       tr("修为到达圆满境后，可直面自身执念而引动信仰天劫。如果度过，则斩却执念，于神国中开辟一块新区域，如若失败，则灰"
          "飞烟灭。"
          "\n已渡信仰天劫：{0}次"));
}

}  // namespace Tolvaran
