/*
 * Works through the finished temperings of one body part, one row after another. OnUpdate drives
 * it: beginResult takes a result, fills a row and hands the run to Wnd_BodyRollLabel, where the
 * choice is made; once that window no longer shows, listGains puts what was gained into the same
 * row. row_ ties the two halves together, being set only between them. The OK button, which also
 * closes the window, stays disabled while results wait.
 */
#include "ui/windows/practice/wnd_body_roll_show.h"

#include "game/enums/event.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/bindings/UI_item_RollLabel3.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/practice/body_views.h"
#include "ui/windows/practice/wnd_body_roll_label.h"
#include "uikit/tweens.h"

namespace Tolvaran {

using namespace BodyViews;

void Wnd_BodyRollShow::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->okButton());
}

void Wnd_BodyRollShow::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  if (objs.Count() < 2) return;
  std::tie(me, part) = openedWith<Wnd_BodyRollShow>(objs);
  if (!me || !me->get_Practice()->BodyPracticeData) return Hide();
  UIInfo->results()->removeChildrenToPool();
  ShowAll();
  auto screen = Root::instance();  // the choices stand in its middle
  setPosition(screen->get_width() - get_width(), (screen->get_height() - get_height()) / 2);
}

void Wnd_BodyRollShow::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (!me || Wnd_BodyRollLabel::get_Instance()->get_isShowing()) return;
  // The gains come first: beginResult overwrites row_ and calls SelectLabel, after which rslabels
  // belongs to the next result.
  if (row_) listGains();
  if (recordOf(*me).PartHasDidData(part) && pace_.due()) beginResult();
}

void Wnd_BodyRollShow::OnHide() {
  SingletonWindowEx::OnHide();
  // Raised while me still holds the person, as the event goes out through him.
  if (me) me->raise(g_emEvent::BodyPracticeSuperPartUpdate);
  me = nullptr;
  row_ = nullptr;
}

void Wnd_BodyRollShow::ShowAll() {
  auto& body = recordOf(*me);
  UIInfo->qualitiesTitle()->set_title(
      tr("所有效果({0}/{1})", listLabels(*UIInfo->qualities(), *me, part), body.GetPartMaxLabelCount(part)));
  noclose = body.PartHasDidData(part);
  UIInfo->okButton()->set_enabled(!noclose);
}

void Wnd_BodyRollShow::beginResult() {
  auto run = takeResult(*me, part, 0);
  row_ = as<UI::InGame::UI_item_rollshow>(UIInfo->results()->addItemFromPool());
  row_->gains()->removeChildrenToPool();
  row_->method()->set_text(methodDef(run->method).DisplayName);
  row_->method()->set_tooltip(methodDef(run->method).Desc);
  row_->material()->set_url(iconOfMaterial(run->item));
  row_->material()->set_tooltip(nameOfMaterial(run->item) + descOfMaterial(run->item));
  constexpr Color32 Essence(0xA8, 0x3A, 0x2B);
  // Rows come from a pool, so the tint of a run without an item must be taken off again for one
  // that has its own picture.
  run->item.empty() ? row_->material()->set_color(Essence) : row_->material()->useOwnColor();
  UIInfo->results()->scrollToView(UIInfo->results()->get_childCount() - 1, true);
  Wnd_BodyRollLabel::get_Instance()->SelectLabel(me, run, true);
}

void Wnd_BodyRollShow::listGains() {
  for (auto& gained : Wnd_BodyRollLabel::get_Instance()->rslabels) {
    auto& card = *as<UI::InGame::UI_item_RollLabel3>(row_->gains()->addItemFromPool());
    card.text()->set_text(formatText("{0}×{1}", labelDef(gained->Label).DisplayName, gained->Lv));
    card.set_tooltip(labelDef(gained->Label).Desc);
    card.m_Rate->set_selectedIndex(colourOf(gained->Label));
    if (isGood(labelDef(gained->Label))) card.m_t0->play();
    card.set_alpha(0);
    // Each card waits 0.1 s longer than the one before: the first starts at 0 s, the third at 0.2
    // s.
    UI::Tweens::alpha(&card, 1, 0.2f)->delay(float(row_->gains()->get_childCount() - 1) * 0.1f);
  }
  UIInfo->results()->scrollToView(UIInfo->results()->get_childCount() - 1, true);  // the row has grown
  row_ = nullptr;
  ShowAll();
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_body_roll_show.inc"
