#pragma once
#include "ui/bindings/UI_OptSet.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

class RPG_InteractiveOpt;

// One thing that the player can do with something on an edited map: by a template of the map's scripts, or described
// here. The answer is the option, or what was given if the maker cancels.
class Wnd_OptSet : public OneTimeDialog<UI::InGame::UI_OptSet> {
  GAME_CLASS(Wnd_OptSet)
 public:
  Ref<RPG_InteractiveOpt> oldopt;
  Action<RPG_InteractiveOpt*> backaction;

  static Wnd_OptSet* DoShow(const Action<RPG_InteractiveOpt*>& back, OrNull<RPG_InteractiveOpt> oldopt);
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  enum Page { ScriptTemplate, Custom };
  void confirm();
  void answer();
};

}  // namespace Tolvaran
