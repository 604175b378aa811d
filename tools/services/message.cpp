/*
 * Turns the body of a posted message into a Message. readMessage takes it apart with readParts if
 * the header names a boundary, else with pairs; either way the field "data" is then decrypted and
 * split by pairs into the values. Bodies that can't be read end in a Refusal with 400, which the
 * service sends back as the answer.
 */
#include "tools/services/message.h"

#include <charconv>

#include "core/crypto/crypto.h"

namespace Tolvaran::Services {

namespace {

using Fields = std::map<std::string, std::string>;

// "%26" for "&", as the game writes it into the values of the encrypted part
std::string unescaped(std::string_view text) {
  // A "%" without two hex digits after it stays as it is, and so does "+", which the Base64 in
  // "data" needs.
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    unsigned code = 0;
    auto digits = text.substr(std::min(i + 1, text.size()), 2);
    if (text[i] != '%' || digits.size() < 2 ||
        std::from_chars(digits.data(), digits.data() + 2, code, 16).ptr != digits.data() + 2) {
      plain += text[i];
      continue;
    }
    plain += char(code);
    i += 2;
  }
  return plain;
}

Fields pairs(std::string_view text) {
  Fields found;
  while (!text.empty()) {
    auto pair = text.substr(0, text.find('&'));
    text.remove_prefix(std::min(pair.size() + 1, text.size()));
    size_t equals = std::min(pair.find('='), pair.size());
    // Only the first "=" splits, so Base64 padding at the end stays in the value. Of equal names
    // the last wins.
    found[std::string(pair.substr(0, equals))] = unescaped(pair.substr(std::min(equals + 1, pair.size())));
  }
  return found;
}

std::string quoted(std::string_view line, std::string_view name) {
  // The space keeps "name" from being found inside "filename".
  size_t start = line.find(" " + std::string(name) + "=\"");
  if (start == line.npos) return {};
  start += name.size() + 3;
  return std::string(line.substr(start, line.find('"', start) - start));
}

void readParts(std::string_view body, const std::string& boundary, Message& message) {
  if (boundary.empty()) throw Refusal(400, "no boundary");
  const std::string mark = "--" + boundary;
  size_t at = body.find(mark);
  while (at != body.npos) {
    at += mark.size();
    if (body.substr(at, 2) == "--") return;
    size_t end = body.find("\r\n" + mark, at), text = body.find("\r\n\r\n", at);
    if (end == body.npos || text == body.npos || text > end) break;
    auto head = body.substr(at, text - at);
    // With an empty part the blank line runs into the next mark: text 40 gives end 42, and min
    // keeps the start from passing the end.
    std::string content(body.substr(std::min(text + 4, end), end - std::min(text + 4, end)));
    std::string file = quoted(head, "filename"), name = quoted(head, "name");
    (file.empty() ? message.fields[name] : message.files[file]) = std::move(content);
    // Skips the line break only, so that the loop finds itself on the next mark again.
    at = end + 2;
  }
  throw Refusal(400, "the message is cut");
}

}  // namespace

const std::string& Message::of(const Fields& all, const std::string& name) {
  static const std::string none;
  auto found = all.find(name);
  return found == all.end() ? none : found->second;
}

Message readMessage(const httplib::Request& request, const Keys& keys) {
  Message message;
  std::string type = request.get_header_value("Content-Type");
  if (size_t start = type.find("boundary="); start != type.npos)
    readParts(request.body, type.substr(start + 9), message);
  else
    message.fields = pairs(request.body);
  try {
    message.values = pairs(keys.decrypted(message.field("data")));
  } catch (const CryptoError& e) { throw Refusal(400, e.what()); }
  return message;
}

}  // namespace Tolvaran::Services
