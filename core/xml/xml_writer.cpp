/*
 * Writes objects as XML, the counterpart of the reader. XmlWriter::record goes through the members
 * in the order of their XmlForm and puts each into an attribute, the node's text or child
 * elements, with value, object and items calling each other for what is nested. XmlElement trees
 * take a way of their own and are copied out as they stand. The free functions at the end build
 * the document around this and turn it into UTF-8 text.
 */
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
    // An enum value without a name falls through and is written the way load gives it.
    const EnumInfo* info = type.getEnum();
    if (const char* name = info ? info->nameOf(*static_cast<const int*>(place)) : nullptr) return name;
  }
  return load(type, place).toText().str();
}

bool isNull(const Type& type, const void* place) {
  // The kind must be tested first: only then does the place hold a pointer. Reading a float or a
  // bool as one would be wrong.
  return (isCounted(type.kind) || type.kind == Kind::Text) && !*static_cast<void* const*>(place);
}

class XmlWriter {
 public:
  void record(pugi::xml_node node, const Object* o) {
    // The depth isn't lowered again when this throws, which does no harm as each writer serves for
    // one document.
    if (++depth_ > DEEPEST) throw XmlError(o->getClass()->name + " is nested too deeply");
    for (const XmlForm::Field& field : XmlForm::of(o->getClass()).fields) {
      const Type& type = *field.member->type;
      const void* place = field.member->place(o);
      // A null member leaves no trace at all, whereas an empty list still gets its element. This
      // also keeps null from the functions below, which don't test for it.
      if (isNull(type, place)) continue;
      if (field.place == XmlForm::Place::Attribute) {
        node.append_attribute(field.name).set_value(textOf(type, place).c_str());
      } else if (field.place == XmlForm::Place::OwnText) {
        node.text().set(textOf(type, place).c_str());
      } else if (field.flat || field.place == XmlForm::Place::Rest) {
        // No element goes around these items. For a flat list, field.name is already the name of
        // an item, so three items give three elements directly in the record.
        items(node, type, place, field.name);
      } else if (type.kind == Kind::List || type.kind == Kind::Set) {
        items(node.append_child(field.name), type, place, field.item);
      } else {
        value(node.append_child(field.name), type, place);
      }
    }
    --depth_;
  }

  void element(pugi::xml_node node, const XmlElement* element) {
    node.set_name(element->Name.c_str());
    for (auto& attribute : element->Attributes) {
      node.append_attribute(attribute->Name.c_str()).set_value(attribute->InnerText.c_str());
    }
    if (!element->InnerText.empty()) node.text().set(element->InnerText.c_str());
    // The child is appended without a name, which the call then sets in its first line.
    for (auto& child : element->ChildNodes) this->element(node.append_child(pugi::node_element), child);
  }

 private:
  void value(pugi::xml_node node, const Type& type, const void* place) {
    if (type.kind == Kind::Object) {
      object(node, *static_cast<const Object* const*>(place));
    } else if (type.kind == Kind::List || type.kind == Kind::Set) {
      items(node, type, place, "li");
    } else if (const XmlParts parts = partsOf(type); parts.count) {
      for (int i = 0; i < parts.count; ++i) {
        // Goes through the parts as the reader does: a Color32 is four numbers of one byte each,
        // the others are floats.
        value(node.append_child(parts.names[i]), *parts.type, static_cast<const char*>(place) + i * parts.type->size);
      }
    } else {
      node.text().set(textOf(type, place).c_str());
    }
  }

  // The object must not be null, since its class is asked for at once; record and items have seen
  // to that.
  void object(pugi::xml_node node, const Object* o) {
    if (o->getClass() == XmlElement::classInfo()) {
      element(node, static_cast<const XmlElement*>(o));
    } else {
      record(node, o);
    }
  }

  void items(pugi::xml_node node, const Type& type, const void* place, const char* itemName) {
    Container* container = *static_cast<Container* const*>(place);
    size_t position = 0;
    const void* key = nullptr;
    void* element = nullptr;
    while (container->next(position, key, element)) {
      // A set has its values in the keys, a list in the elements.
      const void* item = type.kind == Kind::Set ? key : element;
      // Null items are left out, so a list of three with one null in it is read back as two.
      if (!isNull(*type.element, item)) value(node.append_child(itemName), *type.element, item);
    }
  }

  int depth_ = 0;
};

}  // namespace

static std::string textOf(const pugi::xml_document& document, unsigned flags) {
  std::ostringstream out;
  document.save(out, "  ", pugi::format_indent | flags, pugi::encoding_utf8);
  return out.str();
}

std::string toXml(const Object* o, std::string_view rootName) {
  pugi::xml_document document;
  // Without a given name the root is called by the short name of the object's class, which the
  // reader accepts for a root as well.
  const std::string name(rootName.empty() ? o->getClass()->shortName() : rootName);
  XmlWriter().record(document.append_child(name.c_str()), o);
  return textOf(document, pugi::format_no_declaration);
}

// Unlike toXml, this gives a whole file, with a byte order mark and a declaration in front. The
// declaration is appended by hand, and before the root, since it must come first.
std::string toXmlFile(const XmlElement* root) {
  pugi::xml_document document;
  auto declaration = document.append_child(pugi::node_declaration);
  declaration.append_attribute("version") = "1.0";
  declaration.append_attribute("encoding") = "utf-8";
  XmlWriter().element(document.append_child(pugi::node_element), root);
  return textOf(document, pugi::format_write_bom);
}

}  // namespace Tolvaran
