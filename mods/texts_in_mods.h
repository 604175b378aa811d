#pragma once

namespace Tolvaran {

// Of each text, which of the mods that are there have written it between quotes, in their scripts or in those of their
// definitions, as one that a script plans for later.
Dict<Str, Set<Str>> authorsOf(const List<Str>& wanted);

}  // namespace Tolvaran
