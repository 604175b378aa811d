#pragma once
// Definition files: objects as XML, by the descriptions of their classes.
//
//   <ThingDefs><List><ThingDef Name="Stone"><Tags><li>a</li></Tags></ThingDef></List></ThingDefs>
//
// Attributes and elements are found by the members' names, or by those that XML(...) gives them; "@Name" is an
// attribute, "#text" the element's own text. A plain value may stand in an attribute also where an element is usual.
// What belongs to no member is ignored, or collected by a member marked XML_REST. A value that doesn't fit its member
// rejects the whole text.
#include <stdexcept>

#include "core/object/class.h"

namespace Tolvaran {

class XmlElement;

// The text says where: "file:line: what".
class XmlError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

Ref<Object> fromXml(std::string_view xml, const Class* type, std::string_view rootName,
                    std::string_view source = "XML");
// Without a declaration. The root element bears the class's name unless another is given.
std::string toXml(const Object* o, std::string_view rootName = {});
// A whole file as players' definitions are stored: byte-order mark, declaration, two blanks a level.
std::string toXmlFile(const XmlElement* root);

// The root element bears the class's name, or another that the class gives: static constexpr const char* XmlRoot =
// "Defs";
template <class T>
std::string xmlRoot() {
  if constexpr (requires { T::XmlRoot; }) {
    return T::XmlRoot;
  } else {
    return std::string(T::classInfo()->shortName());
  }
}
template <class T>
Ref<T> fromXml(std::string_view xml, std::string_view source = "XML") {
  return static_cast<T*>(fromXml(xml, T::classInfo(), xmlRoot<T>(), source).get());
}

}  // namespace Tolvaran
