/*
 * Asks for the side of a new square map and whether it begins with a landscape, then calls
 * startMapEditor(). The slider holds an index into MAPSIZES; side() turns it into a length for
 * both the label and create().
 */
#include "ui/windows/map_editor/wnd_rpg_map_size.h"

#include "assets/own_text.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "game/game_main.h"
#include "game/new_game.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_DiySliderH.h"
#include "ui/bindings/UI_Diy_item.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/windows/menu/wnd_set_constraints.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

Wnd_RPGMapSize* Wnd_RPGMapSize::DoShow() {
  auto window = make<Wnd_RPGMapSize>();
  window->Show();
  return window;
}

// A script can set the slider beyond its end.
int Wnd_RPGMapSize::side() const {
  // Index 2 gives 128, and 7 is held to the last entry, 256.
  return MAPSIZES[std::clamp<int>(UIInfo->sizeRow()->slider()->get_value(), 0, std::size(MAPSIZES) - 1)];
}

void Wnd_RPGMapSize::OnInit() {
  OneTimeDialog::OnInit();
  constexpr int Count = std::size(MAPSIZES), Usual = 2;
  auto& ui = *UIInfo;
  set_closeButton(ui.m_frame->closeButton());
  auto& slider = *ui.sizeRow()->slider();
  slider.set_max(Count - 1);
  slider.set_wholeNumbers(true);
  // The page depends on the number of sizes: five select page 3.
  slider.m_Mode->set_selectedIndex(Count - 2);
  slider.set_value(Usual);
  auto showSide = [this] { UIInfo->sizeRow()->value()->set_text(formatText("{0}*{0}", side())); };
  slider.onChanged().add(showSide);
  // The value was set before the handler was attached, so the label is written once by hand.
  showSide();
  ui.landscapeBox()->set_selected(true);
  // The surroundings can be set only while a landscape is wanted.
  ui.landscapeBox()->onClick().add(
      [this] { UIInfo->surroundingsButton()->set_enabled(UIInfo->landscapeBox()->get_selected()); });
  ui.surroundingsButton()->onClick().set([] { Wnd_SetConstraints::ofNextGame(); });
  ui.cancelButton()->onClick().set([this] { Hide(); });
  ui.newButton()->onClick().set([this] {
    if (!GameMain::Instance) return create();
    // The Ref keeps this dialog alive until the question is answered.
    Prompt::confirm(ownText("未保存的编辑将丢失，是否继续新建地图？"), [self = Ref(this)] { self->create(); });
  });
}

void Wnd_RPGMapSize::create() {
  KLog::Dbg(tr("地图尺寸：{0}", side()));
  // The second argument is the reverse of the tick: a ticked landscape passes false.
  startMapEditor(side(), !UIInfo->landscapeBox()->get_selected());
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_rpg_map_size.inc"
