#pragma once
// Tells about the selected ware, and sets how much of it goes into the deal.
#include "ui/windows/trade/trade_list.h"
#include "uikit/text_input.h"

namespace Tolvaran {

int typedCount(const UI::TextInput& field);  // only its digits count
void showCount(UI::TextInput& field, int count);

class CountPanel {
 public:
  struct Controls {
    Ref<UI::Controller> shown;
    Ref<UI::Component> slot, description;
    Ref<UI::Element> none, less, more, all;
    Ref<UI::TextInput> field;
  };

  void Init(const Controls& controls);
  void follow(TradeList* list);  // the ware that is selected there now; null: none
  void UpdateNum();

 private:
  void AddSelect(int count);

  Controls controls_;
  TradeList* list_ = nullptr;
  Ware* ware_ = nullptr;
};

}  // namespace Tolvaran
