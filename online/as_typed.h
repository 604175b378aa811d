#pragma once

namespace Tolvaran {

// A stranger's text for a place where brackets can be tags: they show as brackets, and do nothing.
Str asTyped(const Str& text);

}  // namespace Tolvaran
