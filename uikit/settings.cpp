/*
 * Loads a table of texts from XML and installs a lookup in it as translate.
 */
#include "uikit/settings.h"

#include <pugixml.hpp>

namespace Tolvaran::UI {

bool Settings::readTexts(std::string_view xml) {
  pugi::xml_document document;
  // A failed parse leaves the former translate in place.
  if (!document.load_buffer(xml.data(), xml.size())) return false;
  std::unordered_map<std::string, Str> texts;
  for (auto text : document.child("Texts").children("Text")) texts[text.attribute("Key").value()] = text.text().get();
  translate = [texts = std::move(texts)](const Str& text) {
    auto found = texts.find(text.str());
    // Texts without an entry come back unchanged.
    return found == texts.end() ? text : found->second;
  };
  return true;
}

}  // namespace Tolvaran::UI
