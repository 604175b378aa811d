#pragma once
#include "ui/bindings/UI_Wnd_InputNpc.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"

namespace Tolvaran {

enum class g_emNpcSex;

// Asks for somebody's names, and for a new person also for sex and race. Whoever asks checks the answer.
class Wnd_InputNpc : public SingletonWindowEx<Wnd_InputNpc, UI::InGame::UI_Wnd_InputNpc>, public IEscOverride {
  GAME_CLASS(Wnd_InputNpc)
 public:
  // Family name, given name, nickname (always none), sex, race
  using EventHandler = Action<Str, Str, Str, g_emNpcSex, Str>;
  enum Page { NewPerson, Renaming, Newborn };

  void Show(const EventHandler& callback) { open(callback, NewPerson, {}, {}); }
  // Mode 2 names a being that has just taken human form.
  void InputName(const EventHandler& callback, const Str& f, const Str& l, int mode = 0);
  void ShowCloseButton(bool show);  // until it closes
  void Esc() override;

  void OnInit() override;
  // With an Action<Str, Str> and the two present names: asks for new ones, and takes no refusal.
  HIDDEN static void opensWith(const Action<Str, Str>& named, const Str& family, const Str& given);
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void open(const EventHandler& callback, Page page, const Str& family, const Str& given);
  void prepare(const EventHandler& callback, Page page, const Str& family, const Str& given);
  void chooseSex(int page);
  void confirm();

  EventHandler cb;
};

}  // namespace Tolvaran
