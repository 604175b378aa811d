#pragma once
#include "ui/bindings/UI_PlayVideoWindow.h"
#include "ui/framework/film.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

// A film in a window of its own; a click puts it away.
class Wnd_PlayerVideo : public OneTimeDialog<UI::InGame::UI_PlayVideoWindow> {
  GAME_CLASS(Wnd_PlayerVideo)
 public:
  static Wnd_PlayerVideo* PlayerVideo(const Str& videopath, const Str& title = {});

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;

 private:
  Str _title, _videopath;
  Film film_;
};

}  // namespace Tolvaran
