/*
 * Encrypts text with RSA and checks Ed25519 signatures, both through OpenSSL. Each call decodes
 * its Base64 key anew, and owning pointers free the OpenSSL objects even when a step throws.
 * Failures of encryptFor leave as CryptoError, while isPublished turns that same error into false.
 */
#include "core/crypto/public_key.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/rsa.h>

#include "core/crypto/crypto.h"

namespace Tolvaran {

namespace {

constexpr uint64_t PublicExponent = 65537;
// The least that PKCS#1 v1.5 padding takes of a block: a 2048-bit key has blocks of 256 bytes and
// room for 245 bytes of text in each.
constexpr size_t PaddingSize = 11;

template <auto free>
struct Freed {
  template <class T>
  void operator()(T* object) const {
    free(object);
  }
};
template <class T, auto free>
using Owned = std::unique_ptr<T, Freed<free>>;
using Key = Owned<EVP_PKEY, EVP_PKEY_free>;

const unsigned char* bytesOf(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

void insist(bool ok, const char* what) {
  if (!ok) throw CryptoError(what);
}

Key publicKey(std::string_view modulus) {
  std::string bytes = Base64::Decode(modulus);
  Owned<BIGNUM, BN_free> number(BN_bin2bn(bytesOf(bytes), int(bytes.size()), nullptr));
  Owned<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free> parts(OSSL_PARAM_BLD_new());
  OSSL_PARAM_BLD_push_BN(parts.get(), OSSL_PKEY_PARAM_RSA_N, number.get());
  OSSL_PARAM_BLD_push_uint64(parts.get(), OSSL_PKEY_PARAM_RSA_E, PublicExponent);
  // The builder has only kept a pointer to the number so far, so the number must live until this
  // call has copied it.
  Owned<OSSL_PARAM, OSSL_PARAM_free> list(OSSL_PARAM_BLD_to_param(parts.get()));
  Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free> context(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
  EVP_PKEY* key = nullptr;
  insist(EVP_PKEY_fromdata_init(context.get()) == 1 &&
             EVP_PKEY_fromdata(context.get(), &key, EVP_PKEY_PUBLIC_KEY, list.get()) == 1,
         "no public key");
  return Key(key);
}

}  // namespace

std::string encryptFor(std::string_view modulus, std::string_view text) {
  Key key = publicKey(modulus);
  size_t block = size_t(EVP_PKEY_get_size(key.get()));
  insist(block > PaddingSize, "the public key is too short");
  Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free> context(EVP_PKEY_CTX_new(key.get(), nullptr));
  insist(
      EVP_PKEY_encrypt_init(context.get()) == 1 && EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) == 1,
      "can't encrypt");
  std::string blocks;
  // Runs at least once, so an empty text still gives one block. With blocks of 256 bytes, 300
  // bytes are split into 245 and 55 and give 512.
  do {
    auto part = text.substr(0, block - PaddingSize);
    text.remove_prefix(part.size());
    std::string cipher(block, 0);
    size_t size = block;
    insist(EVP_PKEY_encrypt(context.get(), reinterpret_cast<unsigned char*>(cipher.data()), &size, bytesOf(part),
                            part.size()) == 1,
           "can't encrypt");
    blocks += cipher;
  } while (!text.empty());
  return blocks;
}

bool isPublished(std::string_view publishingKey, std::string_view name, std::string_view content,
                 std::string_view signature) {
  try {
    std::string bytes = Base64::Decode(publishingKey), proof = Base64::Decode(signature);
    // An Ed25519 public key has exactly 32 bytes; other lengths give null here and count as not
    // published.
    Key key(EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, bytesOf(bytes), bytes.size()));
    if (!key) return false;
    // The name is signed along with the content, so a signature doesn't hold for the same content
    // under another name.
    std::string message = std::string(name) + '\n' + std::string(content);
    Owned<EVP_MD_CTX, EVP_MD_CTX_free> context(EVP_MD_CTX_new());
    // Ed25519 hashes by itself, so no digest is named. Only 1 means a match: errors can be
    // negative and would pass as true without the comparison.
    return EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), bytesOf(proof), proof.size(), bytesOf(message), message.size()) == 1;
  } catch (const CryptoError&) { return false; }
}

}  // namespace Tolvaran
