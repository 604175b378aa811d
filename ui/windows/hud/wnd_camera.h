#pragma once
// Pictures of the map for the player to keep: what is in sight, or all of it.
#include "core/tasks/task.h"
#include "engine/draw/image.h"
#include "ui/bindings/UI_WindowCamera.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_Camera : public SingletonWindowEx<Wnd_Camera, UI::InGame::UI_WindowCamera> {
  GAME_CLASS(Wnd_Camera)
 public:
  static inline Str LastFile;

  void TakePhoto();
  void TakeAllPhoto();
  // level: 0 as large as the screen, 1 twice as wide, ...
  HIDDEN static Task<> DoTakePhoto(int level, bool hideUI);
  HIDDEN static Task<> DoTakeFullPhoto(int level);
  static Str GetFileName();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

  // Photos hide the interface. Once the player has broken out to his menu, only he can begin with them.
  HIDDEN static bool isAllowed();

 private:
  void run(Task<> photo);
  static void OnTakePhoto(const Engine::Image& picture);

  bool isPlayersChoice_ = false, takes_ = false;
};

}  // namespace Tolvaran
