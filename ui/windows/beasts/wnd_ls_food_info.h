#pragma once
#include "ui/bindings/UI_LsFood.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Npc;

// Every food that the player knows, with what it gives a spirit beast.
class Wnd_LsFoodInfo : public SingletonWindowEx<Wnd_LsFoodInfo, UI::InGame::UI_LsFood> {
  GAME_CLASS(Wnd_LsFoodInfo)
 public:
  HIDDEN static void opensWith(Npc* beast);  // or null
  static void ShowNpcFoodNu(OrNull<Npc> beast);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void renderFood(int index, Element* entry);

  List<Str> knowfoods;
};

}  // namespace Tolvaran
