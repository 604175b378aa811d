#pragma once

namespace Tolvaran {

// A parameter that is changed: scripts give it, and find what became of it among the results.
template <class T>
using InOut = T&;

}  // namespace Tolvaran
