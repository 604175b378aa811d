#pragma once
#include <string>

namespace Tolvaran {

// Random bytes that nobody can guess, as hexadecimal digits: for keys and tokens. Throws CryptoError if there are none.
std::string newSecret(size_t bytes = 32);

}  // namespace Tolvaran
