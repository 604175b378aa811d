/*
 * Keeps the service's four secrets in one folder and does the work that needs them. Each is read
 * from its file, or made and written when there is none, so they stay the same from one start to
 * the next. One key pair signs what is published, the other decrypts messages, and settings gives
 * out the values that belong to them as lines of text.
 */
#include "tools/services/keys.h"

#include <openssl/pem.h>
#include <openssl/rsa.h>
#include <sys/stat.h>

#include "core/crypto/crypto.h"
#include "core/crypto/secret.h"
#include "core/files/file_io.h"

namespace Tolvaran::Services {

namespace {

constexpr int MessageKeyBits = 512;  // what the game's messages are made for
constexpr size_t SharedKeyLength = 15, TransferPasswordLength = 65;

void check(bool ok, const char* what) {
  if (!ok) throw CryptoError(what);
}

const unsigned char* raw(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

// Without a part it reads the raw 32 bytes of an Ed25519 key; with one, that number of the key,
// highest byte first and without leading zeros.
std::string publicBytes(EVP_PKEY* key, const char* part) {
  if (!part) {
    std::string bytes(32, 0);
    size_t size = bytes.size();
    check(EVP_PKEY_get_raw_public_key(key, reinterpret_cast<unsigned char*>(bytes.data()), &size), "no public key");
    return bytes;
  }
  BIGNUM* number = nullptr;
  check(EVP_PKEY_get_bn_param(key, part, &number), "no public key");
  std::string bytes(BN_num_bytes(number), 0);
  BN_bn2bin(number, reinterpret_cast<unsigned char*>(bytes.data()));
  BN_free(number);
  return bytes;
}

}  // namespace

// An empty file counts as none and is filled anew. A text found there is returned as it is,
// whatever its length.
std::string Keys::keptText(const std::string& file, size_t length) {
  std::string text = readFile(file).value_or("");
  if (text.empty()) writeFile(file, text = newSecret(length).substr(0, length));
  return text;
}

Keys::Keys(const std::string& folder) {
  // Must come before the first file is written. It holds for the whole process: a file asked for
  // with 0666 gets 0600.
  umask(077);  // all that this program writes is its owner's alone
  publishing_ = kept(folder + "/publishing.pem", [] { return EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519"); });
  messages_ =
      kept(folder + "/messages.pem", [] { return EVP_PKEY_Q_keygen(nullptr, nullptr, "RSA", size_t(MessageKeyBits)); });
  shared_ = keptText(folder + "/shared.key", SharedKeyLength);
  transfer_ = keptText(folder + "/transfer.key", TransferPasswordLength);
}

Keys::Key Keys::kept(const std::string& file, const std::function<EVP_PKEY*()>& make) {
  std::unique_ptr<BIO, decltype(&BIO_free)> in(BIO_new_file(file.c_str(), "r"), BIO_free);
  if (in) {
    Key key(PEM_read_bio_PrivateKey(in.get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
    // A file that opens but can't be read as a key stops the start. Making a new key here would
    // overwrite the old one for good.
    check(key != nullptr, "a kept key is damaged");
    return key;
  }
  Key key(make(), EVP_PKEY_free);
  check(key != nullptr, "no key can be made");
  std::unique_ptr<BIO, decltype(&BIO_free)> out(BIO_new_file(file.c_str(), "w"), BIO_free);
  check(out && PEM_write_bio_PrivateKey(out.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr),
        "a key can't be kept");
  return key;
}

std::string Keys::signatureOf(std::string_view name, std::string_view content) const {
  // Name and content are signed as one, so a signature doesn't fit the same content under another
  // name. An Ed25519 signature has 64 bytes.
  std::string message = std::string(name) + '\n' + std::string(content), signature(64, 0);
  size_t size = signature.size();
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  check(EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, publishing_.get()) == 1 &&
            EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(signature.data()), &size, raw(message),
                           message.size()) == 1,
        "can't sign");
  return Base64::Encode(signature);
}

// RSA works block by block: a key of 512 bits makes blocks of 64 bytes, of which the padding takes
// at least 11. A text of 130 bytes thus comes as three blocks holding, say, 53, 53 and 24. No
// blocks at all give an empty text.
std::string Keys::decrypted(std::string_view base64) const {
  std::string blocks = Base64::Decode(base64), text;
  size_t block = size_t(EVP_PKEY_get_size(messages_.get()));
  std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> context(EVP_PKEY_CTX_new(messages_.get(), nullptr),
                                                                      EVP_PKEY_CTX_free);
  check(EVP_PKEY_decrypt_init(context.get()) == 1 &&
            EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) == 1 && blocks.size() % block == 0,
        "not a message");
  for (size_t at = 0; at < blocks.size(); at += block) {
    std::string part(block, 0);
    // Goes in as the room there is and comes out as the length of the text, so each block needs it
    // set again.
    size_t size = part.size();
    check(EVP_PKEY_decrypt(context.get(), reinterpret_cast<unsigned char*>(part.data()), &size, raw(blocks) + at,
                           block) == 1,
          "the message is for another service");
    text.append(part, 0, size);
  }
  return text;
}

std::string Keys::messages() const { return Base64::Encode(publicBytes(messages_.get(), "n")); }

// The shared key and the transfer password stand here in full, but only the public halves of the
// two key pairs.
std::string Keys::settings() const {
  return "ServiceShared=" + shared_ + "\nServiceMessages=" + messages() + "\nServiceTransfer=" + transfer_ +
         "\nServicePublishing=" + Base64::Encode(publicBytes(publishing_.get(), nullptr)) + "\n";
}

}  // namespace Tolvaran::Services
