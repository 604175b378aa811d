#pragma once
#include "game/game_watch.h"
#include "ui/bindings/UI_Wnd_Mask.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Covers the screen while something outside of the game has the word.
class Wnd_SDKMask : public SingletonWindowEx<Wnd_SDKMask, UI::InGame::UI_Wnd_Mask> {
  GAME_CLASS(Wnd_SDKMask)
 public:
  bool get_PauseWhenUiOpen() const override { return true; }

  void OnShowUpdate(const Objects& objs) override {
    SingletonWindowEx::OnShowUpdate(objs);
    set_modal(!GameWatch::get_InGame());
    UIInfo->m_bgMask->set_visible(get_modal());
    CenterOn(Root::instance());
  }
};

}  // namespace Tolvaran
