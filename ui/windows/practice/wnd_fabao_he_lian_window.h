#pragma once
#include "fight/fabao_he_lian_mgr.h"
#include "npc/npc.h"
#include "things/item_thing.h"
#include "ui/bindings/UI_FabaoHeLianWindow.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// A cultivator entrusts some of his insight to a piece of his equipment. Its argument is that person.
class Wnd_FabaoHeLianWindow : public SingletonWindowEx<Wnd_FabaoHeLianWindow, UI::InGame::UI_FabaoHeLianWindow> {
  GAME_CLASS(Wnd_FabaoHeLianWindow)
 public:
  HIDDEN static void opensWith(Npc* maker);
  void Show(Npc* maker) { ShowOrUpdate({maker}); }
  Ref<Npc> npc;

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void listTypes();
  void listEquipment();
  void listEntries(HelianKind kind);
  bool hasFoundation(FabaoHelianData* entry) const;
  void addButtons(FabaoHelianData* entry, const Str& lacks);
  void chooseEntry(FabaoHelianData* entry, const Str& art);
  void chooseItem(ItemThing* item);
  void showOutlook();
  void confirm();

  Ref<Npc> npcclone;  // as he is without his equipment
  HeLianType curtype = {};
  Ref<FabaoHelianData> attribute;
  Str sParam;
  Ref<ItemThing> curthing;
  EventWatch events_;
};

}  // namespace Tolvaran
