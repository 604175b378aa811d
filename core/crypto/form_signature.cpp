/*
 * Joins the fields as name=value in the map's sorted order, puts the key last, and hashes the
 * lowercased whole with MD5.
 */
#include "core/crypto/form_signature.h"

#include "core/crypto/crypto.h"
#include "core/text/unicode.h"

namespace Tolvaran {

std::string formSignature(const std::map<std::string, std::string>& form, std::string_view key) {
  std::string text;
  for (auto& [name, value] : form) text += (text.empty() ? "" : "&") + name + "=" + value;
  text += "&key=" + std::string(key);
  return hexText(md5(lowerCase(text)));
}

}  // namespace Tolvaran
