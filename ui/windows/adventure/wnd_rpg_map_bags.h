#pragma once
// The bag that the party shares. The right button uses an item, the left one throws it away.
#include "ui/bindings/UI_RPGBag.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_RPGMapBags : public SingletonWindowEx<Wnd_RPGMapBags, UI::InGame::UI_RPGBag> {
  GAME_CLASS(Wnd_RPGMapBags)
 public:
  int InUsed = -1;  // the slot for whose item somebody is being chosen

  void Uplist();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void render(int index, Element* entry);
  void DoUseItem(int index);
  void DropItem(int index);

  EventWatch events_;
};

}  // namespace Tolvaran
