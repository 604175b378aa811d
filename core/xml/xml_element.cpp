#include "core/xml/xml_element.h"

namespace Tolvaran {

static XmlElement* named(const List<Ref<XmlElement>>& elements, const Str& name) {
  for (auto& element : elements) {
    if (element->Name == name) return element;
  }
  return nullptr;
}

Str XmlElement::GetAttribute(const Str& name) const {
  const XmlElement* attribute = named(Attributes, name);
  return attribute ? attribute->InnerText : Str();
}

XmlElement* XmlElement::GetElement(const Str& name) const { return named(ChildNodes, name); }

}  // namespace Tolvaran

#include "core/xml/xml_element.inc"
