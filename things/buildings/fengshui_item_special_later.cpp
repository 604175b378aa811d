// Operations that are declared and not built yet.
#include "things/buildings/fengshui_item_special.h"

namespace Tolvaran {

bool FengshuiItemSpecialCheck::Check(ItemThing*, FengshuiItemSpecial*) {
  return LATER("fengshui item special check: check");
}

}  // namespace Tolvaran
