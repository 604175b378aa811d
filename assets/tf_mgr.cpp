#include "assets/tf_mgr.h"

namespace Tolvaran {

Ref<TFMgr> TFMgr::Instance = new TFMgr;

}  // namespace Tolvaran

#include "assets/tf_mgr.inc"
