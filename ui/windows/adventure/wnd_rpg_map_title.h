#pragma once
// The name of a map, which stands over it for a while and fades.
#include "ui/bindings/UI_RPGMapTitle.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_RPGMapTitle : public SingletonWindowEx<Wnd_RPGMapTitle, UI::InGame::UI_RPGMapTitle> {
  GAME_CLASS(Wnd_RPGMapTitle)
 public:
  void DoShow(const Str& title, const Str& desc, float showtime);  // an empty text leaves the last one

  void OnInit() override;
  void OnUpdate() override;

 private:
  float secondsLeft_ = 0;
};

}  // namespace Tolvaran
