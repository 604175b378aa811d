#pragma once

namespace Tolvaran {

// "Wooden" and "Display shelf" give "Wooden display shelf". Names whose words all begin with capitals keep them.
Str describedName(const Str& word, const Str& name);

}  // namespace Tolvaran
