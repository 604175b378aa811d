#pragma once
#include "ui/bindings/UI_BlueprintLabel.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The player's labels, which are tabs of the build menu: he adds and deletes them, and picks one for a blueprint.
class Wnd_BlueprintLabel : public SingletonWindowEx<Wnd_BlueprintLabel, UI::InGame::UI_BlueprintLabel> {
  GAME_CLASS(Wnd_BlueprintLabel)
 public:
  using Answer = Action<Str, int, Str>;  // the chosen label, the blueprint, its old label

  static bool isReserved(const Str& label);  // for a tab that the game has anyway
  // The answer comes once; it is the old label if the dialog is closed without a choice.
  void ShowBlueprintLabel(int key, const Str& oldlabel, const Answer& action);

  void OnInit() override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void Uplabellist();
  Str typed() const;
  void addLabel();
  void answer(const Str& label);

  int _key = 0;
  int oldindex = 0;  // of the layer behind all windows
  Str _oldlabel, selectlabel;
  Answer _backaction;
};

}  // namespace Tolvaran
