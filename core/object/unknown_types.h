#pragma once
#include <string>
#include <vector>

namespace Tolvaran {

// Classes and enumerations that described members refer to but that have no description, each with the members that
// need it: "Tolvaran::Wolf (Den.Owner, Pack.All)". Such members can be neither saved nor read by scripts.
std::vector<std::string> findUnknownTypes();

}  // namespace Tolvaran
