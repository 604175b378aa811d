#pragma once
// The usual mode: clicks select one thing or area after the other on a cell, a double click all like things in sight,
// Shift adds and removes, a drag takes the most important ones within it.
#include "ui/logic/ui_logic_mode_base.h"

namespace Tolvaran {

class UILogicMode_Select : public IBasicMode {
  GAME_CLASS(UILogicMode_Select)
 public:
  int CurSelectKey = 0;
  int chooseIndex = 0;         // among all that lies on the cell
  bool selectAllSame = false;  // the last double click selected several
  Action<> ChooseAction;       // after every choice

  UILogicMode_Select() { Mode = g_emUILogicMode::Select; }

  void OnClickMap(Vec3 position, int key, int button) override;
  void OnDragBegin(Vec3 position, int key, int button) override;
  void OnDragEnd(Vec3 position, int key, int button) override;
  void DisDragging() override;
  void RightClick_Global() override { ClearSelect(); }
  void Esc_Global() override { ClearSelect(); }
  bool Esc_Global_HasAction() override { return get_CurSelectThing() || CurSelectArea; }

  void ClearSelect() override;
  void SelectNpcs(const List<Ref<Thing>>& npcs) override;
  void SelectThing(Thing* t) override;
  bool SelectNpc(Npc* npc) override;

  void DoSelectKey(Vec3 position, int key, int button, bool onlyselect);  // onlyselect: tells nobody
  void DoubleClickThing(Thing* t);
  bool IsSameThing(Thing* t, Thing* ot, bool click) const;
  List<Ref<Thing>> FindSameThings(Thing* t) const;  // with it; the nearest first
  void CancelSelect(Thing* t);
  void DoClear();
  static g_emSelectThingSort GetThingSelectType(Thing* t);

 private:
  struct Candidate {
    Ref<Thing> thing;
    Ref<AreaBase> area;
    g_emSelectThingSort sort;
  };
  std::vector<Candidate> candidates(Vec3 position, int key) const;
  void choose(const Candidate& chosen, const List<Ref<Thing>>& before, bool quiet);
  void add(Thing* t);
  void toggle(Thing* t);
  void replace(const List<Ref<Thing>>& things);
  void DragSelectThings(Vec3 from, Vec3 to);
  int GetSelectNpcType(Npc* npc) const;

  double lastclick_ = -1;
  int lastk_ = 0;
  std::optional<Vec3> beginpos_;  // of a drag
};

}  // namespace Tolvaran
