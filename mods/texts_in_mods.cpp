/*
 * Searches the scripts and definitions of mods for wanted texts that stand there between quotes or
 * long brackets, and collects for each text the mods that have it. authorsOf walks the folders and
 * sets search.mod before each file; lookThrough then tries each opening sign, and what lies
 * between goes to note, which compares it whole. A text with escapes is searched again, as it may
 * hold further quoted scripts.
 */
#include "mods/texts_in_mods.h"

#include "core/log/log.h"
#include "core/script/allowance.h"
#include "core/text/escapes.h"
#include "core/text/string_util.h"
#include "core/xml/xml_document.h"
#include "mods/mod_files.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {

namespace {

class TextSearch {
 public:
  explicit TextSearch(const List<Str>& wanted) {
    for (auto& text : wanted) {
      wanted_.Add(text);
      // For a wanted text of 5 signs this is 11, so lookThrough cuts 13 signs for tryQuotes:
      // enough for both quotes and 10 signs between them. Without a limit each lone quote would be
      // followed to the end of the file.
      longest_ = std::max(longest_, 2 * text.size() + 1);  // each sign may be escaped
    }
  }

  // Each quote may begin a text, as one in a comment may have no other.
  void lookThrough(std::string_view script) {
    for (size_t at = script.find_first_of("\"'["); at != script.npos; at = script.find_first_of("\"'[", at + 1))
      script[at] == '[' ? tryBrackets(script.substr(at)) : tryQuotes(script.substr(at, longest_ + 2));
  }

  Str mod;  // whose script it is
  Dict<Str, Set<Str>> authors = Dict<Str, Set<Str>>::make();

 private:
  void tryQuotes(std::string_view rest) {
    size_t end = 1;
    while (end < rest.size() && rest[end] != rest[0]) end += rest[end] == '\\' ? 2 : 1;
    // A backslash skips the sign behind it, so end can also pass the last sign; either way no
    // closing quote is within reach.
    if (end >= rest.size()) return;
    const std::string text = withoutEscapes(rest.substr(1, end - 1));
    note(text);
    // Shorter than what stood between the quotes means that escapes were taken out. Only then does
    // it go round again, with fewer signs each time, so this ends.
    if (text.size() < end - 1) lookThrough(text);  // a planned script may plan another one
  }

  // [[ ... ]] and [==[ ... ]==]; a break behind the first brackets doesn't count.
  void tryBrackets(std::string_view rest) {
    const size_t open = rest.find_first_not_of('=', 1);
    if (open == rest.npos || rest[open] != '[') return;
    // Behind [==[ open is 3, so the closing brackets get two signs, too.
    const std::string close = "]" + std::string(open - 1, '=') + "]";
    rest = rest.substr(open + 1, longest_ + close.size());
    const size_t end = rest.find(close);
    if (end == rest.npos) return;
    rest = rest.substr(0, end);
    if (rest.starts_with('\n')) rest.remove_prefix(1);
    note(rest);
  }

  void note(const Str& text) {
    if (!wanted_.Contains(text)) return;
    auto& mods = authors[text];
    if (!mods) mods = Set<Str>::make();
    mods.Add(mod);
  }

  Set<Str> wanted_ = Set<Str>::make();
  size_t longest_ = 0;
};

struct ScriptsInXml : pugi::xml_tree_walker {
  explicit ScriptsInXml(TextSearch& search) : search(search) {}
  bool for_each(pugi::xml_node& node) override {
    search.lookThrough(node.value());
    for (auto attribute : node.attributes()) search.lookThrough(attribute.value());
    return true;
  }
  TextSearch& search;
};

}  // namespace

Dict<Str, Set<Str>> authorsOf(const List<Str>& wanted) {
  TextSearch search(wanted);
  const auto lookInto = [&](const std::string& file, const Str& mod) {
    if (ModFiles::isOfGame({file, mod})) return;
    search.mod = mod.str();
    const std::string text = replaceAll(ModFiles::read(file, false).value_or(""), "\r", "");
    pugi::xml_document document;
    if (!lowerCase(file).ends_with(".xml")) return search.lookThrough(text);
    ScriptsInXml scripts(search);
    if (parseXml(document, text)) document.traverse(scripts);
  };
  const auto lookBelow = [&](std::string_view folder, std::string_view extension) {
    ModFiles::GetFiles(
        folder,
        [&](const std::string& file, const Str& mod) {
          // What goes wrong in one file ends the search of that file alone; authors found in it
          // before stay.
          try {
            Allowance::use("planned texts in " + mod.str(), [&] { lookInto(file, mod); });
          } catch (const std::exception& e) { KLog::Warn("{0}", e.what()); }
        },
        extension);
  };
  if (wanted.empty()) return search.authors;
  lookBelow("Scripts", ".lua");
  lookBelow("Settings", ".xml");
  lookBelow("Settings", ".txt");
  lookBelow("Language", ".xml");
  return search.authors;
}

}  // namespace Tolvaran
