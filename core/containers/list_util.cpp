/*
 * Cuts a text after maxcount characters; the three dots come on top.
 */
#include "core/containers/list_util.h"

#include "core/text/unicode.h"

namespace Tolvaran {

Str DataTools_l::GetMaxDes(const Str& des, int maxcount) {
  return int(charCount(des)) > maxcount ? Str(firstChars(des, maxcount)) + "..." : des;
}

}  // namespace Tolvaran
