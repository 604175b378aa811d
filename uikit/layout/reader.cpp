/*
 * Turns indented text into trees of LayoutLine. read() goes through the text once, cuts each line
 * into a name and its words with split(), and hangs it under the nearest line above that is
 * indented less. Lines without indentation start a block or family, or fill the tables of colors,
 * fonts and skins. What can't be taken goes into errors with its place, and reading carries on
 * with the next line. readFolder() feeds file after file into the same tables, so their order
 * decides which of two equal names stays.
 */
#include "uikit/layout/reader.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "core/files/listing.h"

namespace Tolvaran::UI {
namespace {

// Cuts a line at its blanks; quotes hold blanks together. False when a quote stays open.
bool split(std::string_view line, std::vector<std::string>& out) {
  std::string piece;
  bool quoted = false, any = false;
  for (size_t i = 0; i < line.size(); ++i) {
    char c = line[i];
    if (c == '"') {
      quoted = !quoted;
      any = true;
    } else if (c == '\\' && i + 1 < line.size() && (line[i + 1] == 'n' || line[i + 1] == '"')) {
      piece += line[++i] == 'n' ? '\n' : '"';
    } else if (!quoted && (c == ' ' || c == '\t')) {
      if (any) out.push_back(std::move(piece));
      piece.clear();
      any = false;
      // Two spaces before # start a comment, one does not: in a #b the #b is a piece of its own.
      if (line.substr(i).starts_with("  #")) return true;
    } else {
      piece += c;
      any = true;
    }
  }
  if (any) out.push_back(std::move(piece));
  return !quoted;
}

}  // namespace

const std::string* LayoutLine::word(std::string_view name) const {
  for (auto& [word, value] : words)
    if (word == name) return &value;
  // Null says that the word is absent; a word given alone answers an empty text.
  return nullptr;
}

void LayoutFiles::read(const std::string& file, std::string_view text) {
  auto name = std::make_shared<const std::string>(file);
  std::vector<std::pair<size_t, LayoutLine*>> open;  // indentation of the lines above
  int number = 0;
  while (!text.empty()) {
    auto line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(text.size(), line.size() + 1));
    ++number;
    if (line.ends_with('\r')) line.remove_suffix(1);
    size_t indent = line.find_first_not_of(" \t");
    if (indent == line.npos || line[indent] == '#') continue;

    std::vector<std::string> pieces;
    LayoutLine parsed;
    parsed.file = name;
    parsed.number = number;
    if (!split(line.substr(indent), pieces)) {
      errors.push_back(parsed.place() + ": a quote is not closed");
      continue;
    }
    parsed.name = pieces[0];
    for (size_t i = 1; i < pieces.size(); ++i) {
      // Only the first = cuts, so a=b=c gives the word a with the value b=c; without one, the
      // whole piece is the word.
      size_t equals = pieces[i].find('=');
      parsed.words.emplace_back(pieces[i].substr(0, equals),
                                equals == std::string::npos ? "" : pieces[i].substr(equals + 1));
    }

    // With lines open at 0, 2 and 4, a new one at 2 closes 4 and 2 and becomes a child of 0. A tab
    // counts as one character. After that no pointer in open leads into the siblings, so push_back
    // may move them.
    if (indent > 0) {
      while (!open.empty() && open.back().first >= indent) open.pop_back();
      if (open.empty()) {
        errors.push_back(parsed.place() + ": this line belongs to no component");
        continue;
      }
      constexpr size_t Deepest = 100;
      if (open.size() > Deepest) {
        errors.push_back(parsed.place() + ": this line lies too deep");
        continue;
      }
      auto& siblings = open.back().second->lines;
      siblings.push_back(std::move(parsed));
      open.emplace_back(indent, &siblings.back());
      continue;
    }
    open.clear();
    if (parsed.name == "color") {
      for (auto& [word, value] : parsed.words) colors[word] = value;
      continue;
    }
    if (parsed.name == "font" || parsed.name == "skin" || parsed.name == "family") {
      // The first word must stand alone: font title size=20 is kept as title, font size=20 is
      // refused.
      if (parsed.words.empty() || !parsed.words[0].second.empty()) {
        errors.push_back(parsed.place() + ": " + parsed.name + " needs a name");
        continue;
      }
      auto kind = parsed.name;
      parsed.name = parsed.words[0].first;
      parsed.words.erase(parsed.words.begin());
      if (kind != "family") {
        auto& all = kind == "font" ? fonts : skins;
        all[parsed.name] = std::move(parsed);
        continue;
      }
      families.push_back(std::move(parsed));
      open.emplace_back(0, &families.back());
      continue;
    }
    auto& block = blocks[parsed.name];
    if (block.file && *block.file == file)  // of another file it is meant
      errors.push_back(parsed.place() + ": " + parsed.name + " stands in line " + std::to_string(block.number) +
                       ", too; the later one counts");
    block = std::move(parsed);
    open.emplace_back(0, &block);
  }
}

void LayoutFiles::readFolder(const std::string& folder) {
  std::vector<std::filesystem::path> files;
  for (auto& entry : entriesIn(folder))
    if (entry.path().extension() == ".ui") files.push_back(entry.path());
  // Folders list their files in no promised order; sorting makes the same file win each time.
  std::sort(files.begin(), files.end());
  for (auto& path : files) {
    std::ifstream in(path);
    std::stringstream text;
    text << in.rdbuf();
    read(path.filename().string(), text.str());
  }
}

}  // namespace Tolvaran::UI
