/*
 * Plays offers and changed cards as a chain of pages inside one coroutine. OnShowUpdate starts it
 * or, if it runs already, only adds to the list it works through. Each step brings up a page with
 * OpenPanel and awaits its Run; the choosing page reports through SelectResults, which the result
 * page and MutationMgr are then given. At the end the window hides itself, and hiding stops the
 * coroutine and clears the shared lists.
 */
#include "ui/windows/mutation/wnd_mutation_main.h"

#include "core/log/log.h"
#include "game/game_watch.h"
#include "story/enums/mutation_type.h"
#include "story/mutations/mutation_card.h"
#include "story/mutations/mutation_catalog.h"
#include "story/mutations/mutation_mgr.h"
#include "story/mutations/mutation_offers.h"
#include "ui/enums/mutation_panel.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/mutation/panel_mutation_choose.h"
#include "ui/windows/mutation/showing_panels.h"

namespace Tolvaran {
namespace {

using Panel = g_emMutationPanel;

bool canBeAnswered(const MutationData& offer) {
  auto hasEffects = [&](int group) {
    return group < offer.lstEffects.Count() && !offer.lstEffects[group]->Effects.empty();
  };
  // Unstable needs a condition and effects in group 0, YinYang effects in groups 0 and 1. With a
  // single group, hasEffects(1) is false before anything is indexed. A type outside these three is
  // refused.
  switch (MutationCatalog::typeNamed(offer.Type)) {
    case g_emMutationType::Constant: return !offer.ConstantCards.empty();
    case g_emMutationType::Unstable: return !offer.Conditions.empty() && hasEffects(0);
    case g_emMutationType::YinYang: return hasEffects(0) && hasEffects(1);
    default: return false;
  }
}

}  // namespace

void Wnd_MutationMain::OnInit() {
  SingletonWindowEx::OnInit();
  RegisetPanel(new Panel_MutationTrigger(UIInfo->triggerPanel()));
  RegisetPanel(new Panel_MutationStart(UIInfo->startPanel()));
  RegisetPanel(new Panel_MutationChoose(UIInfo->choicePanel(),
                                        [this](MutationSelectResult* choice) { SelectResults.Add(choice); }));
  RegisetPanel(new Panel_MutationResult(UIInfo->resultPanel()));
  set_modal(true);
  fill();
}

// Cards that arrive during the animation are shown after it.
void Wnd_MutationMain::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto changed = openedWith<Wnd_MutationMain>(objs);
  if (changed) lstWaitShowCard.Add(changed);
  // Sets the flag and learns in the same step whether a sequence is running. If so, the card just
  // added waits for the loop in run.
  if (std::exchange(queuing, true)) return;
  Wnd_GameMain::AddTopTipWin(this);
  sequence_ = GameWatch::Instance()->StartMonoCoroutine(run(!changed));
}

void Wnd_MutationMain::OnHide() {
  SingletonWindowEx::OnHide();
  stop();
  Wnd_GameMain::RemoveTopTipWin(this);
}

void Wnd_MutationMain::OnDispose() {
  stop();
  SingletonWindowEx::OnDispose();
}

void Wnd_MutationMain::stop() {
  if (sequence_) std::exchange(sequence_, nullptr)->stop();
  for (auto& [type, panel] : Panels) panel->OnHide();
  SelectResults = nullptr;
  lstWaitShowCard = nullptr;
  queuing = false;
}

MutationPanelBase& Wnd_MutationMain::OpenPanel(Panel type, bool flowing) {
  // The controller's page numbers are the enum's values, so the two must keep the same order.
  if (auto shown = Panel(UIInfo->m_pagecontroller->get_selectedIndex()); shown != type) Panels[shown]->OnHide();
  UIInfo->m_pagecontroller->set_selectedIndex(int(type));
  UIInfo->m_ShowLiuDong->set_selectedIndex(flowing);
  return *Panels[type];
}

Task<> Wnd_MutationMain::run(bool withOffers) {
  // Keeps the window alive while the coroutine is suspended.
  Ref<Wnd_MutationMain> keep = this;
  // A page that throws ends the sequence but still leads to Hide. Otherwise the window would stay
  // open, as Esc does nothing here.
  try {
    if (withOffers) co_await RunTriggerQueue();
    // Count is asked anew each round, because cards may be added during an await.
    for (int i = 0; i < lstWaitShowCard.Count(); ++i) co_await RunHaldornChangeCard(lstWaitShowCard[i]);
  } catch (const std::exception& e) { KLog::Err("The mutation window: {0}", e.what()); }
  Hide();
}

Task<> Wnd_MutationMain::RunTriggerQueue() {
  Ref<MutationMgr> mutations = MutationMgr::Instance;
  while (!mutations->m_TriggerPreparePhaseDatas.empty()) {
    SelectResults = nullptr;
    // A copy, since Remove below changes the manager's own list during the loop.
    List<Ref<MutationData>> waiting = mutations->m_TriggerPreparePhaseDatas.copy();
    for (int i = 0; i < waiting.Count(); ++i) {
      if (canBeAnswered(*waiting[i])) {
        co_await RunTianDaoTrigger(waiting[i]);
      } else {
        KLog::Err("Settings/Mutation/MutationType: an offer of {0} leaves nothing to choose", waiting[i]->Type);
        mutations->m_TriggerPreparePhaseDatas.Remove(waiting[i]);
      }
    }
    // The choices of the whole batch are handed over together, after its last result page.
    mutations->SelectCard(SelectResults);
  }
}

Task<> Wnd_MutationMain::RunTianDaoTrigger(Ref<MutationData> data) {
  bool cards = MutationCatalog::typeNamed(data->Type) == g_emMutationType::Constant;
  co_await OpenPanel(Panel::Trigger).Run(data, nullptr);
  co_await OpenPanel(Panel::Choose, cards).Run(data, nullptr);
  // The last entry is the choice just made; those before it belong to earlier offers of the batch.
  co_await OpenPanel(Panel::Result).Run(data, SelectResults.last());
}

Task<> Wnd_MutationMain::RunHaldornChangeCard(Ref<MutationCardSaveData> card) {
  co_await OpenPanel(Panel::Trigger).Run(nullptr, nullptr);
  co_await OpenPanel(Panel::Result).Run(nullptr, card);
}

}  // namespace Tolvaran

#include "ui/windows/mutation/wnd_mutation_main.inc"
