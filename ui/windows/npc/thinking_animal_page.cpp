/*
 * Fills the cultivation panel for a thinking animal, lets the player fuse three aggregates into a
 * final node, and starts the job that opens its mind. OnUpdate_Ys is the way in: it keeps the
 * animal, redraws the lists when their counts or the animal's state differ from those last shown,
 * and refreshes the essence bar and the button. Clicks on cards change selectedAgg, from which
 * both card lists and the confirm button are drawn, so showAggregates follows such a change. A
 * confirmed fusion alters the animal's A2H, and the next update notices the new number of final
 * nodes.
 */
#include "ui/windows/npc/thinking_animal_page.h"

#include "core/text/string_util.h"
#include "defs/most_made.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_time.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/player_news.h"
#include "ui/bindings/UI_A2HFNode.h"
#include "ui/bindings/UI_BntNickItem.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_TipContext2.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/npc/npc_page.h"
#include "ui/windows/npc/thought_cards.h"
#include "ui/windows/npc/wnd_a2h_create_agg.h"
#include "ui/windows/prompt.h"
#include "uikit/root.h"
#include "uikit/scroll_pane.h"
#include "uikit/tweens.h"
#include "work/job_npc_engine.h"
#include "work/jobs/evolution_jobs.h"
#include "work/jobs/new_job.h"

namespace Tolvaran {

using namespace UI::InGame;
using Mgr = HumanoidEvolutionMgr;

namespace {

// Used as page numbers of a card's m_state, so the order must match the card. Placed marks a card
// in the list of aggregates that is also in selectedAgg.
enum CardState { Filled, Vacant, Placed };
constexpr float AwakeningTime = 100;

// The index found here is both the place in selectedAgg and the page of m_type, so the order must
// stay scene, target, emotion. Another Combine gives a negative place, which ClickOnAgg ignores.
int placeOf(ThinkAggregate& aggregate) {
  return List<Str>{Mgr::AGG_SCENE, Mgr::AGG_TARGET, Mgr::AGG_EMOTION}.IndexOf(aggregate.Combine);
}

// Draws the eye to it.
void swell(UI::Element* element, float from) {
  // With the pivot in the middle it changes size about its centre. From 1.08 it starts 8% too
  // large and settles back to normal size.
  element->setPivot(0.5f, 0.5f);
  element->setScale(from, from);
  UI::Tweens::scale(element, {1, 1}, 0.4f);
}

}  // namespace

ThinkingAnimalPage::ThinkingAnimalPage(UI_NpcPracticePanel* panel) : Panel(panel) {
  auto& ui = *Panel;
  // The three nulls must be there from the start: places are read by index, and IsSelect3Agg takes
  // a list without null as complete.
  selectedAgg = {nullptr, nullptr, nullptr};
  fNodes = {ui.m_fnode0, ui.m_fnode1, ui.m_fnode2, ui.m_fnode3, ui.m_fnode4,
            ui.m_fnode5, ui.m_fnode6, ui.m_fnode7, ui.m_fnode8, ui.m_fnode9};
  for (int i = 0; i < Slots; ++i) {
    // ys_fnode_c is the number of filled slots and so the index of the first free one. With 3
    // filled, slot 3 opens the choice; with all 10 filled, no slot does.
    fNodes[i]->onClick().add([this, i] {
      if (i == ys_fnode_c) OpenFNodeCreate();
    });
    fNodes[i]->setTooltip([this, i](UI::Element*, Value) { return npc ? GetYsFNodeTip(i) : Str(); });
  }
  ui.m_showygthink->onClick().add([this] { Wnd_A2HCreateAgg::ShowNpc(npc); });
  ui.m_openmind->onClick().add(this, &ThinkingAnimalPage::ClickToHuman);
  ui.m_openmind->setTooltip([this](UI::Element*, Value) { return npc ? GetToHumanTip() : Str(); });
  ui.m_fnodeno->onClick().add(this, &ThinkingAnimalPage::HideFNodeCreate);
  ui.m_agg2fnode->closeButton()->onClick().add(this, &ThinkingAnimalPage::HideFNodeCreate);
  ui.m_fnodeyes->onClick().add(this, &ThinkingAnimalPage::ClickFNodeYes);

  ui.m_ysaggs->itemRenderer = [this](int i, UI::Element* entry) {
    auto card = as<UI_A2HAggCard>(entry);
    // The click handler keeps this Ref, so the aggregate stays alive even if the mind drops it
    // before the card is drawn again.
    Ref aggregate = mind().thinkAggregates[i];
    showAggregate(*card, *npc, aggregate);
    card->m_state->set_selectedIndex(selectedAgg.Contains(aggregate) ? Placed : Filled);
    card->onClick().set([this, aggregate] { ClickOnAgg(aggregate); });
  };
  ui.m_aggselect->itemRenderer = [this](int place, UI::Element* entry) {
    auto card = as<UI_A2HAggCard>(entry);
    // Must come before showAggregate, which reads this page to choose the hint for an empty place.
    card->m_type->set_selectedIndex(place);
    card->m_state->set_selectedIndex(selectedAgg[place] ? Filled : Vacant);
    showAggregate(*card, *npc, selectedAgg[place]);
    // A filled place hands its aggregate back, since ClickOnAgg takes out what is already chosen.
    // An empty one just points to the list to choose from.
    card->onClick().set(
        [this, place] { selectedAgg[place] ? ClickOnAgg(selectedAgg[place]) : swell(Panel->m_ysaggs, 1.08f); });
  };
}

// Needs npc to be set; handlers that may run after forget() test it first.
AnimalToHuman& ThinkingAnimalPage::mind() const { return *npc->A2H; }

void ThinkingAnimalPage::Ys_ResetPracticePanel() {
  Stage::Get().ShowMiniHelp("62");
  // No count equals -1, so the comparisons in OnUpdate_Ys see both lists as out of date.
  ys_aggs_c = ys_fnode_c = ys_a2h_s = -1;
  HideFNodeCreate();
  List<Str> lines;
  // One line for each allowed number of final nodes, up to MostMade lines: Min 3 and Max 5 tell of
  // 3, 4 and 5 nodes. Without a rule the text becomes empty.
  if (auto rule = Mgr::ruleOf(npc->RaceDefName))
    for (int n = rule->FinalNode->Min; n <= rule->FinalNode->Max && lines.Count() < MostMade; ++n)
      lines.Add(tr("[color=#FF0000]{0}[/color]个灵智碎片开启灵智，化形天劫在[color=#FF0000]{1}[/color]天后降临",
                   formatText("{0,2}", n), formatText("{0,4}", rule->FinalNode->GetThunderDay(n))));
  Panel->m_thunderrule->m_title->set_text(joinText("\n", lines));
}

void ThinkingAnimalPage::OnUpdate_Ys(Npc* animal) {
  auto& ui = *Panel;
  // The new animal is stored before the comparison, because the reset already reads npc. After
  // forget() the same animal counts as new again.
  if (std::exchange(npc, animal) != animal) Ys_ResetPracticePanel();
  HERaceInfoDef* race = Mgr::RaceInfos.GetDef(npc->RaceDefName);
  if (!race) return;
  // A race that needs no essence shows a full bar and avoids a division by zero. Otherwise 30 of
  // 120 fills a quarter.
  ui.m_yaojy->set_fillAmount(race->QiZhiVFullNeed > 0 ? mind().QiZhiPassTime / race->QiZhiVFullNeed : 1);
  // A change of state makes both lists stale even when their counts are equal, as a count can't
  // tell that one aggregate has replaced another.
  if (std::exchange(ys_a2h_s, mind().ConsiderS) != mind().ConsiderS) ys_aggs_c = ys_fnode_c = -1;
  if (ys_aggs_c != mind().thinkAggregates.Count()) showAggregates();
  // Capped just as showFinals stores it. Uncapped, 11 nodes would differ from the stored 10 on
  // every update and be redrawn each time.
  if (ys_fnode_c != std::min(mind().thinkFinals.Count(), Slots)) showFinals();
  bool thinking = mind().ConsiderS == AnimalToHuman::Considering;
  ui.m_thinkc->set_text(tr("思绪：{0}/{1}", thinking ? 0 : mind().thinkFrags.Count(), race->MaxThink));

  auto awakening = as<JobYsToHuman>(npc->JobEngine->get_CurJob());
  ui.m_openmind->set_greyed(Mgr::Instance->GetToHumanState(npc) != ToHumanState::Ready);
  // During the job the button fades in with the progress: at 0.25 it has a quarter of its opacity.
  ui.m_openmind->set_alpha(awakening ? awakening->get_Progress() : 1);
  ui.m_openminddesc->set_text(awakening ? tr("开启灵智\n{0:P0}", awakening->get_Progress()) : tr("开启\n灵智"));
}

void ThinkingAnimalPage::showAggregates() {
  for (auto& chosen : selectedAgg)
    if (!mind().thinkAggregates.Contains(chosen)) chosen = nullptr;  // forgotten meanwhile
  // Setting the number also serves to run the renderers again when it hasn't changed, as after a
  // click that only moves the choice.
  Panel->m_ysaggs->set_numItems(ys_aggs_c = mind().thinkAggregates.Count());
  Panel->m_aggselect->set_numItems(selectedAgg.Count());
  Panel->m_fnodeyes->set_greyed(!IsSelect3Agg());
}

void ThinkingAnimalPage::showFinals() {
  ys_fnode_c = std::min(mind().thinkFinals.Count(), Slots);
  for (int i = 0; i < Slots; ++i) {
    // With 3 nodes, slots 0 to 2 are jade, slot 3 offers to add one and the rest stay blank.
    fNodes[i]->m_add->set_selectedIndex(i == ys_fnode_c);
    fNodes[i]->set_title(tr(i < ys_fnode_c ? "灵" : ""));
    fNodes[i]->set_skin(i < ys_fnode_c ? "discjade" : "discpaper");
  }
}

Str ThinkingAnimalPage::GetYsFNodeTip(int slot) const {
  if (slot >= mind().thinkFinals.Count())
    return tr(slot == ys_fnode_c ? "灵智碎片，可通过一条理智，认知，感知类型的思绪合成。" : "");
  ThinkFinal* insight = mind().thinkFinals[slot];
  Str title =
      Mgr::Instance->GetFinalNodeThinkInfo(npc->RaceDefName, tr("灵智碎片：\n{2},{3},{4}\n"), insight, nullptr, false);
  return onDark(Mgr::Instance->GetAggListDesc(npc, insight->aggregates, title,
                                              mind().NoEffectFrag->GetNoEffectFrag(NoEffectFragT::FLAG_FNODE, slot)));
}

// --- Fusing three aggregates

// Puts it in its place, or takes it out again.
void ThinkingAnimalPage::ClickOnAgg(ThinkAggregate* aggregate) {
  if (mind().thinkFinals.Count() >= Slots) return Prompt::tip(tr("灵智碎片已满"));
  // Opening leaves selectedAgg alone, so the click that opens the choice also places its
  // aggregate.
  if (!Panel->m_selectfnode->get_visible()) OpenFNodeCreate();
  int place = placeOf(*aggregate);
  if (place < 0) return;
  // Clicking the chosen one empties the place; another of the same kind replaces it, so a kind
  // can't be chosen twice.
  selectedAgg[place] = selectedAgg[place] == aggregate ? nullptr : aggregate;
  showAggregates();
}

void ThinkingAnimalPage::OpenFNodeCreate() {
  Panel->m_selectfnode->set_visible(true);
  // Stays disabled until HideFNodeCreate enables it again, so the choice should be closed through
  // that method.
  Panel->m_showygthink->set_enabled(false);
  if (auto pane = Panel->m_thunderrule->get_scrollPane()) pane->scrollTop();
}

void ThinkingAnimalPage::HideFNodeCreate() {
  Panel->m_selectfnode->set_visible(false);
  Panel->m_showygthink->set_enabled(true);
  // Closing drops the choice, and the cards are redrawn to show it. The redraw reads the mind, so
  // npc must be set.
  selectedAgg = {nullptr, nullptr, nullptr};
  showAggregates();
}

bool ThinkingAnimalPage::IsSelect3Agg() const { return !selectedAgg.Contains(nullptr); }

void ThinkingAnimalPage::ClickFNodeYes() {
  if (!IsSelect3Agg()) return Prompt::tip(tr("需要放入3个思绪才能合成灵智碎片"));
  Prompt::confirm(tr("是否确定合成灵智碎片，合成以后将无法取消"), [this] { AddFNode(); });
}

void ThinkingAnimalPage::AddFNode() {
  // Tested again because the answer may come after forget() or after a chosen aggregate was
  // dropped.
  if (!npc || !IsSelect3Agg()) return;
  PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"AddThinkAgg"});
  // The copy leaves selectedAgg whole for the removal below. If no final node comes of it, the
  // aggregates are kept and just the choice is cleared.
  if (auto insight = Mgr::Instance->GetThinkFinal(selectedAgg.copy(), Mgr::RaceInfos.GetDef(npc->RaceDefName))) {
    mind().AddThinkFinal(insight);
    for (auto& aggregate : selectedAgg) mind().RemoveThinkAgg(aggregate);
    // The new node is the last one, so with 4 nodes the thought flies to fNodes[3]. Beyond Slots
    // there is no place to fly to.
    if (mind().thinkFinals.Count() <= Slots) flyTo(fNodes[mind().thinkFinals.Count() - 1]);
  }
  HideFNodeCreate();
}

// --- Opening its mind

// A new thought leaves the panel where it was made.
void ThinkingAnimalPage::flyTo(UI_A2HFNode* place) {
  Ref thought = UI_A2HFNode::CreateInstance();
  thought->set_title(tr("灵"));
  thought->set_skin("discjade");
  // Otherwise it could catch clicks meant for what lies beneath it on its way.
  thought->set_touchable(false);
  auto from = Panel->m_selectfnode;
  thought->setPosition(from->get_x() + from->get_width() / 2, from->get_y() + from->get_height() / 2);
  Panel->addChild(thought);
  // The real slot stays invisible until the flying copy arrives, so the thought isn't seen twice.
  // The Refs in the closure keep both elements alive until then.
  place->set_alpha(0);
  UI::Tweens::move(thought, {place->get_x(), place->get_y()}, 0.5f)->onEnd([thought, place = Ref(place)] {
    thought->removeFromParent();
    place->set_alpha(1);
    swell(place, 1.6f);
  });
}

Str ThinkingAnimalPage::GetToHumanTip() const {
  using enum ToHumanState;
  // An empty result means that nothing hinders the awakening, and ClickToHuman goes on only then.
  // Text added for a ready animal would therefore block the button.
  switch (Mgr::Instance->GetToHumanState(npc)) {
    case UnknownRace:
    case NoRule: return tr("无法启智");
    case CannotAct: return tr("当前状态无法觉醒灵智");
    case SectIsFull: return tr("门派人数已达上限，无法启智");
    case Ready:
    case DoesNotThink:
      return tr(npc->JobEngine->IsInJob("JobYsToHuman") ? "正在觉醒灵智"
                : npc->JobEngine->IsInJob("JobYsThink") ? "正在思考"
                                                        : "");
    case TooLittleEssence:
    case TooFewFinals: break;
  }
  // The race is read without a test because UnknownRace has returned above. Essence is capped, so
  // 150 of 120 reads as 120/120 and 100%.
  float need = Mgr::RaceInfos.GetDef(npc->RaceDefName)->QiZhiVFullNeed, essence = std::min(mind().QiZhiPassTime, need);
  float percent = need > 0 ? essence / need * 100 : 100;
  // Such an animal is told of essence alone; the number of final nodes is left out.
  if (mind().get_BeRob())
    return tr("由修行者夺舍而来，只要积累足够精元就可以开启灵智\n精元容量：{0:F0}/{1:F0} ({2:F0}%)", essence, need,
              percent);
  auto& finals = *Mgr::ruleOf(npc->RaceDefName)->FinalNode;
  return tr("开启灵智\n灵智碎片：{5}/({3}-{4})个\n精元容量：{0:F0}/{1:F0} ({2:F0}%)", essence, need, percent,
            finals.Min, finals.Max, mind().thinkFinals.Count());
}

void ThinkingAnimalPage::ClickToHuman() {
  if (gameModeIs(g_emGameMode::Fight)) return;
  if (Str hindrance = GetToHumanTip(); !hindrance.empty()) return UI::Root::instance()->showTooltip(hindrance, 0);
  Prompt::confirm(
      tr(mind().get_BeRob() ? "这个动物由修行者夺舍而来，觉醒灵智以后会迎来最严格的化形天劫，是否确定觉醒灵智"
                            : "是否确定觉醒灵智"),
      [animal = npc] {
        // The closure holds the animal itself, not the page's npc, which may be another by the
        // time of the answer. It may also have died meanwhile, hence these tests.
        if (!animal->IsValid || animal->get_IsDeath()) return;
        animal->JobEngine->ClearJob();
        animal->JobEngine->BeginJob(newJob<JobYsToHuman>(AwakeningTime));
      });
}

void ThinkingAnimalPage::OnUpdate_Ys_ToHuman(Npc* halfDemon) {
  auto& button = *Panel->m_huaxintianjie;
  // Started only when it stands still, since a restart on every update would hold it at its first
  // frame.
  if (!button.m_Move->get_playing()) button.m_Move->play({}, -1);
  button.set_tooltip(
      tr("半妖型态的妖族在一定时间后都将面对化形天劫，成功度过即可成功化为人形，失败则会被打回原型。"
         "灵智碎片越多天劫便越快降临。"));
  double left = halfDemon->AnimalHumanFrom->ThunderComing;
  if (halfDemon->get_IsRealPlayerThing()) left += RuntimeVar::get_Var()->ToHumanThunderDelay;
  // Days are rounded up, so 2.1 days read as 3. Exactly one day or less is told in seconds, unless
  // the game tells hours.
  button.m_ColdDown->set_text(GameDefine::tellsHours() ? GameDefine::Time2String(float(left))
                              : left > DaySeconds      ? tr("{0:N0}天", std::ceil(left / DaySeconds))
                                                       : tr("{0:N0}秒", left));
}

}  // namespace Tolvaran

#include "ui/windows/npc/thinking_animal_page.inc"
