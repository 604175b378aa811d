#pragma once

namespace Tolvaran {

// As people type it, also with a decimal comma: "1,5" is less than two, but "1,500" more than a thousand.
std::optional<float> parseTyped(std::string_view text);

}  // namespace Tolvaran
