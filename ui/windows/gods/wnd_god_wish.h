#pragma once
#include "ui/bindings/UI_GodWishItem.h"
#include "ui/bindings/UI_GodWishPanel.h"
#include "ui/windows/gods/god_city_build_helper.h"

namespace Tolvaran {

// Keeps the bubbles of waiting wishes over the buildings that they come from.
class Wnd_GodWish : public Object {
  GAME_CLASS(Wnd_GodWish)
 public:
  List<Ref<UI::InGame::UI_GodWishItem>> Items = List<Ref<UI::InGame::UI_GodWishItem>>::make();

  void Init(GodPractice* god, GodCityBuildHelper* city, UI::InGame::UI_GodWishPanel* ui);  // with those that wait
  void AddWishItem(int id);
  void RemoveWish(int id);
  void Update();
  void Hide();

 private:
  Ref<UI::InGame::UI_GodWishItem> GetItem();

  Ref<GodPractice> god_;
  Ref<GodCityBuildHelper> city_;
  Ref<UI::InGame::UI_GodWishPanel> UIInfo;
  std::vector<Ref<UI::InGame::UI_GodWishItem>> itemCache;
};

}  // namespace Tolvaran
