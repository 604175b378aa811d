#pragma once
// The developers' console: the program's messages, definitions read anew, and scripts.
#include "ui/bindings/UI_ConsoleWindow.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/tools/log_view.h"
#include "ui/windows/tools/online_commands.h"

namespace Tolvaran {

class Wnd_ConsoleWindow : public SingletonWindowEx<Wnd_ConsoleWindow, UI::InGame::UI_ConsoleWindow> {
  GAME_CLASS(Wnd_ConsoleWindow)
 public:
  static inline bool DoShowing = false;  // open again after each change of the scene
  static Wnd_ConsoleWindow* ToShow();    // null while no interface exists
  static void ToHide();
  HIDDEN static void listen();  // from the program's start: Ctrl+F8 opens and closes it
  // All files are read again, and what is still wrong is told anew.
  HIDDEN static void forgetErrors();

  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnHide() override;
  void OnUpdate() override;

 private:
  void addReloading(const char* name, bool (*reload)());
  void copy() const;
  void runScript();
  static void run(const Str& script);

  Ref<OnlineCommands> commands_;
  HIDDEN static inline LogView logs;            // outlives the window, and with it a game
  HIDDEN static inline bool isCleared = false;  // the player has read what was wrong with the mods
};

}  // namespace Tolvaran
