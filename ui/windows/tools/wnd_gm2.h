#pragma once
// A small tool window: tells a secret, or lets a world event happen.
#include "ui/bindings/UI_WindowGM.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_GM2 : public SingletonWindowEx<Wnd_GM2, UI::InGame::UI_WindowGM> {
  GAME_CLASS(Wnd_GM2)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  struct Entry {
    Str name, desc;
    Action<> fire;
  };
  using Fill = void (Wnd_GM2::*)();

  void fillSecrets();
  void fillEvents();
  void add(Str name, const Str& desc, const Action<>& fire);
  void showTab(int index);

  int tab_ = 0;
  std::vector<Entry> entries_;
  Dict<Str, int> titleNameCount;
};

}  // namespace Tolvaran
