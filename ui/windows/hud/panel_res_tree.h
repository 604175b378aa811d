#pragma once
// What the sect has in store: spirit stones, influence, and seven groups of goods that unfold into their kinds.
#include "ui/bindings/UI_WindowGameMain.h"
#include "ui/framework/panel_base.h"

namespace Tolvaran {

class ItemThing;
class ThingDef;
class TreeViewRes;

class Panel_ResTree : public Panel_Base {
  GAME_CLASS(Panel_ResTree)
 public:
  Panel_ResTree() = default;
  HIDDEN explicit Panel_ResTree(UI::InGame::UI_WindowGameMain* screen);

  void OnShow(const List<Value>& objs) override;
  void UpdateData();
  HIDDEN void fitScreen();  // ends above the buttons of whoever is selected

  struct Shortage {
    ThingDef* def;
    int have, need;
  };
  HIDDEN static std::vector<Shortage> shortages();  // what open orders wait for
  static Str iconOf(ThingDef* item);
  // Selects and looks at the next such item after the one with this id, or at whoever carries it.
  HIDDEN static bool showNextItem(const std::function<bool(ItemThing*)>& fits, int& lastId);

 private:
  void showGroup(int group, int count, const Str& parts, TreeViewRes& tree);
  void showItem(ThingDef* def, TreeViewRes& tree);

  Ref<UI::InGame::UI_WindowGameMain> screen_;
  std::set<int> unfolded_;
  int lastindex = 0;
};

}  // namespace Tolvaran
