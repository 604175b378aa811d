#pragma once
// One half of a barter: the goods of a side under their headings, and beside them what is put into the deal.
#include <set>

#include "uikit/list_view.h"
#include "uikit/loader.h"
#include "world/trade/wares.h"

namespace Tolvaran {

class TradeList {
 public:
  std::function<void(Ware&)> onClick;  // also for a ware whose condition isn't met
  std::function<void(Ware&)> onAdded;  // it was not in the deal before
  std::function<void(bool changed)> onValueChange;
  std::function<Str(const Ware&)> tipextra;

  void Init(UI::ListView* goods, UI::ListView* chosen);
  void Show(Wares* wares);  // they must stay until others are shown; null: none
  void settle();            // the deal is made: what went into it stays in sight, and no press changes it
  void refresh();
  static void tintIcon(UI::Loader& picture, const Ware& ware);

  Ware* selected() const { return selected_; }
  void select(Ware& ware);
  void ClearSelection();
  void choose(Ware& ware, int count);
  Str GetTip(const Ware& ware) const;

 private:
  struct Row {
    WareKind kind;
    Ware* ware;  // null: the heading
  };
  void renderGood(int index, UI::Element* cell);
  void renderChosen(int index, UI::Element* cell);
  void clickGood(UI::Event* event);
  void clickChosen(UI::Event* event);
  void click(Ware& ware, int direction);
  void mark(Ware& ware);  // as selected; the lists are to be drawn anew
  void reveal(const Ware& ware, UI::ListView* list);

  Ref<UI::ListView> goodsList_, chosenList_;
  Wares* wares_ = nullptr;
  std::vector<Row> rows_;
  std::vector<Ware*> chosen_;
  std::set<WareKind> folded_;
  bool isSettled_ = false;
  Ware* selected_ = nullptr;
  Ware* typedInto_ = nullptr;  // keeps its row while the count is typed, even at 0
};

}  // namespace Tolvaran
