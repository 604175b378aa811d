/*
 * Merges entries of the same name into one item with a count and a sum, and shows the items sorted
 * by a key.
 */
#include "core/text/list_fix.h"

#include "core/text/format.h"

namespace Tolvaran {

ListFixItem* ListFix::AddItem(const Str& name, float value, const Str& des, const Value& itemdata) {
  Ref<ListFixItem>& item = m_mapDatas[name];
  if (!item) {
    item = new ListFixItem;
    item->name = name;
  }
  ++item->count;
  item->value += value;
  item->datas.Add(itemdata);
  // The same description is kept once, though the count, the sum and datas grow with each call.
  if (!item->desc.Contains(des)) item->desc.Add(des);
  return item;
}

Str ListFix::titleOf(const ListFixItem& item) const {
  return item.count > 1 && showcount ? Str(formatText("[{1}]{0}", item.name, item.count)) : item.name;
}

void ListFix::ItemDid(const Show& show, const Fn<float(ListFixItem*)>& key) {
  std::vector<std::pair<float, Ref<ListFixItem>>> items;
  for (auto& [name, item] : m_mapDatas) items.emplace_back(key ? key(item) : item->value, item);
  // Stable, so items with equal keys stay in the order in which the map gave them.
  std::stable_sort(items.begin(), items.end(), [](auto& a, auto& b) { return a.first < b.first; });
  for (auto& [order, item] : items) {
    std::string description;
    for (const Str& part : item->desc) {
      if (!part.empty()) description += part.str() + "\n\n";
    }
    show(titleOf(*item), item->value, description, item->datas);
  }
}

}  // namespace Tolvaran

#include "core/text/list_fix.inc"
