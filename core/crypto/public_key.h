#pragma once
// What the game does with the public halves of a service's keys. Both are Base64 texts of the settings.
#include <string>
#include <string_view>

namespace Tolvaran {

// In blocks that only the service can read. Throws CryptoError.
std::string encryptFor(std::string_view modulus, std::string_view text);

// Whether the makers have published this file under this name. Without a key nothing counts as theirs.
bool isPublished(std::string_view publishingKey, std::string_view name, std::string_view content,
                 std::string_view signature);

}  // namespace Tolvaran
