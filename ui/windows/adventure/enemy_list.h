#pragma once
// The enemies that matter just now: those in sight, and all who fight.
#include "uikit/list_view.h"

namespace Tolvaran {

class EnemyList {
 public:
  static bool fightIsOn();

  void bind(UI::ListView* list);
  void update();
  void selectNext();  // the nearest comes first

 private:
  void add(int id);
  void remove(int id);
  void render(int index, UI::Element* entry) const;

  UI::ListView* list_ = nullptr;
  std::vector<int> byRank_, byDistance_;
  int picked_ = -1;  // in byDistance_
};

}  // namespace Tolvaran
