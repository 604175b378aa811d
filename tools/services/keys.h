#pragma once
#include <openssl/evp.h>

#include "core/prelude.h"

namespace Tolvaran::Services {

// Keys that are made at the first start and stay in the service's folder. The game gets the public halves.
class Keys {
 public:
  explicit Keys(const std::string& folder);

  // Proves that this file was published here under this name.
  std::string signatureOf(std::string_view name, std::string_view content) const;
  // What a message's field "data" holds: Base64 of blocks encrypted with the game's half.
  std::string decrypted(std::string_view base64) const;
  std::string messages() const;                              // the game's half for messages, as its settings have it
  const std::string& shared() const { return shared_; }      // signs questions and answers of the account service
  const std::string& transfer() const { return transfer_; }  // password of stored texts

  std::string settings() const;  // for the game's section "Keys"

 private:
  using Key = std::shared_ptr<EVP_PKEY>;
  static Key kept(const std::string& file, const std::function<EVP_PKEY*()>& make);

  Key publishing_, messages_;
  static std::string keptText(const std::string& file, size_t length);

  std::string shared_, transfer_;
};

}  // namespace Tolvaran::Services
