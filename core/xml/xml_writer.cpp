#include <pugixml.hpp>
#include <sstream>

#include "core/xml/xml.h"
#include "core/xml/xml_element.h"
#include "core/xml/xml_form.h"

namespace Tolvaran {

namespace {

constexpr int DEEPEST = 100;

std::string textOf(const Type& type, const void* place) {
  if (type.kind == Kind::Bool) return *static_cast<const bool*>(place) ? "true" : "false";
  if (type.kind == Kind::Enum) {
    const EnumInfo* info = type.getEnum();
    if (const char* name = info ? info->nameOf(*static_cast<const int*>(place)) : nullptr) return name;
  }
  return load(type, place).toText().str();
}

bool isNull(const Type& type, const void* place) {
  return (isCounted(type.kind) || type.kind == Kind::Text) && !*static_cast<void* const*>(place);
}

class XmlWriter {
 public:
  void record(pugi::xml_node node, const Object* o) {
    if (++depth_ > DEEPEST) throw XmlError(o->getClass()->name + " is nested too deeply");
    for (const XmlForm::Field& field : XmlForm::of(o->getClass()).fields) {
      const Type& type = *field.member->type;
      const void* place = field.member->place(o);
      if (isNull(type, place)) continue;
      if (field.place == XmlForm::Place::Attribute) {
        node.append_attribute(field.name).set_value(textOf(type, place).c_str());
      } else if (field.place == XmlForm::Place::OwnText) {
        node.text().set(textOf(type, place).c_str());
      } else if (field.flat || field.place == XmlForm::Place::Rest) {
        items(node, type, place, field.name);
      } else if (type.kind == Kind::List || type.kind == Kind::Set) {
        items(node.append_child(field.name), type, place, field.item);
      } else {
        value(node.append_child(field.name), type, place);
      }
    }
    --depth_;
  }

 private:
  void value(pugi::xml_node node, const Type& type, const void* place) {
    static constexpr const char* PARTS[][4] = {
        {"x", "y", "z", "w"}, {"r", "g", "b", "a"}, {"x", "y", "width", "height"}};
    switch (type.kind) {
      case Kind::Object: return object(node, *static_cast<const Object* const*>(place));
      case Kind::List:
      case Kind::Set: return items(node, type, place, "li");
      case Kind::Vec2:
      case Kind::Vec3:
      case Kind::Vec4:
      case Kind::Color:
      case Kind::Rect:
        for (int i = 0; i < type.size / int(sizeof(float)); ++i) {
          const char* name = PARTS[type.kind == Kind::Color ? 1 : type.kind == Kind::Rect ? 2 : 0][i];
          value(node.append_child(name), typeOf<float>, static_cast<const float*>(place) + i);
        }
        return;
      default: node.text().set(textOf(type, place).c_str());
    }
  }

  void object(pugi::xml_node node, const Object* o) {
    if (o->getClass() != XmlElement::classInfo()) return record(node, o);
    const auto element = static_cast<const XmlElement*>(o);
    node.set_name(element->Name.c_str());
    for (auto& attribute : element->Attributes) {
      node.append_attribute(attribute->Name.c_str()).set_value(attribute->InnerText.c_str());
    }
    if (!element->InnerText.empty()) node.text().set(element->InnerText.c_str());
    for (auto& child : element->ChildNodes) object(node.append_child(pugi::node_element), child);
  }

  void items(pugi::xml_node node, const Type& type, const void* place, const char* itemName) {
    Container* container = *static_cast<Container* const*>(place);
    size_t position = 0;
    const void* key = nullptr;
    void* element = nullptr;
    while (container->next(position, key, element)) {
      const void* item = type.kind == Kind::Set ? key : element;
      if (!isNull(*type.element, item)) value(node.append_child(itemName), *type.element, item);
    }
  }

  int depth_ = 0;
};

}  // namespace

std::string toXml(const Object* o, std::string_view rootName) {
  pugi::xml_document document;
  const std::string name(rootName.empty() ? o->getClass()->shortName() : rootName);
  XmlWriter().record(document.append_child(name.c_str()), o);
  std::ostringstream out;
  document.save(out, "  ", pugi::format_indent | pugi::format_no_declaration, pugi::encoding_utf8);
  return out.str();
}

}  // namespace Tolvaran
