#pragma once
#include <string_view>

namespace Tolvaran {

enum class KLogLevel { Debug, Info, Warn, Error, Fatal };

std::string_view levelName(KLogLevel level);
KLogLevel levelFromName(std::string_view name);  // in any letter case; Debug when there is no such level

}  // namespace Tolvaran
