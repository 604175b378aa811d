#pragma once
// What the player could sell now: goods in trade areas, in storage that is open for sale and in the space ring.

namespace Tolvaran {

class AreaTrade;
class ItemThing;

class PlayerTradeItemInfo : public Object {
  GAME_CLASS(PlayerTradeItemInfo)
 public:
  class SaleInfo : public Object {
    GAME_CLASS(SaleInfo)
   public:
    Str name;
    int Count = 0;
    int StorageCount = 0;  // of these, in the space ring
    int ThingId = 0;       // a single piece
    List<Ref<ItemThing>> things = List<Ref<ItemThing>>::make();

    void AddItem(ItemThing* item);
    void AddStorageCount(int add) { Count += add, StorageCount += add; }
    Str GetThingName() const;
    void CostItem(int count, List<int> keys = {});  // adds to keys, if there are any, where it was taken from
  };

  Dict<int, List<Ref<SaleInfo>>> RItems =
      Dict<int, List<Ref<SaleInfo>>>::make();  // single pieces: 0 treasures, 1 secret arts, 2 ways of cultivation
  Dict<int, Dict<Str, Ref<SaleInfo>>> m_dicSaleInfo =
      Dict<int, Dict<Str, Ref<SaleInfo>>>::make();  // the rest by rank and name
  List<int> keySort;                                // the ranks in order
  List<Ref<AreaTrade>> lstTradeArea = List<Ref<AreaTrade>>::make();

  List<Ref<SaleInfo>> GetRThings(int index) const { return RItems.get(index); }
  List<Ref<SaleInfo>> get_Fabaos() const { return RItems.get(0); }
  List<Ref<SaleInfo>> get_Esotericas() const { return RItems.get(1); }
  List<Ref<SaleInfo>> get_Gongs() const { return RItems.get(2); }
  void set_Fabaos(const List<Ref<SaleInfo>>& v) { RItems[0] = v; }
  void set_Esotericas(const List<Ref<SaleInfo>>& v) { RItems[1] = v; }
  void set_Gongs(const List<Ref<SaleInfo>>& v) { RItems[2] = v; }
  static int Item2RThingIdx(ItemThing* thing);  // -1: not a single piece
  void AddThing(ItemThing* thing);
  void AddStorage(const Str& name, int count);
  void Sort();

 private:
  SaleInfo* entry(int rate, const Str& name);
};

}  // namespace Tolvaran
