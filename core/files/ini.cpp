/*
 * Turns text with "[section]" headers and "key=value" lines into a KIniObject, and writes such an
 * object back as text. OpenString hands the text line by line to a Parser, which carries the
 * section of the last header on to the values below it and gathers its complaints for one warning
 * at the end. Open puts reading and decoding of a file in front of that. Sections and keys lie in
 * vectors that are searched from the front, so saving keeps the order in which they were added.
 */
#include "core/files/ini.h"

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/text/lines.h"
#include "core/text/unicode.h"

namespace Tolvaran {

const std::string* KIniObject::KeyValues::find(std::string_view key) const {
  for (auto& [name, value] : values_) {
    if (name == key) return &value;
  }
  return nullptr;
}

void KIniObject::KeyValues::Set(std::string_view key, std::string_view value) {
  for (auto& [name, old] : values_) {
    if (name != key) continue;
    // Replaced in place, so a key keeps its position when the object is saved.
    old = value;
    return;
  }
  values_.emplace_back(key, value);
}

const KIniObject::KeyValues* KIniObject::find(std::string_view section) const {
  for (const KeyValues& values : sections_) {
    if (values.Name() == section) return &values;
  }
  return nullptr;
}

KIniObject::KeyValues& KIniObject::operator[](std::string_view section) {
  if (auto* found = find(section)) return const_cast<KeyValues&>(*found);
  // The vector may move its elements when it grows: references and pointers to other sections,
  // from here or from find, must not be kept across this call.
  return sections_.emplace_back(section);
}

bool KIniObject::RemoveSection(std::string_view section) {
  return std::erase_if(sections_, [&](const KeyValues& values) { return values.Name() == section; }) > 0;
}

namespace {

class Parser {
 public:
  KIniObject ini;
  std::string warnings;

  void read(std::string_view line) {
    // Counted before blank lines and comments are skipped, so that warnings name the line as an
    // editor shows it, from 1.
    ++number_;
    line = trimmed(line);
    if (line.empty() || line[0] == ';') return;
    if (line[0] == '[') {
      readSection(line);
    } else if (inside_) {
      readValue(line);
    }
  }

 private:
  template <class... A>
  void warn(std::string_view format, const A&... args) {
    warnings += formatText(format, args...);
  }

  void readSection(std::string_view line) {
    inside_ = false;  // what follows a header that can't be read belongs to nobody
    size_t close = line.find(']');
    if (line.find('[', 1) != line.npos) return warn("one more '[' in line {0}\n", number_);
    if (close == line.npos) return warn("miss ']' in line {0}\n", number_);
    // "[ a ] rest" gives "a": what stands behind the bracket is ignored.
    section_ = trimmed(line.substr(1, close - 1));
    if (ini.IsSectionExist(section_)) return warn("section '{0}' duplicate in line {1}\n", section_, number_);
    inside_ = true;
  }

  void readValue(std::string_view line) {
    // Searched from the second character, so a key has at least one: "=x" counts as a line without
    // '='. The first '=' found divides the line, and "a = b = c" gives the key "a" with the value
    // "b = c".
    size_t equals = line.find('=', 1);
    if (equals == line.npos) return warn("miss '=' in line {0}\n", number_);
    std::string_view key = trimmed(line.substr(0, equals));
    // The section is made here, by its first value: a header with nothing below it leaves nothing
    // in ini.
    auto& values = ini[section_];
    if (values.IsKeyExist(key)) return warn("multi key [{0}] in line {1}\n", key, number_);
    values.Set(key, trimmed(line.substr(equals + 1)));
  }

  int number_ = 0;
  std::string section_;
  // False until the first good header, so values above it are skipped without a warning.
  bool inside_ = false;
};

}  // namespace

KIniObject KIniReader::OpenString(std::string_view text, std::string_view name) {
  Parser parser;
  text = withoutMark(text);
  for (std::string_view line; nextLine(text, line);) parser.read(line);
  if (!parser.warnings.empty()) KLog::Warn("load {0} exception:\n{1}", name, parser.warnings);
  // A member of a local object isn't moved by a plain return, which would copy all sections.
  return std::move(parser.ini);
}

std::optional<KIniObject> KIniReader::Open(std::string_view file) {
  auto bytes = GFileUtil::ReadBytes(file);
  if (!bytes) {
    GException::ErrorMsg(formatText("load {0} exception: {1}", file, "there is no such file"));
    return std::nullopt;
  }
  return OpenString(GFileUtil::decode(*bytes, GFileUtil::GetFileEncoding(*bytes)), file);
}

void KIniSaver::Save(const KIniObject& ini, const std::string& file) {
  std::string text = "\xEF\xBB\xBF";
  // Comments and lines that were skipped in reading aren't in the object, so saving over the file
  // that was read loses them.
  for (const auto& section : ini.Sections()) {
    text += formatText("[{0}]\n", section.Name());
    for (auto& [key, value] : section.KeysAndValues()) text += formatText("{0}={1}\n", key, value);
    text += "\n";
  }
  writeFile(file, text);
}

}  // namespace Tolvaran
