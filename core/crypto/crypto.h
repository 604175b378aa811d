#pragma once
// Encryption, digests and signatures. Bytes travel in std::string; every operation may run on any thread.
#include <stdexcept>
#include <string>
#include <string_view>

namespace Tolvaran {

struct CryptoError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Password-based encryption of texts: a storage format. A wrong password isn't noticed here, it gives a text of
// garbage.
class AES {
 public:
  static std::string Encrypt(std::string_view value, std::string_view password);  // Base64 text
  static std::string Encrypt2Byte(std::string_view value, std::string_view password);
  static std::string Decrypt2Str(std::string_view base64, std::string_view password);
  static std::string DecryptBytes2Str(std::string_view cipher, std::string_view password);  // without the padding
  static std::string Decrypt(std::string_view cipher, std::string_view password);           // padding included
};

struct Base64 {
  static std::string Encode(std::string_view bytes);
  static std::string Decode(std::string_view text);
};

// Base64 with neighbouring characters swapped.
struct B64R {
  static std::string Encode(std::string_view value);
  static std::string Decode(std::string_view value);
};

// Base64 of a text combined with a repeated key.
struct B64X {
  static std::string Encrypt(std::string_view value, std::string_view key);
  static std::string Decrypt(std::string_view value, std::string_view key);
};

// Triple DES with the length in front of the message; an empty key or start value means the one of the settings.
class KEncryptUtil {
 public:
  static std::string Encrypt(std::string_view bytes, std::string_view key = {}, std::string_view iv = {});
  static std::string Decrypt(std::string_view cipher, std::string_view key = {}, std::string_view iv = {});
  static std::string EncryptString(std::string_view text, std::string_view key = {}, std::string_view iv = {});
  static std::string DecryptString(std::string_view base64, std::string_view key = {}, std::string_view iv = {});
};

enum class KSignType { UnSigned, HMAC_MD5, HMAC_SHA1, HMAC_SHA256 };

struct KSignUtil {
  static std::string Sign(KSignType type, std::string_view key, std::string_view message);
};

std::string md5(std::string_view bytes);         // 16 bytes
std::string utf16Digest(std::string_view text);  // MD5 of its UTF-16 form in capital digits, as saves carry it
std::string hexText(std::string_view bytes, bool upper = false);

class Md5Stream {
 public:
  Md5Stream();
  ~Md5Stream();
  void add(std::string_view bytes);
  std::string finish();

 private:
  void* context_;
};

}  // namespace Tolvaran
