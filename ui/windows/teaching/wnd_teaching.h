#pragma once
#include "ui/bindings/UI_TeachingWindow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The lessons by their groups, with what each is about. Starting one leaves a running game, which is saved first.
class Wnd_Teaching : public SingletonWindowEx<Wnd_Teaching, UI::InGame::UI_TeachingWindow> {
  GAME_CLASS(Wnd_Teaching)
 public:
  static constexpr const char* Prologue = "FristTeach";

  static Wnd_Teaching* ShowTeaching();
  void StartTeach();
  void ClickTeachMenu(UI::Event* event);
  void ClickTeachItem(UI::Event* event);
  void OpenTeachContent(const Str& name);

  void OnInit() override;
  void OnShown(const Objects& objs) override;

 private:
  void handOver();

  Str teaching;
};

}  // namespace Tolvaran
