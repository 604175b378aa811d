#pragma once
// The usual mode: clicks select one thing or area after the other on a cell, a double click all like things in sight,
// Shift adds and removes, a drag takes the most important ones within it.
#include "game/enums/ui_logic_mode.h"
#include "ui/logic/ui_logic_mode_base.h"

namespace Tolvaran {

class UILogicMode_Select : public IBasicMode {
  GAME_CLASS(UILogicMode_Select)
 public:
  static inline Ref<UILogicMode_Select> Instance;
  int CurSelectKey = 0;
  int chooseIndex = 0;         // among all that lies on the cell
  bool selectAllSame = false;  // the last double click selected several
  Action<> ChooseAction;       // after every choice
  HIDDEN int added = 0;        // counts every selection, also of the same thing

  UILogicMode_Select() { Mode = g_emUILogicMode::Select; }

  void OnClickMap(Vec3 position, int key, int button) override;
  void OnDragBegin(Vec3 position, int key, int button) override;
  void OnDragEnd(Vec3 position, int key, int button) override;
  void DisDragging() override;
  void OnUpdate(int key, float dt) override;
  void OnDestroy() override { Instance = nullptr; }
  void RightClick_Global() override;
  void Esc_Global() override;
  bool Esc_Global_HasAction() override;

  void ClearSelect() override;
  void SelectNpcs(const List<Ref<Thing>>& npcs) override;
  void SelectThing(OrNull<Thing> t) override { DoSelectThing(t, true); }
  bool SelectNpc(OrNull<Thing> npc) override;
  void AddVirtualSelect(ISelectAdditionUpdate* source) override;
  void RemoveVirtualSelect(ISelectAdditionUpdate* source) override { sources_.Remove(source); }

  void DoSelectThing(OrNull<Thing> t, bool clear);
  bool get_NeedOpenTargetSelect() const;
  static int GetSelectPlayerType(OrNull<Npc> npc);  // 0 none of ours, 1 visitor, 2 disciple, 3 spirit beast, 4 animal
  void DoSelectKey(Vec3 position, int key, int button, bool onlyselect);  // onlyselect: tells nobody
  void DoubleClickThing(OrNull<Thing> t);
  bool IsSameThing(OrNull<Thing> t, OrNull<Thing> ot, bool click) const;
  List<Ref<Thing>> FindSameThings(Thing* t) const;  // with it; the nearest first
  void CancelSelect(OrNull<Thing> t);
  void DoClear();
  static g_emSelectThingSort GetThingSelectType(OrNull<Thing> t);

 private:
  struct Candidate {
    Ref<Thing> thing;
    Ref<AreaBase> area;
    g_emSelectThingSort sort;
  };
  std::vector<Candidate> candidates(Vec3 position, int key, Npc* named) const;
  void choose(const Candidate& chosen, const List<Ref<Thing>>& before, bool quiet);
  bool clickSources(Vec3 position, int key, int button);
  void offer(const std::vector<Candidate>& found, bool quiet);
  void announce();
  static bool shift();
  void add(Thing* t);
  void toggle(Thing* t);
  void replace(const List<Ref<Thing>>& things);
  bool DragSelectThings(Vec3 from, Vec3 to);
  int GetSelectNpcType(Npc* npc) const;

  List<Ref<ISelectAdditionUpdate>> sources_;
  double lastclick_ = -1;
  int lastk_ = 0;
  std::optional<Vec3> beginpos_;  // of a drag
};

}  // namespace Tolvaran
