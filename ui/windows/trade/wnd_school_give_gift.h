#pragma once
#include "ui/bindings/UI_SchoolGiveGift.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/trade/count_panel.h"
#include "world/trade/deal.h"

namespace Tolvaran {

// Presents for another sect; the first one opens trade with it.
class Wnd_SchoolGiveGift : public SingletonWindowEx<Wnd_SchoolGiveGift, UI::InGame::UI_SchoolGiveGift> {
  GAME_CLASS(Wnd_SchoolGiveGift)
 public:
  void ShowSchool(int school, const Str& title, const Str& desc = {});
  HIDDEN void layIn(const Dict<Str, int>& wanted);  // as far as it lies ready

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnHide() override;

 private:
  void UpdateInfo();
  void showStanding();
  void showReadiness();
  void ClickYes();

  int school_ = 0;
  std::optional<Deal> gift_;
  TradeList saleList;
  CountPanel count_;
};

}  // namespace Tolvaran
