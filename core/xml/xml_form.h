#pragma once
#include "core/object/class.h"

namespace Tolvaran {

// Which attribute or element each member of a class stands in, worked out once.
struct XmlForm {
  enum class Place : uint8_t { Attribute, Element, OwnText, Rest };
  struct Field {
    const Member* member;
    Place place;
    const char* name;
    const char* item;  // of a list's elements
    bool flat;         // the list's elements stand directly in the record
  };

  explicit XmlForm(const Class* type);
  static const XmlForm& of(const Class* type);
  // The members come in the order of declaration as a rule: the search begins at `next` and moves it on.
  const Field* element(std::string_view name, size_t& next) const;
  const Field* attribute(std::string_view name) const;
  const Field* plainElement(std::string_view name) const;  // of a value or several, which may stand in an attribute too
  std::vector<std::string_view> names(Place place) const;

  std::vector<Field> fields;  // the bases' first, as they are written
  const Field* ownText = nullptr;
  const Field* rest = nullptr;
  std::unordered_map<std::string_view, size_t> elements;
};

// The numbers of a vector, colour or rectangle, which stand in elements of their own.
struct XmlParts {
  std::array<const char*, 4> names{};
  int count = 0;  // 0 for other types
  const Type* type = &typeOf<float>;
};
XmlParts partsOf(const Type& type);

}  // namespace Tolvaran
