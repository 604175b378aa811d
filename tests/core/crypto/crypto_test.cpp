/*
 * Checks the ciphers, encodings and signatures, partly by going there and back and partly against
 * fixed results that other programs must agree with.
 */
#include "core/crypto/crypto.h"

using namespace Tolvaran;

TEST(AES, TextsComeBack) {
  // An empty text, exactly one block of 16 bytes, and characters of several bytes.
  for (std::string text : {std::string(), std::string(16, 'a'), std::string("天地玄黄, 宇宙洪荒")}) {
    std::string secret = AES::Encrypt(text, "password");
    EXPECT_EQ(AES::Decrypt2Str(secret, "password"), text);
    EXPECT_EQ(secret, AES::Encrypt(text, "password"));
    // Another password must not bring the text back, except for the empty one, which comes back
    // under any.
    EXPECT_EQ(AES::Decrypt2Str(secret, "other") == text, text.empty());
  }
  EXPECT_EQ(AES::Encrypt2Byte(std::string(17, 'a'), "p").size(), 32u);
  // Five characters are filled up with eleven zeros, which Decrypt leaves in place. The length is
  // given because the literal would otherwise end at its first zero.
  EXPECT_EQ(AES::Decrypt(AES::Encrypt2Byte("12345", "p"), "p"), std::string("12345\0\0\0\0\0\0\0\0\0\0\0", 16));
}

TEST(AES, DamagedTextsAreErrors) {
  EXPECT_THROW(AES::Decrypt2Str("not base64!", "p"), CryptoError);
  // Proper Base64, but five bytes are no whole block.
  EXPECT_THROW(AES::Decrypt2Str(Base64::Encode("short"), "p"), CryptoError);
}

TEST(Crypto, KnownResults) {
  EXPECT_EQ(Base64::Encode("abcd"), "YWJjZA==");
  EXPECT_EQ(Base64::Decode("YWJjZA=="), "abcd");
  // Base64 with each pair of letters swapped: "YWJj" becomes "WYjJ".
  EXPECT_EQ(B64R::Encode("abc"), "WYjJ");
  EXPECT_EQ(B64R::Decode("WYjJ"), "abc");
  EXPECT_EQ(B64X::Decrypt(B64X::Encrypt("你好", "key"), "key"), "你好");
  EXPECT_EQ(hexText(md5(""), true), "D41D8CD98F00B204E9800998ECF8427E");
  EXPECT_EQ(KSignUtil::Sign(KSignType::HMAC_MD5, "key", "The quick brown fox jumps over the lazy dog"),
            "80070713463e7749b90c2dc24911e275");
  EXPECT_EQ(KSignUtil::Sign(KSignType::UnSigned, "key", "text"), "text");
}

TEST(KEncryptUtil, ChecksTheLengthItFinds) {
  EXPECT_EQ(KEncryptUtil::DecryptString(KEncryptUtil::EncryptString("你好")), "你好");
  EXPECT_THROW(KEncryptUtil::Decrypt(KEncryptUtil::Encrypt("text"), "another key of 24 letter"), CryptoError);
}
