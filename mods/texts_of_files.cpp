/*
 * Gathers the texts of files in one long string and answers whether a script comes from there. add
 * appends each value, cell or Lua file with a sign between that keeps neighbours apart. The
 * questions range from strict to loose: the script whole between two edges, the same with other
 * numbers and quoted words, a definition of the function it calls, or merely its names.
 */
#include "mods/texts_of_files.h"

#include "core/files/script_reach.h"
#include "core/text/escapes.h"
#include "core/text/unicode.h"
#include "core/xml/xml_document.h"
#include "mods/mod_files.h"
#include "mods/script_texts.h"

namespace Tolvaran {

static void addValue(std::string& texts, std::string_view value) {
  (texts += value) += '\0';
  if (value.find('\\') != value.npos) (texts += withoutEscapes(value)) += '\0';  // "say(\"hello\")"
}

static void addXml(const std::string& xml, std::string& texts) {
  struct Values : pugi::xml_tree_walker {
    explicit Values(std::string& texts) : texts(texts) {}
    bool for_each(pugi::xml_node& node) override {
      addValue(texts, trimmed(node.value()));
      for (auto attribute : node.attributes()) addValue(texts, trimmed(attribute.value()));
      return true;
    }
    std::string& texts;
  } values(texts);
  pugi::xml_document document;
  if (parseXml(document, xml)) document.traverse(values);
}

void TextsOfFiles::add(const std::string& file) {
  // haveNamesOf builds these from texts_, so they are out of date as soon as more text comes.
  names_.clear();
  const GameActs itself;  // whichever script has just asked for something
  std::string text = replaceAll(ModFiles::read(file, false).value_or(""), "\r", "");  // Lua drops them, too
  const std::string name = lowerCase(file);
  if (name.ends_with(".xml")) return addXml(text, texts_);
  if (name.ends_with(".lua")) {
    (texts_ += '\n') += text;
    if (text.find('\\') != text.npos) (texts_ += '\n') += withoutEscapes(text);  // also "say(\"hello\")"
    return;
  }
  std::ranges::replace_if(
      text, [](char c) { return c == '\t' || c == '\n'; }, '\0');
  addValue(texts_, text);
}

// Behind each value of a definition and each cell of a table stands a zero. Scripts also begin and end between quotes,
// as well as [[ ]], and with the last part of "gain|3|it:Take()".
static bool isEdge(char sign, char bracket, std::string_view blanks) {
  if (sign == '"' || sign == '\'') return blanks.find('\n') == blanks.npos;  // else it belongs to another line
  return sign == '\0' || sign == '|' || sign == bracket;
}
static constexpr const char* Blanks = " \t\r\n";
// at must be 1 or more, as at - 1 would wrap round and the search would start at the end; so both
// callers look from place 1 on.
static bool beginsAt(size_t at, std::string_view texts) {
  constexpr std::string_view Tag = "[lua=";
  if (at >= Tag.size() && lowerCase(std::string(texts.substr(at - Tag.size(), Tag.size()))) == Tag) return true;
  const size_t edge = texts.find_last_not_of(Blanks, at - 1);
  return edge != texts.npos && isEdge(texts[edge], '[', texts.substr(edge + 1, at - edge - 1));
}
static bool endsAt(size_t at, std::string_view texts) {
  const size_t edge = texts.find_first_not_of(Blanks, at);
  return edge != texts.npos && isEdge(texts[edge], ']', texts.substr(at, edge - at));
}

bool TextsOfFiles::contain(std::string_view script) const {
  const std::string_view wanted = trimmed(script), texts = texts_;
  // In "gain|3|it:Take()" the wanted "it:Take()" stands between '|' and the zero behind the value,
  // so it counts. In "x = it:Take()" the sign before it is '=', and the search goes on to the next
  // place.
  for (size_t at = texts.find(wanted, 1); at != texts.npos; at = texts.find(wanted, at + 1))
    if (beginsAt(at, texts) && endsAt(at + wanted.size(), texts)) return true;
  return false;
}

// What stands between the numbers and the quoted words of a script. Nothing if these may be more than words.
static std::vector<std::string_view> piecesOf(std::string_view script) {
  // For "it:Pay(3, me)" the pieces are "it:Pay(" and ", me)". What has no letter, digit or
  // underscore, such as the comma between two numbers, is left out.
  std::vector<std::string_view> pieces;
  size_t begin = 0;
  const auto endPiece = [&](size_t at, size_t next) {
    const std::string_view piece = trimmed(script.substr(begin, at - begin), " \t\r\n-");  // numbers may be below 0
    if (std::ranges::any_of(piece, isOfName)) pieces.push_back(piece);
    begin = next;
    return next;
  };
  for (size_t at = 0; at < script.size();) {
    const char c = script[at];
    if (c == '"' || c == '\'') {
      const size_t end = script.find(c, at + 1);
      const bool isWords =
          end != script.npos && script.substr(at + 1, end - at - 1).find_first_of("=({[\\'\"\n") == script.npos;
      // A word behind '[' chooses a member, so with another word there the script would do
      // something else. One such word, or one with signs of code in it, leaves the script without
      // pieces.
      if (!isWords || trimmed(script.substr(0, at)).ends_with('[')) return {};
      at = endPiece(at, end + 1);
    } else if (std::isdigit(static_cast<unsigned char>(c)) && (at == 0 || !isOfName(script[at - 1]))) {
      // Takes "2.5" and "0x1F" whole, while the 2 in "Item2" never gets here.
      size_t end = at;
      while (end < script.size() && (isOfName(script[end]) || script[end] == '.')) ++end;
      at = endPiece(at, end);
    } else {
      ++at;
    }
  }
  endPiece(script.size(), script.size());
  return pieces;
}

bool TextsOfFiles::containPieces(std::string_view script) const {
  constexpr size_t MostBetween = 100, MostPlaces = 1000;
  const std::vector<std::string_view> pieces = piecesOf(script);
  if (pieces.empty() || pieces[0] == trimmed(script)) return false;
  // A name alone stands in many a text, and Bells'low' calls it.
  if (std::ranges::none_of(pieces, [](auto piece) { return piece.find_first_of("=({") != piece.npos; })) return false;
  size_t first = texts_.find(pieces[0], 1);
  // Bounds the work when the first piece is a common one; after 1000 places the answer is no.
  for (size_t places = 0; first != texts_.npos && places < MostPlaces; ++places) {
    std::string_view rest = std::string_view(texts_).substr(first + pieces[0].size());
    const bool isAllThere =
        beginsAt(first, texts_) && std::all_of(pieces.begin() + 1, pieces.end(), [&](std::string_view piece) {
          // Pieces have to follow in order, each beginning at most 100 signs behind the end of the
          // one before. With "it:Pay(25, me)" in a file, ", me)" is found 2 signs behind
          // "it:Pay(", so "it:Pay(3, me)" counts as there.
          const size_t at = rest.substr(0, MostBetween + piece.size()).find(piece);
          if (at != rest.npos) rest.remove_prefix(at + piece.size());
          return at != rest.npos;
        });
    if (isAllThere) return true;
    first = texts_.find(pieces[0], first + 1);
  }
  return false;
}

// "Bells:Ring" of "Bells:Ring(bind, -3, 'low (E)')"; nothing if a script does more than call with plain values.
static std::string functionCalledBy(std::string_view script) {
  const size_t open = script.find('(');
  if (open == script.npos || !script.ends_with(')') || script.find_first_of("\r\n") != script.npos) return {};
  const std::string_view function = script.substr(0, open);
  if (!std::ranges::all_of(function, [](char c) { return isOfName(c) || c == '.' || c == ':'; })) return {};
  // before is the last sign that was no blank. It starts as a comma so that the first value may be
  // a quoted word; later ones need a real comma before them.
  char quote = 0, before = ',';
  for (size_t at = open + 1; at + 1 < script.size(); ++at) {
    const char c = script[at];
    if (quote && c == '\\') {
      ++at;
    } else if (quote) {
      if (c == quote) quote = 0;
    } else if (c == '"' || c == '\'') {
      if (before != ',') return {};  // os.exit'now'
      quote = c;
    } else if (!isOfName(c) && std::string_view(" ,.-").find(c) == std::string_view::npos) {
      // Brackets end up here, too, so a call among the values, as in Bells:Ring(now()), gives no
      // name.
      return {};
    }
    if (c != ' ') before = c;
  }
  return quote ? "" : std::string(function);
}

bool TextsOfFiles::defineWhatCalls(std::string_view script) const {
  std::string function = functionCalledBy(trimmed(script));
  const auto isDefined = [&] { return texts_.find("function " + function + "(") != texts_.npos; };
  if (function.empty()) return false;
  if (isDefined()) return true;
  const size_t sign = function.find_last_of(".:");  // one may stand there, and the other one here
  if (sign == function.npos) return false;
  // isDefined reads function anew, so after "Bells:Ring" it now looks for "Bells.Ring".
  function[sign] = function[sign] == '.' ? ':' : '.';
  return isDefined();
}

static void forEachName(std::string_view text, const std::function<void(std::string_view)>& use) {
  for (size_t at = 0, end; at < text.size(); at = end + 1) {
    for (end = at; end < text.size() && isOfName(text[end]);) ++end;
    if (end > at) use(text.substr(at, end - at));
  }
}

bool TextsOfFiles::haveNamesOf(std::string_view script) const {
  if (names_.empty()) forEachName(texts_, [&](auto name) { names_.emplace(name); });
  std::vector<std::string_view> pieces = piecesOf(script);
  // When piecesOf gives nothing, every name in the whole script is asked for, even its numbers and
  // quoted words. A script with no names at all gets true.
  if (pieces.empty()) pieces = {script};
  bool haveAll = true;
  for (auto piece : pieces) forEachName(piece, [&](auto name) { haveAll &= names_.contains(std::string(name)); });
  return haveAll;
}

}  // namespace Tolvaran
