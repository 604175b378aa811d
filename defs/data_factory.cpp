/*
 * Removes one key or everything from the three dictionaries together, and marks the values as
 * modified even if there was nothing to remove.
 */
#include "defs/data_factory.h"

namespace Tolvaran {

void DataFactory::DeleteKey(const Str& key) {
  IntDatas.Remove(key);
  StringDatas.Remove(key);
  FloatDatas.Remove(key);
  isModify = true;
}

void DataFactory::Clear() {
  IntDatas.Clear();
  StringDatas.Clear();
  FloatDatas.Clear();
  isModify = true;
}

}  // namespace Tolvaran

#include "defs/data_factory.inc"
