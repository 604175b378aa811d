#pragma once
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "things/item_thing.h"

namespace Tolvaran {

// The ling that a used up item hands on to what is made of it. Most materials name no factor, and hand on all.
inline float lingForProduct(ItemThing& item) {
  auto& material = item.def->Item->BeMaterial;
  bool named = material && material->LingNumberRate != UNSET;
  return item.get_LingV() * (named ? material->LingNumberRate : 1);
}

}  // namespace Tolvaran
