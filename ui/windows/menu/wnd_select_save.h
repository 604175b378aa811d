#pragma once
#include "ui/bindings/UI_GameSavePanel.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Tells when the game was last saved, and saves it over its slot or as a new one.
class Wnd_SelectSave : public SingletonWindowEx<Wnd_SelectSave, UI::InGame::UI_GameSavePanel> {
  GAME_CLASS(Wnd_SelectSave)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
  HIDDEN static void saveAgain();  // over the game's last save; a game that has none yet asks for its name

 private:
  void showTime();

  EventWatch events_;
};

}  // namespace Tolvaran
