#pragma once
#include "work/toils/toil_on.h"

namespace Tolvaran {

// Orders name somebody or something by itself or by its id.
inline int idGiven(const List<Value>& objs, int index) {
  if (index >= objs.Count()) return 0;
  return objs[index].isNumber() ? objs[index].to<int>() : idOf(objs[index].to<Thing*>());
}

}  // namespace Tolvaran
