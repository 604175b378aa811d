/*
 * Shows the mutation cards in force, grouped by extent, with their effects, progress and remaining
 * time. A show redraws the trigger badges and the card groups at once. Later changes arrive as an
 * event that only sets a flag, and the next OnUpdate redraws the groups from it. The data stays
 * with the manager and the catalog, so each redraw starts from them again.
 */
#include "ui/windows/mutation/mutation_card_detail_window.h"

#include "core/text/string_util.h"
#include "game/enums/event.h"
#include "npc/npc.h"
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_trigger_type.h"
#include "story/mutations/mutation_card.h"
#include "story/mutations/mutation_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_MutationCardCount.h"
#include "ui/bindings/UI_MutationCardListGroup.h"
#include "ui/bindings/UI_MutationCardListItem.h"
#include "ui/bindings/UI_MutationCardTriggerBtn.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/mutation/mutation_panel_base.h"
#include "ui/windows/mutation/mutation_texts.h"

namespace Tolvaran {
namespace {

using Card = MutationCardSaveData;
using Extent = g_emMutationExtent;
using namespace UI::InGame;

struct Progress {
  Str text, tip;
};

// How far a goal is reached. The progress of the whole sect stands in the line; that of each person in the line's tip,
// the nearest to the goal first.
Progress GetEffectProgress(const Card& card) {
  Ref<MutationCardStatsProgress> progress = card.GetProgress();
  if (!progress) return {};
  // MaxDecimalPlace picks the form, and values above 2 use the last one. With 1 decimal place, 2.5
  // of 10 is written as [2.5/10]; the goal itself never gets decimals.
  const char* const forms[] = {"[{0:F0}/{1:F0}]", "[{0:0.#}/{1:F0}]", "[{0:0.##}/{1:F0}]"};
  auto written = [&](auto& p) { return formatText(forms[std::min(progress->MaxDecimalPlace, 2)], p->value, p->need); };
  auto coloured = [](const Str& text) { return formatText("<font color=#D06508>{0}</font>", text); };
  if (progress->globalProgress) return {coloured(written(progress->globalProgress)), {}};

  // The sort works in place, so it reorders the list inside the object that GetProgress handed
  // out.
  progress->npcProgress.Sort([](auto& a, auto& b) { return a->get_Missing() < b->get_Missing(); });
  List<Str> lines;
  // People who can no longer be found, have died or are not the player's drop out here; if nobody
  // is left, the tip says that there is no data.
  for (auto& own : progress->npcProgress)
    if (Npc* npc = Npc::byId(own->npcid); npc && npc->get_IsPlayerThing() && !npc->get_IsDeath())
      lines.Add(npc->GetName() + " " + written(own));
  return {coloured("[...]"), lines.empty() ? tr("暂无数据") : Str(joinText("\n", lines))};
}

// A card with a CardName takes its text from the constant card's definition alone. For others the
// effects are joined, those without a text being skipped, and put behind the condition if there is
// one. The connecting string ends the effects, so showGroup can append the progress directly.
Str GetEffectDesc(const Card& card) {
  Str blank = TFMgr::Instance->get_SpaceConnectStr(), effects;
  if (!card.CardName.empty()) return descOf(MutationCatalog::constantCards.GetDef(card.CardName)) + blank;
  for (auto& name : card.EffectNames)
    if (Str text = effectText(name); !text.empty()) effects += text + blank;
  Str condition = descOf(card.get_ConditionDef());
  return condition.empty() ? effects : tr("{0}，{1}<ti v='条件,效果'> </ti>", condition, effects);
}

void showGroup(UI_MutationCardListGroup& group, Extent extent, const List<Ref<Card>>& cards) {
  showPageOf(group.m_extentColorController, extent);
  group.set_title(titleOf(MutationCatalog::extentByDepth.get(extent).get()));
  group.m_lis->set_scrollItemToViewOnClick(false);
  // The item count comes first, since the loop relies on child i being there for card i.
  group.m_lis->set_numItems(cards.Count());
  for (int i = 0; auto& card : cards) {
    auto& line = *as<UI_MutationCardListItem>(group.m_lis->getChildAt(i++));
    Progress progress = GetEffectProgress(*card);
    showPageOf(line.m_extentColorController, extent);
    line.set_title(GetEffectDesc(*card) + progress.text);
    line.m_title->set_tooltip(progress.tip);
    line.timeLeft()->set_text(extent == Extent::Deep ? tr("本局生效") : card->get_RemainTimeInfoStr());
  }
}

}  // namespace

void showMutationCounts(UI::ListView* list, const Dict<Extent, int>& counts) {
  list->removeChildrenToPool();
  for (auto& [extent, count] : counts) {
    auto& counter = *as<UI_MutationCardCount>(list->addItemFromPool());
    showPageOf(counter.m_extentColorController, extent);
    counter.countText()->set_text(std::to_string(count));
    counter.set_tooltip(titleOf(MutationCatalog::extentByDepth.get(extent).get()));
  }
}

void MutationCardDetailWindow::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->closeButton());
  ConstructCommentUI(UIInfo->m_Btn_Comment, {CommentSpecialTypes::Mutation}, true);
  UIInfo->groups()->set_scrollItemToViewOnClick(false);
  events_.add(g_emEvent::OnMutationCardChange, [this](Thing*, const List<Value>&) { _isCardDataDirty = true; });
}

void MutationCardDetailWindow::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  CenterOn(Root::instance());
  // Listening stops while the window is hidden, so the full redraw below is what picks up changes
  // made in that time.
  events_.start();
  OnUpdateTopTitleListView();
  OnUpdateView();
}

void MutationCardDetailWindow::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  // The flag is cleared before the redraw, so several changes before one update cost a single
  // redraw, and a change raised during it is kept for the next.
  if (std::exchange(_isCardDataDirty, false)) OnUpdateView();
}

void MutationCardDetailWindow::OnHide() {
  SingletonWindowEx::OnHide();
  events_.stop();
}

void MutationCardDetailWindow::OnUpdateTopTitleListView() {
  for (int i = 0; auto type : MutationMgr::Instance->TriggerTypes) {
    if (i == UIInfo->header()->get_childCount()) break;
    auto& badge = *as<UI_MutationCardTriggerBtn>(UIInfo->header()->getChildAt(i++));
    badge.set_title(titleOf(triggerOf(type)));
    badge.set_tooltip(descOf(triggerOf(type)));
    badge.m_State->set_selectedIndex(MutationMgr::Instance->IsTriggerChosen(type));
  }
}

void MutationCardDetailWindow::OnUpdateView() {
  MutationMgr& mutations = *MutationMgr::Instance;
  UIInfo->m_pageController->set_selectedIndex(!mutations.m_MutationCards.empty());

  // std::greater puts the highest extent value first. Only extents that have a card get a group,
  // and the lists are new ones, so the Reverse below leaves the manager's own order alone.
  std::map<Extent, List<Ref<Card>>, std::greater<>> byExtent;
  for (auto& card : mutations.m_MutationCards) byExtent[card->get_Extent()].Add(card);
  UIInfo->groups()->set_numItems(int(byExtent.size()));
  for (int i = 0; auto& [extent, cards] : byExtent) {
    if (extent == Extent::Deep) cards.Reverse();  // they pile up for ever: the newest first
    showGroup(*as<UI_MutationCardListGroup>(UIInfo->groups()->getChildAt(i++)), extent, cards);
  }

  // The counters take their extents from the catalog, so they also cover those without a group
  // above.
  Dict<Extent, int> counts;
  for (auto& [extent, def] : MutationCatalog::extentByDepth) counts[extent] = mutations.GetMutationNumByExtent(extent);
  showMutationCounts(UIInfo->counters(), counts);
}

}  // namespace Tolvaran

#include "ui/windows/mutation/mutation_card_detail_window.inc"
