#pragma once
#include "ui/bindings/UI_QuickCityItem.h"
#include "ui/bindings/UI_QuickCityWindow.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/regions/policy_view.h"

namespace Tolvaran {

// All regions in one list, with what they yield and cost together.
class Wnd_QuickCityWindow : public SingletonWindowEx<Wnd_QuickCityWindow, UI::InGame::UI_QuickCityWindow> {
  GAME_CLASS(Wnd_QuickCityWindow)
 public:
  HIDDEN static void opensWith(const Str& region, bool withEvent);
  void ToRegionView(const Str& regionname);     // scrolls to its row
  void OpenRegionEvent(const Str& regionname);  // or its policies, while no event runs

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void UpdateRegionList();
  void UpRegionItemInfo(const Str& name);
  void UpdateProductAndCost();
  void UpdateEvent(Region* region);  // null: closes the side view

  Dict<Str, Ref<UI::InGame::UI_QuickCityItem>> QuickCityDic;
  std::set<Str> changed_;  // since the last frame
  PolicyView policies_;
  EventWatch events_;
};

}  // namespace Tolvaran
