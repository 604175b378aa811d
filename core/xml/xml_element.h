#pragma once
#include "core/object/list.h"

namespace Tolvaran {

// An element kept as it stood in a file: parameters of definitions, whose meaning is up to their reader.
// Files that have no class of their own are built from such elements, and written with toXmlFile (core/xml/xml.h).
class XmlElement : public Object {
  GAME_CLASS(XmlElement)
 public:
  Str Name;
  Str InnerText;
  List<Ref<XmlElement>> Attributes;  // with name and text only
  List<Ref<XmlElement>> ChildNodes;

  // Null if there is none.
  Str GetAttribute(const Str& name) const;
  XmlElement* GetElement(const Str& name) const;

  void SetAttribute(const Str& name, const Str& text);
  // A new last element; its text may be null.
  XmlElement* AddElement(const Str& name, const Str& text = nullptr);
};

}  // namespace Tolvaran
