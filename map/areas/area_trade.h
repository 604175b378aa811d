#pragma once
#include "map/areas/area_base.h"

namespace Tolvaran {

// Where goods for trade are laid down; nobody uses them for anything else.
class AreaTrade : public AreaBase {
  GAME_CLASS(AreaTrade)
 public:
  Set<Ref<ItemThing>> Things = Set<Ref<ItemThing>>::make();

  AreaTrade() : AreaBase("TradeSpace") {}
  int get_TiledID() const override { return -34; }
  void OnInit(AreaTypeDef* type) override;
  void OnItemEnter(int key, ItemThing* item) override;
  void OnItemLeave(int key, ItemThing* item) override;
  void OnAddGird(int key) override;
  void OnRemoveGird(int key) override;
};

}  // namespace Tolvaran
