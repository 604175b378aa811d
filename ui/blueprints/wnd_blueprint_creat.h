#pragma once
#include "ui/bindings/UI_BlueprintCreat.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Thing;

// The player names and describes a blueprint: a new one, which it photographs, or one that he has.
// Each opening makes a new dialog. `act` hears whether a change was stored, at least once.
class Wnd_BlueprintCreat : public WindowEx<UI::InGame::UI_BlueprintCreat> {
  GAME_CLASS(Wnd_BlueprintCreat)
 public:
  static Wnd_BlueprintCreat* BlueprintCreat(const List<Ref<Thing>>& buildings, const List<int>& floorkeys,
                                            const Action<bool>& act = {});
  static Wnd_BlueprintCreat* BlueprintModify(const Str& oldname, const Str& olddes, int key,
                                             const Action<bool>& act = {});
  void OnInit() override;
  void OnHide() override;

 private:
  enum Purpose { Making, Changing };

  static Ref<Wnd_BlueprintCreat> open(Purpose purpose, const Str& name, const Str& des, int sort,
                                      const Action<bool>& act);
  Task<> photograph();
  void confirm();

  int blueprintkey = 0;
  Action<bool> action;
  bool _doact = false;            // it has been called
  int beginkey = 0, lastkey = 0;  // lower left and upper right cell
  List<Ref<Thing>> buildings;
  List<int> floorkeys;
  HIDDEN Ref<Engine::Texture> tex;
};

}  // namespace Tolvaran
