#pragma once
#include "core/xml/xml_element.h"

namespace Tolvaran {

// What one definition says in another language: elements named by the path of a member.
class XmlText : public Object {
  GAME_CLASS(XmlText)
 public:
  XML("@Name") Str Name;
  XML("@nParam") int nParam = 0;
  XML("@sParam") Str sParam;
  XML_REST List<Ref<XmlElement>> Params;
  XML("@Origin") Str Origin;
};

// A language file of definitions.
class XmlTexts : public Object {
  GAME_CLASS(XmlTexts)
 public:
  static constexpr const char* XmlRoot = "Texts";
  XML("List") XML_ITEM("Text") List<Ref<XmlText>> texts;
};

}  // namespace Tolvaran
