/*
 * Implements encryption, digests and signatures on top of OpenSSL. Both ciphers go through
 * cipher(), which checks lengths and turns failures into a CryptoError; aes() adds a key computed
 * from the password, tripleDes() falls back to the configured key and start value. The text forms
 * wrap the byte forms in Base64, and decryption takes the same steps backwards. AES texts are
 * filled with zeros by hand, whereas triple DES uses the library's padding and carries the length
 * in front.
 */
#include "core/crypto/crypto.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include "core/crypto/key_settings.h"
#include "core/text/unicode.h"

namespace Tolvaran {
namespace {

const unsigned char* raw(std::string_view s) { return reinterpret_cast<const unsigned char*>(s.data()); }
unsigned char* raw(std::string& s) { return reinterpret_cast<unsigned char*>(s.data()); }

void check(bool ok, const char* what) {
  if (!ok) throw CryptoError(what);
}

std::string cipher(const EVP_CIPHER* kind, bool encrypt, bool padding, std::string_view key, std::string_view iv,
                   std::string_view bytes) {
  // OpenSSL reads the key and start value through bare pointers, so a short one would be read past
  // its end; of a longer start value only the first bytes count.
  check(int(key.size()) == EVP_CIPHER_key_length(kind), "the key has the wrong length");
  check(int(iv.size()) >= EVP_CIPHER_iv_length(kind), "the start value is too short");
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  check(EVP_CipherInit_ex(context.get(), kind, nullptr, raw(key), raw(iv), encrypt), "the cipher can't be started");
  EVP_CIPHER_CTX_set_padding(context.get(), padding);
  // One block more than the input, since padding can add up to a whole block.
  std::string out(bytes.size() + EVP_CIPHER_block_size(kind), 0);
  int written = 0, rest = 0;
  check(EVP_CipherUpdate(context.get(), raw(out), &written, raw(bytes), int(bytes.size())),
        "the text can't be converted");
  // Without padding this fails if the input isn't a multiple of the block size.
  check(EVP_CipherFinal_ex(context.get(), raw(out) + written, &rest), "the length or the padding is wrong");
  out.resize(written + rest);
  return out;
}

// A key takes long to compute, on purpose, and a file can have thousands of texts with the same password.
const std::string& keyFrom(std::string_view password, std::string_view salt) {
  struct Key {
    std::string password, salt, bytes = std::string(16, 0);
  };
  static thread_local std::unique_ptr<const Key> last;  // replaced as a whole: the work may be left at any place
  // Only the last key is kept, one per thread; the returned reference holds until this thread asks
  // with another password or salt.
  if (!last || last->password != password || last->salt != salt) {
    auto key = std::make_unique<Key>(std::string(password), std::string(salt));
    check(PKCS5_PBKDF2_HMAC_SHA1(password.data(), int(password.size()), raw(salt), int(salt.size()), 1000,
                                 int(key->bytes.size()), raw(key->bytes)),
          "no key from the password");
    last = std::move(key);
  }
  return last->bytes;
}

std::string aes(bool encrypt, std::string_view bytes, std::string_view password) {
  const KeySettings& settings = KeySettings::current();
  return cipher(EVP_aes_128_cbc(), encrypt, false, keyFrom(password, settings.SaltKey), settings.VIKey, bytes);
}

std::string tripleDes(bool encrypt, std::string_view bytes, std::string_view key, std::string_view iv) {
  const KeySettings& settings = KeySettings::current();
  return cipher(EVP_des_ede3_cbc(), encrypt, true, key.empty() ? settings.DefaultKey : key,
                iv.empty() ? settings.DefaultIV : iv, bytes);
}

void swapPairs(std::string& text) {
  // "abcde" becomes "badce": an odd last character stays, and a second pass restores the text.
  for (size_t i = 0; i + 1 < text.size(); i += 2) std::swap(text[i], text[i + 1]);
}

std::string combined(std::string_view bytes, std::string_view key) {
  std::string out(bytes);
  // An empty key leaves the bytes as they are and never reaches the % by zero; doing it twice with
  // the same key restores them.
  for (size_t i = 0; i < out.size() && !key.empty(); ++i) out[i] ^= key[i % key.size()];
  return out;
}

std::string hmac(const EVP_MD* digest, std::string_view key, std::string_view message) {
  std::string out(EVP_MAX_MD_SIZE, 0);
  unsigned size = 0;
  check(HMAC(digest, key.data(), int(key.size()), raw(message), message.size(), raw(out), &size), "no signature");
  out.resize(size);
  return hexText(out);
}

}  // namespace

std::string AES::Encrypt2Byte(std::string_view value, std::string_view password) {
  std::string padded(value);
  // Rounds up to whole blocks: 20 bytes become 32, while 16 stay 16 and an empty text stays empty.
  padded.resize((value.size() + 15) / 16 * 16, 0);
  return aes(true, padded, password);
}

std::string AES::Encrypt(std::string_view value, std::string_view password) {
  return Base64::Encode(Encrypt2Byte(value, password));
}

std::string AES::Decrypt(std::string_view bytes, std::string_view password) { return aes(false, bytes, password); }

std::string AES::DecryptBytes2Str(std::string_view bytes, std::string_view password) {
  std::string text = Decrypt(bytes, password);
  // Zeros at the end of the original text go as well; if all is zero, npos + 1 is 0 and the text
  // is empty.
  text.resize(text.find_last_not_of('\0') + 1);
  return text;
}

std::string AES::Decrypt2Str(std::string_view base64, std::string_view password) {
  return DecryptBytes2Str(Base64::Decode(base64), password);
}

std::string Base64::Encode(std::string_view bytes) {
  // 4 characters for each 3 bytes begun, plus one for the zero that EVP_EncodeBlock writes at the
  // end.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, 0);
  text.resize(EVP_EncodeBlock(raw(text), raw(bytes), int(bytes.size())));
  return text;
}

std::string Base64::Decode(std::string_view text) {
  std::string bytes(text.size() / 4 * 3, 0);
  int size = text.size() % 4 == 0 ? EVP_DecodeBlock(raw(bytes), raw(text), int(text.size())) : -1;
  check(size >= 0, "not a Base64 text");
  // EVP_DecodeBlock counts the = signs as bytes too: "QQ==" gives 3, of which 1 remains.
  for (size_t i = text.size(); i > 0 && text[i - 1] == '='; --i) --size;
  // More = signs than bytes would leave a negative size.
  check(size >= 0, "not a Base64 text");
  bytes.resize(size);
  return bytes;
}

std::string B64R::Encode(std::string_view value) {
  std::string text = Base64::Encode(value);
  swapPairs(text);
  return text;
}

std::string B64R::Decode(std::string_view value) {
  std::string text(value);
  swapPairs(text);
  return Base64::Decode(text);
}

std::string B64X::Encrypt(std::string_view value, std::string_view key) { return Base64::Encode(combined(value, key)); }
std::string B64X::Decrypt(std::string_view value, std::string_view key) { return combined(Base64::Decode(value), key); }

std::string KEncryptUtil::Encrypt(std::string_view bytes, std::string_view key, std::string_view iv) {
  uint32_t size = uint32_t(bytes.size());
  // High byte first: a size of 300 gives 0, 0, 1, 44.
  std::string message = {char(size >> 24), char(size >> 16), char(size >> 8), char(size)};
  return tripleDes(true, message.append(bytes), key, iv);
}

std::string KEncryptUtil::Decrypt(std::string_view bytes, std::string_view key, std::string_view iv) {
  std::string message = tripleDes(false, bytes, key, iv);
  check(message.size() >= 4, "the message has no length");
  uint32_t size = 0;
  // uint8_t keeps bytes from 128 up from turning negative and spoiling the higher bits.
  for (int i = 0; i < 4; ++i) size = size << 8 | uint8_t(message[i]);
  // The check for 4 bytes above makes sure that this subtraction can't wrap.
  check(size <= message.size() - 4, "the message is cut");
  return message.substr(4, size);
}

std::string KEncryptUtil::EncryptString(std::string_view text, std::string_view key, std::string_view iv) {
  return Base64::Encode(Encrypt(text, key, iv));
}

std::string KEncryptUtil::DecryptString(std::string_view base64, std::string_view key, std::string_view iv) {
  return Decrypt(Base64::Decode(base64), key, iv);
}

std::string KSignUtil::Sign(KSignType type, std::string_view key, std::string_view message) {
  switch (type) {
    case KSignType::HMAC_MD5: return hmac(EVP_md5(), key, message);
    case KSignType::HMAC_SHA1: return hmac(EVP_sha1(), key, message);
    case KSignType::HMAC_SHA256: return hmac(EVP_sha256(), key, message);
    case KSignType::UnSigned: break;
  }
  // UnSigned hands back the message itself, not hex digits.
  return std::string(message);
}

Md5Stream::Md5Stream() : context_(EVP_MD_CTX_new()) {
  check(EVP_DigestInit_ex(static_cast<EVP_MD_CTX*>(context_), EVP_md5(), nullptr), "no MD5");
}
Md5Stream::~Md5Stream() { EVP_MD_CTX_free(static_cast<EVP_MD_CTX*>(context_)); }
void Md5Stream::add(std::string_view bytes) {
  EVP_DigestUpdate(static_cast<EVP_MD_CTX*>(context_), bytes.data(), bytes.size());
}
// Ends the digest; nothing may be added afterwards.
std::string Md5Stream::finish() {
  std::string digest(16, 0);
  EVP_DigestFinal_ex(static_cast<EVP_MD_CTX*>(context_), raw(digest), nullptr);
  return digest;
}

std::string md5(std::string_view bytes) {
  Md5Stream stream;
  stream.add(bytes);
  return stream.finish();
}

std::string utf16Digest(std::string_view text) {
  std::u16string units = toUtf16(text);
  // 'A' is 0x0041 and becomes 0x4100, which a little-endian machine stores as 00 41.
  for (char16_t& unit : units) unit = char16_t(unit << 8 | unit >> 8);  // the high byte comes first
  return hexText(md5({reinterpret_cast<const char*>(units.data()), units.size() * 2}), true);
}

std::string hexText(std::string_view bytes, bool upper) {
  const char* digits = upper ? "0123456789ABCDEF" : "0123456789abcdef";
  std::string text;
  // 0xAF gives the digits 10 and 15, so "af"; unsigned bytes keep the index within 0 to 15.
  for (uint8_t b : bytes) text += {digits[b >> 4], digits[b & 15]};
  return text;
}

}  // namespace Tolvaran
