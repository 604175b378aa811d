#pragma once
#include "things/thing_mgr.h"

namespace Tolvaran {

// Saves and lists refer to a thing by its id; 0 means none.
template <class T>
T* thingOf(int id) {
  return id > 0 ? as<T>(ThingMgr::Instance->FindThingByID(id)) : nullptr;
}
inline int idOf(Thing* thing) { return thing ? thing->ID : 0; }

}  // namespace Tolvaran
