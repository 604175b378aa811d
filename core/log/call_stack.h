#pragma once
#include <string>

namespace Tolvaran {

// The calls that led here, one line each, from the caller outwards; `skip` leaves out the innermost ones.
std::string callStack(int skip = 0);

}  // namespace Tolvaran
