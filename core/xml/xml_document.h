#pragma once
#include <pugixml.hpp>

namespace Tolvaran {

// A comment or a CDATA section parts a text. Here each element has its whole text in one piece.
pugi::xml_parse_result parseXml(pugi::xml_document& document, std::string_view text);

}  // namespace Tolvaran
