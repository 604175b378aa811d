#pragma once
#include <bitset>

#include "map/areas/area_base.h"

namespace Tolvaran {

// Where the player keeps items. What its filter takes is settled by UpdateStorageCharValue, and asked for by numbers:
// each kind of item has one.
class AreaStorage : public AreaBase {
  GAME_CLASS(AreaStorage)
 public:
  SAVED List<int> ExcludeItemLables;  // as older saves have them
  SAVED Vec2 IncludeItemRate{0, 12};  // above the first, up to the second
  SAVED List<bool> IncludeElement{true, true, true, true, true, true, true};
  SAVED Set<int> ExcludeItemLable = Set<int>::make();
  SAVED int Priority = 0;
  SAVED List<bool> IncludeItemQ{true, true, true, true, true};
  SAVED bool onlyFSItem = false;
  SAVED bool CanSale = false;
  SAVED bool onlyBigFish = false;

  AreaStorage() : AreaBase("StorageSpace") {}
  static int GetItemStorageCharValue(OrNull<ItemThing> item);
  static int GetQidx(float q);
  static int GetCharValue(bool bigfish, int qidx, bool fsitem, int ek, int label, int rate);
  bool CheckItemValid(int key) const;
  bool CheckItemVaild(OrNull<ItemThing> item) const;
  void UpdateStorageCharValue();
  void CleanExcludeItems(bool all = false);

  int get_TiledID() const override { return -34; }
  void OnInit(AreaTypeDef* type) override;
  void OnAfterLoad() override;
  void OnAddGird(int key) override;
  void OnRemoveGird(int key) override;
  void SpaceFree(SpaceThing* slot) override;
  void OnBuildingEnter(int key, BuildingThing* building) override;
  void OnBuildingLeave(int key, BuildingThing* building) override;

 private:
  struct {
    std::bitset<128> labels;
    std::bitset<8> elements, qualities;
    int aboveRate = 0, mostRate = 0;
    bool fsItem = false, bigFish = false;
  } accepted_;
};

}  // namespace Tolvaran
