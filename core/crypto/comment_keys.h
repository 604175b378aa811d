#pragma once
#include "core/crypto/crypto.h"

namespace Tolvaran {

// How the comment service knows its players. Whoever has the secret key of one can change what is hers; the others,
// also scripts on her own machine, only see another that is made from it.
struct CommentKeys {
  // messageKey: the service's own, so that no other one learns what belongs here
  static std::string secret(std::string_view account, std::string_view messageKey) {
    return made(account, "comments " + std::string(messageKey));
  }
  static std::string shown(std::string_view secret) { return made(secret, "shown"); }

 private:
  static std::string made(std::string_view key, std::string_view text) {
    constexpr size_t Length = 32;
    return KSignUtil::Sign(KSignType::HMAC_SHA256, key, text).substr(0, Length);
  }
};

}  // namespace Tolvaran
