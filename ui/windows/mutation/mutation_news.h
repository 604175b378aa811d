#pragma once

namespace Tolvaran {

// Shows what the simulation says that a mutation has done, beside its message.
void tellOfMutations(const Str& what, const Value& value);

}  // namespace Tolvaran
