/*
 * Draws bytes from OpenSSL's random generator and writes them as hexadecimal digits, so 32 bytes
 * become 64 characters.
 */
#include "core/crypto/secret.h"

#include <openssl/rand.h>

#include "core/crypto/crypto.h"

namespace Tolvaran {

std::string newSecret(size_t bytes) {
  std::string random(bytes, 0);
  if (RAND_bytes(reinterpret_cast<unsigned char*>(random.data()), int(bytes)) != 1)
    throw CryptoError("no random bytes");
  return hexText(random);
}

}  // namespace Tolvaran
