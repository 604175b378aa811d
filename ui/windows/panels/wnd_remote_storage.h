#pragma once
#include "ui/bindings/UI_RemoteStorage.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// What the space ring holds, by type; the player takes items out at one of its buildings.
class Wnd_RemoteStorage : public SingletonWindowEx<Wnd_RemoteStorage, UI::InGame::UI_RemoteStorage> {
  GAME_CLASS(Wnd_RemoteStorage)
 public:
  HIDDEN static void opensWith(Thing* building);
  void ShowStorage(Thing* building) { ShowOrUpdate({building}); }

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void showType(int tab, const Str& search);  // tab 0: all types
  void showEntry(int index, Element* entry);
  void askCount(const Str& name);

  Ref<Thing> from;
  EventWatch watch_;
  bool changed_ = false;
  List<Str> types_, ShowingItems;
};

}  // namespace Tolvaran
