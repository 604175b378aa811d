#pragma once
// Entries gathered by name: each is shown once, with its count, sum and descriptions.
#include "core/object/dict.h"
#include "core/object/fn.h"
#include "core/object/marks.h"

namespace Tolvaran {

class ListFixItem : public Object {
  GAME_CLASS(ListFixItem)
 public:
  List<Str> desc;
  Str name;
  int count = 0;
  float value = 0;
  List<Value> datas;
};

class ListFix : public Object {
  GAME_CLASS(ListFix)
 public:
  using Show = Action<Str, float, Str, List<Value>>;  // title, sum, description, data

  explicit ListFix(bool showCount = true) : showcount(showCount) {}
  ListFixItem* AddItem(const Str& name, float value, const Str& des, const Value& itemdata);
  Dict<Str, Ref<ListFixItem>> GetItems() const { return m_mapDatas; }
  // From the smallest key to the greatest; the key is the sum unless another is given.
  void ItemDid(const Show& show, const Fn<float(ListFixItem*)>& key = {});

 private:
  Str titleOf(const ListFixItem& item) const;

  Dict<Str, Ref<ListFixItem>> m_mapDatas;
  bool showcount;
};

}  // namespace Tolvaran
