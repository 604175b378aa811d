#pragma once
#include "assets/tf_mgr.h"
#include "core/text/string_util.h"

namespace Tolvaran {

// Names one after the other, as the player's language separates them.
template <class Names>
std::string listNames(const Names& names) {
  return joinText(TFMgr::Instance->get_SpaceConnect() ? ", " : "、", names);
}

}  // namespace Tolvaran
