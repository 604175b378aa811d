#pragma once
// Who of the party is to wear, eat or read an item of the bag.
#include "ui/bindings/UI_RPGSelectNpc.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class ItemThing;
class NpcRolepaintUI;

class Wnd_RPGSelectNpc : public SingletonWindowEx<Wnd_RPGSelectNpc, UI::InGame::UI_RPGSelectNpc> {
  GAME_CLASS(Wnd_RPGSelectNpc)
 public:
  Ref<ItemThing> UseThing;
  int BagIdx = 0;

  static bool isEquipment(ItemThing* item);
  void DoShow(ItemThing* thing, int bagidx);

  void OnInit() override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void render(int index, Element* entry);
  void UseItem(Npc* member, Element* entry);
  void equip(Npc* member);
  Str consume(Npc* member);  // why not; empty if it was done

  List<Ref<Npc>> party_;
  List<Ref<NpcRolepaintUI>> faces_;  // they follow what changes in the members
};

}  // namespace Tolvaran
