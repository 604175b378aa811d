#pragma once
#include "things/thing_mgr.h"

namespace Tolvaran {

// What saves and lists keep of a thing is its id; 0 is nothing.
template <class T>
T* thingOf(int id) {
  return id > 0 ? as<T>(ThingMgr::Instance->FindThingByID(id)) : nullptr;
}
inline int idOf(Thing* thing) { return thing ? thing->ID : 0; }

}  // namespace Tolvaran
