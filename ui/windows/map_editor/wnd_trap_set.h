#pragma once
// The traps of an edited map: areas that tell the map's scripts who walks in. The one that is worked on is drawn.
#include "ui/bindings/UI_TrapSet.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class AreaBase;
class RPG_Element_Area;
class Thing;

class Wnd_TrapSet : public SingletonWindowEx<Wnd_TrapSet, UI::InGame::UI_TrapSet> {
  GAME_CLASS(Wnd_TrapSet)
 public:
  Ref<AreaBase> lastarea;

  void UpdateList();
  void AddNewTrap();
  void ModifyTrap(AreaBase* area);
  void RemoveTrap(RPG_Element_Area* element);
  void DoTrap();
  void ReTrap();
  void EditTrap();
  void ChangeMode();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
  void OnDispose() override;

 private:
  enum Tool { Painting, Erasing };

  void AreaChange(Thing*, const List<Value>& objs);
  bool isInHand(Tool tool) const;
  void draw(bool shown);

  HIDDEN Tool tool_ = Painting;
};

}  // namespace Tolvaran
