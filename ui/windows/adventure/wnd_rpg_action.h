#pragma once
// What the one person whom the player leads can do with a thing: a popup at the pointer.
#include "ui/bindings/UI_RpgAction.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_RPGAction : public SingletonWindowEx<Wnd_RPGAction, UI::InGame::UI_RpgAction> {
  GAME_CLASS(Wnd_RPGAction)
 public:
  void ShowAct(const List<Ref<Thing>>& ts, OrNull<Npc> him);  // for the first of the things

 private:
  void offer(const Str& name, bool possible, Npc* actor, const Action<>& act);
};

}  // namespace Tolvaran
