#pragma once
// Which dialogue the player has with a thing of an edited map.
#include "ui/bindings/UI_DlgSet.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class DlgDef;
class RPG_Element_InteractiveObject;
class Thing;

class Wnd_DlgSet : public SingletonWindowEx<Wnd_DlgSet, UI::InGame::UI_DlgSet> {
  GAME_CLASS(Wnd_DlgSet)
 public:
  Ref<Thing> curthing;
  Ref<RPG_Element_InteractiveObject> interactiveObject;

  HIDDEN static void opensWith(Thing* thing);
  void DoShow(Thing* thing) { ShowOrUpdate({thing}); }

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void fillList();
  void showChoice();
  void save();

  Ref<DlgDef> chosen_;
  bool changed_ = false;
};

}  // namespace Tolvaran
