/*
 * Works out where each member of a class stands in XML and answers lookups by name over that
 * table. The constructor gathers the members of the whole line of bases, and of() keeps one
 * finished form for each class. Reading and writing both go through these forms, which is how they
 * agree on names. Lookups hand out pointers into `fields`, so that vector must stay as it is once
 * the constructor is done.
 */
#include "core/xml/xml_form.h"

namespace Tolvaran {

namespace {

bool canStandInXml(const Type& type) {
  return type.kind != Kind::Dict && type.kind != Kind::Func && type.kind != Kind::Any && type.kind != Kind::Other;
}

XmlForm::Field fieldOf(const Member& member) {
  const FieldDef& def = *member.field;
  const char* name = def.xml ? def.xml : member.name;
  const bool flat = def.flags & XmlFlat;
  XmlForm::Field field{&member, XmlForm::Place::Element, name, def.xmlItem ? def.xmlItem : "li", flat};
  if (def.flags & XmlRest) field.place = XmlForm::Place::Rest;
  // The elements of a flat list stand where the list's own element would, so the field is found
  // under the item's name; without one it keeps the member's.
  if (flat) field.name = def.xmlItem ? def.xmlItem : name;
  if (*name == '@') {
    field.place = XmlForm::Place::Attribute;
    ++field.name;
  }
  if (std::string_view(name) == "#text") field.place = XmlForm::Place::OwnText;
  return field;
}

}  // namespace

XmlForm::XmlForm(const Class* type) {
  std::vector<const Class*> line;
  for (auto c = type; c; c = c->base) line.insert(line.begin(), c);
  for (auto c : line) {
    // Goes through all fields once for each class in the line and takes those of that owner, which
    // puts the bases' members first.
    for (const Member& member : type->fields) {
      if (member.owner == c->def && canStandInXml(*member.type)) fields.push_back(fieldOf(member));
    }
  }
  // Must come before the loop below: erasing later would shift the entries that the indexes,
  // ownText and rest refer to.
  std::erase_if(fields, [](const Field& field) { return !*field.name; });
  for (size_t i = 0; i < fields.size(); ++i) {
    switch (fields[i].place) {
      // emplace keeps the first entry, so of two members with one name the earlier is found here.
      case Place::Element: elements.emplace(fields[i].name, i); break;
      case Place::OwnText: ownText = &fields[i]; break;
      case Place::Rest: rest = &fields[i]; break;
      case Place::Attribute: break;
    }
  }
  // Entries that stand directly in the record may also be called like those of all other lists.
  for (size_t i = 0; i < fields.size(); ++i)
    if (fields[i].flat) elements.emplace("li", i);
}

const XmlForm& XmlForm::of(const Class* type) {
  static std::unordered_map<const Class*, std::unique_ptr<XmlForm>> forms;
  auto& form = forms[type];
  if (!form) form = std::make_unique<XmlForm>(type);
  return *form;
}

const XmlForm::Field* XmlForm::element(std::string_view name, size_t& next) const {
  // Looks at four fields from `next` on before asking the map. With next = 1 it tries 1 to 4; a
  // hit at 3 leaves next = 4. A repeated element of a flat list usually misses here and is found
  // again through the map.
  for (size_t i = next; i < fields.size() && i < next + 4; ++i) {
    if (fields[i].place == Place::Element && fields[i].name == name) {
      next = i + 1;
      return &fields[i];
    }
  }
  auto found = elements.find(name);
  if (found == elements.end()) return nullptr;
  next = found->second + 1;
  return &fields[found->second];
}

const XmlForm::Field* XmlForm::attribute(std::string_view name) const {
  for (const Field& field : fields) {
    if (field.place == Place::Attribute && field.name == name) return &field;
  }
  return nullptr;
}

const XmlForm::Field* XmlForm::plainElement(std::string_view name) const {
  const auto found = elements.find(name);
  const Field* field = found == elements.end() ? nullptr : &fields[found->second];
  const Type* type = field ? field->member->type : nullptr;
  // A list counts by what it holds: a list of numbers qualifies, a list of objects doesn't.
  if (type && type->kind == Kind::List) type = type->element;
  return type && (isNumber(type->kind) || type->kind == Kind::Text || type->kind == Kind::Enum) ? field : nullptr;
}

std::vector<std::string_view> XmlForm::names(Place place) const {
  std::vector<std::string_view> names;
  for (const Field& field : fields)
    if (field.place == place) names.push_back(field.name);
  return names;
}

XmlParts partsOf(const Type& type) {
  switch (type.kind) {
    case Kind::Vec2: return {{"x", "y"}, 2};
    case Kind::Vec3: return {{"x", "y", "z"}, 3};
    case Kind::Vec4: return {{"x", "y", "z", "w"}, 4};
    case Kind::Rect: return {{"x", "y", "width", "height"}, 4};
    case Kind::Color: return {{"r", "g", "b", "a"}, 4};
    case Kind::Color32: return {{"r", "g", "b", "a"}, 4, &typeOf<uint8_t>};
    default: return {};
  }
}

}  // namespace Tolvaran
