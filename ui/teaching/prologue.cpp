#include "ui/teaching/teach_ex_mgr.h"

namespace Tolvaran {

Task<> TeachExMgr::DoTest() {
  LATER("the prologue");
  co_return;
}

}  // namespace Tolvaran
