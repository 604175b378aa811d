/*
 * Turns an Npc by slider or typed angle, and the turn shows at once. Both inputs go through
 * choose(), which brings slider, field and Npc into line. facedir keeps the angle found on opening
 * for the cancel button, while OK merely closes.
 */
#include "ui/windows/map_editor/wnd_npc_look_set.h"

#include "npc/npc.h"
#include "ui/bindings/UI_CInputTextField.h"
#include "ui/bindings/UI_SliderHCompont_Bar.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/slider_h_common.h"
#include "ui/framework/typed_number.h"

namespace Tolvaran {

static constexpr float FullTurn = 360;

void Wnd_NpcLookSet::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  auto& ui = *UIInfo;
  Wnd_SliderHCommon::Init(ui.slider(), UI::ProgressTitle::None, false, 1, {}, false);
  UI::Slider* slider = ui.slider()->bar();
  slider->set_max(FullTurn);
  slider->onChanged().add([this, slider] { choose(slider->get_value()); });
  auto& input = *ui.angleInput()->m_title;
  input.onChanged().add([this] {
    // An empty or unfinished text counts as 0 degrees until it can be read.
    const float typed = parseTyped(UIInfo->angleInput()->get_text()).value_or(0);
    choose(typed, /*typing=*/true);
  });
  // Leaving the field replaces an unfinished text with the angle in use: "12." becomes "12".
  input.onFocusOut().add([this] { UIInfo->angleInput()->set_text(formatText("{0}", int(newfacedir))); });
  ui.cancelButton()->onClick().set([this] {
    turn(facedir);
    Hide();
  });
  ui.okButton()->onClick().set([this] { Hide(); });
  CenterOn(Root::instance(), true);
}

void Wnd_NpcLookSet::DoShow(OrNull<Npc> npc) {
  if (npc) ShowOrUpdate({npc});
}

void Wnd_NpcLookSet::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  nownpc = openedWith<Wnd_NpcLookSet>(objs);
  facedir = nownpc->Ang;
  // Brings a negative angle into range: -90 becomes 270. The Npc is already turned here, to whole
  // degrees.
  choose(std::fmod(facedir + FullTurn, FullTurn));
}

void Wnd_NpcLookSet::choose(float angle, bool typing) {
  // 45.7 becomes 45 and 370 becomes 360. In the second case the field is rewritten even during
  // typing, as 370 is not the angle in use.
  newfacedir = std::clamp(std::trunc(angle), 0.f, FullTurn);
  UIInfo->slider()->bar()->set_value(newfacedir);
  // A point or a minus that has just been typed stays until the number is complete.
  if (!typing || std::trunc(angle) != newfacedir) UIInfo->angleInput()->set_text(formatText("{0}", int(newfacedir)));
  turn(newfacedir);
}

void Wnd_NpcLookSet::turn(float angle) { nownpc->Face2Ang(angle, true); }

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_npc_look_set.inc"
