#pragma once

namespace Tolvaran {

// Which of the texts the mods that are there have written between quotes, in their scripts or in those of their
// definitions, as one that a script plans for later. With `of`, only that mod counts.
Set<Str> textsInMods(const List<Str>& wanted, const Str& of = {});

}  // namespace Tolvaran
