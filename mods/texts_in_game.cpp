#include "mods/texts_in_game.h"

#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/text/escapes.h"
#include "core/text/unicode.h"
#include "core/xml/xml_document.h"
#include "mods/mod_files.h"

namespace Tolvaran {

// Behind each value of a definition and each cell of a table stands a zero. Scripts also begin and end between quotes,
// and with the last part of "gain|3|it:Take()".
static constexpr std::string_view Edges("\0\"'|", 4);

static void addXml(const std::string& xml, std::string& texts) {
  struct Values : pugi::xml_tree_walker {
    explicit Values(std::string& texts) : texts(texts) {}
    bool for_each(pugi::xml_node& node) override {
      add(node.value());
      for (auto attribute : node.attributes()) add(attribute.value());
      return true;
    }
    void add(std::string_view value) { (texts += trimmed(value)) += '\0'; }
    std::string& texts;
  } values(texts);
  pugi::xml_document document;
  if (parseXml(document, xml)) document.traverse(values);
}

static std::string allTexts() {
  const GameActs itself;  // whichever script has just asked for something
  std::string texts(1, '\0');
  const auto forEach = [](const char* folder, std::string_view extension, auto add) {
    for (auto& file : filesBelow(GFileUtil::FindFile(folder), {extension}))
      add(ModFiles::read(file, false).value_or(""));
  };
  forEach("Settings", ".xml", [&](const std::string& xml) { addXml(xml, texts); });
  forEach("Settings", ".txt", [&](std::string table) {  // or a map: its scripts have \" for each "
    std::ranges::replace_if(
        table, [](char c) { return c == '\t' || c == '\r' || c == '\n'; }, '\0');
    texts += withoutEscapes(table) + '\0';
  });
  forEach("Scripts", ".lua", [&](const std::string& script) { texts += '\n' + script; });
  return texts;
}

bool standsInGame(std::string_view script) {
  static const std::string& texts = *new std::string(allTexts());
  const std::string_view wanted = trimmed(script);
  const auto isEdge = [&](size_t at) { return Edges.find(texts[at]) != Edges.npos; };
  for (size_t at = texts.find(wanted, 1); at != texts.npos; at = texts.find(wanted, at + 1))
    if (isEdge(at - 1) && isEdge(at + wanted.size())) return true;
  return false;
}

}  // namespace Tolvaran
