/*
 * Puts full-width brackets for [ and <, so no tag can open.
 */
#include "online/as_typed.h"

namespace Tolvaran {

Str asTyped(const Str& text) { return replaceAll(replaceAll(text.str(), "[", "［"), "<", "＜"); }

}  // namespace Tolvaran
