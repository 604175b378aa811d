/*
 * Reads lines of dotted names into a tree of KProperty nodes and finds nodes in it by the same
 * names. OpenString checks each line and passes it to SetValue, which makes the nodes on the way;
 * the first bad line ends the reading with a PropertyError. When a name comes again, the later
 * line wins.
 */
#include "core/files/property.h"

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/text/lines.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"

namespace Tolvaran::VUD {

const KProperty* KProperty::GetProperty(std::string_view name) const {
  const KProperty* node = this;
  for (std::string_view part : splitText(name, ".")) {
    auto found = node->inner_.find(part);
    if (found == node->inner_.end()) return nullptr;
    node = &found->second;
  }
  return node;
}

void KProperty::SetValue(std::string_view name, std::string value) {
  KProperty* node = this;
  if (!name.empty()) {
    // Checked before the tree is touched, so a bad name changes nothing.
    if (!KPropertyReader::CheckName(name))
      throw PropertyError(formatText("Property name format error, name: {0}", name));
    for (std::string_view part : splitText(name, ".")) {
      // A node with nodes below it can't keep a value: after "a = 1", setting "a.b" drops the 1,
      // and setting "a" again clears "b" below.
      node->value_.reset();
      node = &node->inner_[std::string(part)];
    }
  }
  node->inner_.clear();
  node->value_ = std::move(value);
}

bool KPropertyReader::CheckName(std::string_view name) {
  for (std::string_view part : splitText(name, ".")) {
    auto allowed = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '_'; };
    if (part.empty() || !std::all_of(part.begin(), part.end(), allowed)) return false;
  }
  return true;
}

static std::string_view withoutComment(std::string_view value) {
  for (size_t at = 0; (at = value.find('#', at)) != value.npos; ++at) {
    // A '#' behind a backslash belongs to the value: "x \# y # z" is cut to "x \# y ", with the
    // backslash still there.
    if (at == 0 || value[at - 1] != '\\') return value.substr(0, at);
  }
  return value;
}

KProperty KPropertyReader::OpenString(std::string_view text) {
  KProperty root;
  int number = 0;
  for (std::string_view line; nextLine(text, line);) {
    ++number;
    line = trimmed(line);
    if (line.empty() || line[0] == '#') continue;
    size_t equals = line.find('=');
    if (equals == line.npos) {
      throw PropertyError(
          formatText("Property format error, could not find NameValueSeparator, line[{0}]: {1}", number, line));
    }
    std::string_view name = trimmed(line.substr(0, equals));
    if (!CheckName(name))
      throw PropertyError(formatText("Property format error, name format error, line[{0}]: {1}", number, line));
    // The comment must go before the escapes are resolved, since afterwards an escaped '#' would
    // look like the start of one. Comments are cut from the value only: a '#' in front of the '='
    // makes the name invalid.
    root.SetValue(name, KStringUtl::UnEscapeString(trimmed(withoutComment(line.substr(equals + 1))), '\\'));
  }
  return root;
}

KProperty KPropertyReader::Open(const std::string& file) {
  auto bytes = readFile(file);
  if (!bytes) throw PropertyError("there is no file " + file);
  return OpenString(GFileUtil::decode(*bytes, GFileUtil::GetFileEncoding(*bytes)));
}

}  // namespace Tolvaran::VUD
