#pragma once

namespace Tolvaran {

// The question before people leave the sect for good. If nobody stays, it also says that the sect ends with that.
// Without a question it is empty unless that is so.
Str withEndOfSect(const Str& question, const List<int>& leaving);

}  // namespace Tolvaran
