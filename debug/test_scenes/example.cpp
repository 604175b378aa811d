#include "core/crypto/crypto.h"
#include "core/text/format.h"
#include "debug/test_scenes/test_scene.h"

namespace Tolvaran {

// One text in all the forms that the encryption helpers give it.
static const TestScene exampleScene("Example", [](Wnd_TestScene& window) {
  const std::string text = "你好世界!", password = "password", cipher = AES::Encrypt(text, password);
  const std::string told = formatText(
      "Plain text: {0}\nMD5 hash: {1}\nBase64 encoding: {2}\nB64R encoding: {3}\nB64X encryption: {4}\nAES encryption: "
      "{5}{6}",
      text, hexText(md5(text), true), Base64::Encode(text), B64R::Encode(text), B64X::Encrypt(text, password), cipher,
      AES::Decrypt2Str(cipher, password));
  window.addLabel([told] { return told; });
});

}  // namespace Tolvaran
