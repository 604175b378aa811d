#pragma once
#include <map>
#include <string>
#include <string_view>

namespace Tolvaran {

// The account service and the game sign what they tell each other with a key that both know. The case of letters
// doesn't count.
std::string formSignature(const std::map<std::string, std::string>& form, std::string_view key);

}  // namespace Tolvaran
