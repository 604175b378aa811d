#pragma once
#include "ui/bindings/UI_SchoolTrade.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/trade/count_panel.h"
#include "ui/windows/trade/trade_talk.h"

namespace Tolvaran {

// Barter with another sect or a travelling trader. Its arguments: the sect's number, or the trader's name and person.
class Wnd_SchoolTrade : public SingletonWindowEx<Wnd_SchoolTrade, UI::InGame::UI_SchoolTrade> {
  GAME_CLASS(Wnd_SchoolTrade)
 public:
  void ShowSchool(int school) { ShowOrUpdate({Value(school)}); }
  void ShowWalkTrader(const Str& walker, Npc* npc);
  static bool IsSchoolUseable(int schid);

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  bool meet(const Objects& objs);  // false: there is nothing to trade
  bool meetTrader(const Str& walker);
  void Refresh();
  void UpdateSchoolList();
  void ClickSchool(UI::Event* event);
  void showValues();
  void Talk(Occasion occasion);

  void DoSetBestPrice();
  void askOpinion();
  void rememberAnswer(bool answered);
  void propose();
  void conclude();

  int school_ = 0;  // 0 with a trader
  Ref<Trader> trader_;
  Ref<Npc> iconNpc;
  std::optional<Deal> deal_;
  TradeList buyList, saleList;
  CountPanel count_;
  bool answered_ = false;
};

}  // namespace Tolvaran
