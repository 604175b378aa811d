#pragma once

namespace Tolvaran {

class Callable;

// Whether a function isn't called for now. Whoever calls it gets null.
inline bool (*isAtRest)(const Callable& function) = nullptr;

}  // namespace Tolvaran
