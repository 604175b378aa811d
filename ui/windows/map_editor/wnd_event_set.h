#pragma once
#include "ui/bindings/UI_EventSet.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

class RPG_Event_Callback;
enum class g_emRPG_Element_Type;

// A script that runs when something happens to a thing or in a trap. The answer is as that of Wnd_OptSet.
class Wnd_EventSet : public OneTimeDialog<UI::InGame::UI_EventSet> {
  GAME_CLASS(Wnd_EventSet)
 public:
  Ref<RPG_Event_Callback> oldevent;
  Action<RPG_Event_Callback*> backaction;
  g_emRPG_Element_Type Element_Type = {};

  static Wnd_EventSet* DoShow(const Action<RPG_Event_Callback*>& back, OrNull<RPG_Event_Callback> oldopt,
                              g_emRPG_Element_Type Element_Type);
  void UpdateType();
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  void confirm();
  void answer();
};

}  // namespace Tolvaran
