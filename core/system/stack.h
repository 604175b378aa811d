#pragma once
#include <span>

namespace Tolvaran {

std::span<const char> stackOfThread();  // of the one that asks; it is used from the end

}  // namespace Tolvaran
