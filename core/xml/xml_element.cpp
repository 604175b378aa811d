/*
 * Finds and changes the attributes and children of an element. Both are lists of XmlElement,
 * searched from the front by name.
 */
#include "core/xml/xml_element.h"

namespace Tolvaran {

static XmlElement* named(const List<Ref<XmlElement>>& elements, const Str& name) {
  for (auto& element : elements) {
    // The first of several with the same name wins; later ones are reached only through the list.
    if (element->Name == name) return element;
  }
  return nullptr;
}

Str XmlElement::GetAttribute(const Str& name) const {
  const XmlElement* attribute = named(Attributes, name);
  return attribute ? attribute->InnerText : Str();
}

XmlElement* XmlElement::GetElement(const Str& name) const { return named(ChildNodes, name); }

static Ref<XmlElement> element(const Str& name, const Str& text) {
  auto element = make<XmlElement>();
  element->Name = name;
  element->InnerText = text;
  return element;
}

void XmlElement::SetAttribute(const Str& name, const Str& text) {
  if (XmlElement* attribute = named(Attributes, name)) {
    // Replaced in place, so the attribute keeps its position and its name isn't added twice.
    attribute->InnerText = text;
  } else {
    Attributes.Add(element(name, text));
  }
}

XmlElement* XmlElement::AddElement(const Str& name, const Str& text) {
  ChildNodes.Add(element(name, text));
  // The list owns the new element; the caller only borrows the pointer.
  return ChildNodes.last();
}

}  // namespace Tolvaran

#include "core/xml/xml_element.inc"
