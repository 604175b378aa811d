#pragma once
#include "ui/framework/window.h"
#include "ui/windows/tools/log_view.h"

namespace Tolvaran {

// A small console for scripts and their writers. It listens while it is open, and keeps what it has heard.
class Wnd_Console : public Window {
  GAME_CLASS(Wnd_Console)
 public:
  static void Open();  // for scripts: CS.Tolvaran.Wnd_Console.Open()

  void OnInit() override;
  void OnShown(const Objects&) override;
  void OnHide() override { logs.stop(); }
  void OnUpdate() override { logs.update(); }

 private:
  void runScript();

  HIDDEN LogView logs;
};

}  // namespace Tolvaran
