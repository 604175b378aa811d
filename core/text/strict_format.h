#pragma once
#include "core/text/format.h"

namespace Tolvaran {

// For those who have to know whether a text fits its values: throws FormatError.
std::string formatStrictly(std::string_view format, std::span<const Arg> args);

}  // namespace Tolvaran
