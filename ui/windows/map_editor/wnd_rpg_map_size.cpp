#include "ui/windows/map_editor/wnd_rpg_map_size.h"

#include "core/log/log.h"
#include "core/text/format.h"
#include "game/game_main.h"
#include "game/new_game.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_DiySliderH.h"
#include "ui/bindings/UI_Diy_item.h"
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
  return MAPSIZES[std::clamp<int>(UIInfo->m_n126->m_n113->get_value(), 0, std::size(MAPSIZES) - 1)];
}

void Wnd_RPGMapSize::OnInit() {
  OneTimeDialog::OnInit();
  constexpr int Count = std::size(MAPSIZES), Usual = 2;
  auto& ui = *UIInfo;
  set_closeButton(ui.m_frame->getChild("n5"));
  auto& slider = *ui.m_n126->m_n113;
  slider.set_max(Count - 1);
  slider.set_wholeNumbers(true);
  slider.m_Mode->set_selectedIndex(Count - 2);
  slider.set_value(Usual);
  auto showSide = [this] { UIInfo->m_n126->m_n121->set_text(formatText("{0}*{0}", side())); };
  slider.onChanged().add(showSide);
  showSide();
  ui.m_n129->set_selected(true);
  ui.m_n129->onClick().add([this] { UIInfo->m_n136->set_enabled(UIInfo->m_n129->get_selected()); });
  ui.m_n136->onClick().set([] { Wnd_SetConstraints::ofNextGame(); });
  ui.m_n128->onClick().set([this] { Hide(); });
  ui.m_n124->onClick().set([this] {
    if (!GameMain::Instance) return create();
    Prompt::confirm(tr("未保存的编辑将丢失，是否继续新建地图？"), [self = Ref(this)] { self->create(); });
  });
}

void Wnd_RPGMapSize::create() {
  KLog::Dbg(tr("地图尺寸：{0}", side()));
  startMapEditor(side(), !UIInfo->m_n129->get_selected());
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_rpg_map_size.inc"
