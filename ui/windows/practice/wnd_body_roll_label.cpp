/*
 * Works off a queue of draws, one for each seed of a tempering, and gives the part the qualities
 * that come out. The front of draws_ is the draw being decided and Labels holds its offers, with
 * the plain quality at index 0. ShowData rolls the offers and either takes the plain one itself or
 * shows cards and returns; a click then leads through SetBodyRs back to ShowData. Both ways call
 * gain before finishDraw, which removes the front. When the queue is empty the window hides.
 */
#include "ui/windows/practice/wnd_body_roll_label.h"

#include "game/game_watch.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "save/globle_data_mgr.h"
#include "ui/bindings/UI_FabaoHelp.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_item_RollLabel2.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/pickers/small_dialogs.h"
#include "ui/windows/practice/art_texts.h"
#include "ui/windows/practice/body_views.h"
#include "ui/windows/prompt.h"
#include "uikit/tweens.h"

namespace Tolvaran {

using namespace BodyViews;
using UI::InGame::UI_item_RollLabel;

namespace {

constexpr int Rare = 9;
constexpr const char* ChosenBefore = "BodyFristQuenching";
constexpr int Grows = 0, IsNew = 2;  // answers of CheckAddLabel; below 0 it can't be added

// Starts one width to the left and waits 0.1 longer for each place, so the third card sets out
// after 0.2. It ends at x = 0, which OnClickItem waits for.
void slideIn(UI_item_RollLabel& row, int place) {
  row.set_x(-row.get_width());
  UI::Tweens::number(&row, row.get_x(), 0, 0.5f, [&row](float x) { row.set_x(x); })
      ->delay(float(place) * 0.1f)
      ->ease(Engine::Ease::OutBounce);
}

// The transitions are chained: m_t1, then the face is shown, then m_t2, then the extra effect for
// a good quality. The Ref holds the card until the last callback has run.
void turn(UI_item_RollLabel& card, const BodyQuenchingLabelDef& def) {
  GameWatch::Instance()->PlayUIAudio(def.Rate >= Rare ? "Sound/ding" : "Sound/UI/ka");
  card.m_t1->play([row = Ref(&card), good = isGood(def)] {
    row->m_Show->set_selectedIndex(1);
    row->m_t2->play([row, good] {
      if (good) row->face()->m_t0->play();
    });
  });
}

}  // namespace

void Wnd_BodyRollLabel::OnInit() {
  SingletonWindowEx::OnInit();
  noclose = true;
  set_modal(true);
  CenterOn(Root::instance(), true);
}

void Wnd_BodyRollLabel::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // Only an opening that brings results queues draws; showCards also comes through here, with
  // none.
  if (auto [npc, results, atOnce] = openedWith<Wnd_BodyRollLabel>(objs); results) SelectLabel(npc, results, atOnce);
}

void Wnd_BodyRollLabel::OnHide() {
  SingletonWindowEx::OnHide();
  // A draw left in the queue would make the next SelectLabel think that one is still being shown,
  // and ShowData wouldn't be called.
  draws_.clear();
}

void Wnd_BodyRollLabel::SelectLabel(Npc* n, DoQuenchingData* data, bool im) {
  // Has to be asked before the new draws are added. If a draw is already waiting for its answer,
  // the new ones just line up behind it and the gains so far are kept.
  bool idle = draws_.empty();
  Ref choice = recordOf(*n).beginChoice(data);
  for (int i = 0; i < choice->seeds.Count(); ++i)
    draws_.push_back({n, choice, choice->seeds[i], i + 1 == choice->seeds.Count(), im});
  if (!idle) return;
  rslabels = {};
  ShowData();
}

// For a tempering that is still going: its seeds so far are queued first, then it goes on. Does
// nothing without a run or seeds.
void Wnd_BodyRollLabel::SelectLabel(Npc* n, const Str& part) {
  Ref run = recordOf(*n).GetDoingQuenching(part);
  if (!run || run->seeds.empty()) return;
  SelectLabel(n, run, false);
  recordOf(*n).goOn(part);
}

void Wnd_BodyRollLabel::ShowData() {
  while (!draws_.empty()) {
    auto [npc, run, seed, last, faceUp] = draws_.front();
    // The offers are kept on the run, so showing the same draw again doesn't roll new ones.
    if (!run->offered) {
      // Asks for one more than the method's addition: with a LabelMoreCount of 2, three are drawn.
      // Only the last seed is given mustcache.
      run->offered = PracticeMgr::Instance->GetRandomQuenchingLabelList(npc, seed, run->part, run->item, run->method,
                                                                        methodDef(run->method).LabelMoreCount + 1,
                                                                        last ? run->mustcache : Str());
      // Empty results are dropped, which may leave no offers at all; such a draw is finished
      // without a gain.
      run->offered.RemoveAll([](auto& label) { return !label; });
    }
    Labels = run->offered;
    if (needsChoice()) return showCards();
    takePlainest();
  }
  Hide();
  if (GlobleDataMgr::Instance->GetInt(ChosenBefore)) return;
  GlobleDataMgr::Instance->SetInt(ChosenBefore, 1);
  Prompt::tell(
      tr("这是你的第一次进行淬体标签选择。在这之后，当淬体结果只有基础百炼标签可选时，系统会自动进行选择，本窗口将不再"
         "弹出。"));
}

// The greatest of the part's plain label that was drawn: it is taken when nothing else is worth a question.
int Wnd_BodyRollLabel::plainest() const {
  // The level starts at 1, so index 0 stands unless another entry of the same label is above that:
  // levels 1, 3, 2 give index 1.
  int best = 0, level = 1;
  for (int i = 1; i < Labels.Count(); ++i)
    if (Labels[i]->Label == Labels[0]->Label && Labels[i]->Lv > level) level = Labels[best = i]->Lv;
  return best;
}

bool Wnd_BodyRollLabel::needsChoice() const {
  // A single offer is taken without asking once the first-time message has been shown; before
  // that, its colour decides.
  if (Labels.empty() || (Labels.Count() == 1 && GlobleDataMgr::Instance->GetInt(ChosenBefore))) return false;
  auto& body = recordOf(*draws_.front().npc);
  auto cares = [&](BPDrawnLabel* entry) { return body.ColorCare(labelDef(entry->Label).Rate); };
  bool asks = cares(Labels[0]);
  for (int i = 1, level = 1; i < Labels.Count(); ++i) {
    BPDrawnLabel* entry = Labels[i];
    // A higher level of the plain label is no reason to ask, as takePlainest finds it by itself.
    if (entry->Label == Labels[0]->Label && entry->Lv > level)
      level = entry->Lv;
    else
      asks |= cares(entry) || body.CheckLabelNeed(draws_.front().run->part, entry->Label);
  }
  return asks;
}

void Wnd_BodyRollLabel::takePlainest() {
  if (!Labels.empty()) {
    BPDrawnLabel* taken = Labels[plainest()];
    // The 1 stands in for the second gain in SetBodyRs. Picking a level 3 by hand adds 3 and then
    // the plain entry's level; if that is 1, both ways come to 4.
    gain(taken->Label, taken->Lv + 1);
  }
  finishDraw();
}

void Wnd_BodyRollLabel::SetBodyRs(BPDrawnLabel* choice) {
  // A question may be answered after the window was hidden and the queue cleared; there is no draw
  // left to give to.
  if (draws_.empty()) return;
  gain(choice->Label, choice->Lv);
  gain(Labels[0]->Label, Labels[0]->Lv);
  std::swap(rslabels[rslabels.Count() - 2], rslabels[rslabels.Count() - 1]);  // the plain one is shown first
  finishDraw();
  ShowData();
}

// Works on the front draw, so it must come before finishDraw. The gain is noted in an entry of its
// own, leaving the offered one unchanged.
void Wnd_BodyRollLabel::gain(const Str& label, int level) {
  recordOf(*draws_.front().npc).AddLabel(draws_.front().run->part, label, level);
  auto gained = make<BPDrawnLabel>();
  gained->Label = label;
  gained->Lv = level;
  rslabels.Add(gained);
}

void Wnd_BodyRollLabel::finishDraw() {
  // Copied because pop_front destroys the front, while its npc and run are needed afterwards.
  Draw draw = draws_.front();
  draws_.pop_front();
  recordOf(*draw.npc).seedChosen(draw.run);
  int count = recordOf(*draw.npc).GetPartQuenchingCount(draw.run->part);
  // The practice grows with the square of the part's count: 3 gives 9 + 10 = 19.
  draw.npc->get_Practice()->AddPractice(float(count * count + 10), true);
}

void Wnd_BodyRollLabel::showCards() {
  ShowOrUpdate();
  auto& draw = draws_.front();
  auto& body = recordOf(*draw.npc);
  const Str& part = draw.run->part;
  UIInfo->m_frame->set_text(tr("淬体[{0}-{1}]", draw.npc->GetName(), partName(*draw.npc, part)));
  UIInfo->offers()->removeChildrenToPool();
  for (auto& entry : Labels) {
    auto& row = *as<UI_item_RollLabel>(UIInfo->offers()->addItemFromPool());
    auto& def = labelDef(entry->Label);
    Str need = body.GetLabelNeedText(part, entry->Label), remark;
    int code = body.CheckAddLabel(part, entry->Label, remark);
    row.m_Rate->set_selectedIndex(colourOf(entry->Label));
    row.m_Show->set_selectedIndex(0);
    // Rows come from a pool, so whatever an earlier card was doing has to be stopped and reset
    // here.
    row.m_t1->stop(false);
    row.m_t2->stop(false);
    row.setScale(1, 1);  // it may have been left while it turned
    row.set_greyed(code < 0);
    row.help()->set_tooltip(def.Desc + (code < 0 ? Str("\n" + ArtText::red(remark)) : Str("")));
    auto& card = *row.face();
    card.m_t0->stop();
    card.m_Rate->set_selectedIndex(colourOf(entry->Label));
    card.text()->set_text(formatText("{0}×{1}", def.DisplayName, entry->Lv));
    card.m_Need->set_selectedIndex(!need.empty());
    card.needMark()->set_tooltip(need);
    card.m_Info->set_selectedIndex(code != Grows && code != IsNew);
    card.warning()->set_tooltip(remark);
    // set and not add, or a reused row would also answer for its earlier entries.
    row.onClick().set([this, at = &row, entry] { OnClickItem(at, entry); });
    // An old slide would go on moving the row. Cards that turn at once need x at 0, or OnClickItem
    // would ignore them.
    UI::Tweens::kill(&row);
    row.set_x(0);
    draw.faceUp ? turn(row, def) : slideIn(row, UIInfo->offers()->get_childCount() - 1);
  }
  UIInfo->qualitiesTitle()->set_title(
      tr("已有效果({0}/{1})", listLabels(*UIInfo->qualities(), *draw.npc, part), body.GetPartMaxLabelCount(part)));
}

// The first click turns the card and a later one takes it. Clicks during the slide or the first
// transition are ignored.
void Wnd_BodyRollLabel::OnClickItem(UI_item_RollLabel* row, BPDrawnLabel* entry) {
  auto& def = labelDef(entry->Label);
  if (row->m_t1->get_playing() || row->get_x() != 0) return;
  if (!row->m_Show->get_selectedIndex()) return turn(*row, def);
  auto& draw = draws_.front();
  Str remark;
  int code = recordOf(*draw.npc).CheckAddLabel(draw.run->part, entry->Label, remark);
  // A full part must not lock the player in: the plain quality can always be taken.
  if (code < 0 && entry != Labels[0]) return Prompt::tip(tr("该部位淬体效果已满"));
  // The Ref keeps the entry alive until the question is answered, even if Labels has been replaced
  // by then.
  auto take = [this, chosen = Ref(entry)] { SetBodyRs(chosen); };
  Str question = tr("确定要将[{0}]淬炼到[{1}]上吗?", def.DisplayName, partName(*draw.npc, draw.run->part));
  // Raising a quality needs no question. A new one is asked about, and the other codes are
  // confirmed with the remark in red.
  if (code == Grows) return take();
  if (code != IsNew) return Prompt::confirm(question + "\n" + ArtText::red(remark), take);
  Wnd_MessageBody::DoShow(row, remark.empty() ? question : remark, [take](bool yes) {
    if (yes) take();
  });
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_body_roll_label.inc"
