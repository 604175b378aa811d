/*
 * Builds the run-time record of a class from its ClassDef and the record of its base, then creates
 * objects, applies defaults and reaches members through it. The constructor sorts the members into
 * lists, find indexes those lists by name on first use, and Member reads and writes either memory
 * directly or through the class's call function. The index points into the lists, so they must not
 * change once find has run.
 */
#include "core/object/class.h"

#include <charconv>
#include <stdexcept>

#include "core/object/fn.h"

namespace Tolvaran {

namespace {

// "A::B" becomes "A.B"; the extra step skips the second colon, so colons have to come in pairs.
std::string dotted(std::string_view cppName) {
  std::string s;
  for (size_t i = 0; i < cppName.size(); ++i)
    if (cppName[i] == ':')
      s += '.', ++i;
    else
      s += cppName[i];
  return s;
}

// Merges the two tables by order, each of which must already be sorted by it: fields 0 and 3 with
// property 1 come out as 0, 1, 3.
template <class F>
void eachOfClass(const ClassDef& def, F use) {
  int f = 0, p = 0;
  while (f < def.fieldCount || p < def.propertyCount) {
    bool field = p == def.propertyCount || (f < def.fieldCount && def.fields[f].order < def.properties[p].order);
    if (field) {
      auto& d = def.fields[f++];
      use(Member{.name = d.name, .type = d.type, .owner = &def, .field = &d}, d.flags);
    } else {
      auto& d = def.properties[p++];
      use(Member{.name = d.name, .type = d.type, .owner = &def, .property = &d}, d.flags);
    }
  }
}

}  // namespace

// The base's record comes first, as depth and mode are taken from it. A class that defers to a
// base but has none ends up as Marked.
Class::Class(const ClassDef* def)
    : def(def),
      base(def->base ? def->base() : nullptr),
      depth(base ? base->depth + 1 : 0),
      name(dotted(def->cppName)),
      mode_(def->mode != SaveMode::OfBase ? def->mode
            : base                        ? base->mode_
                                          : SaveMode::Marked) {
  std::vector<Member> savedProperties;
  eachOfClass(*def, [&](const Member& m, int flags) {
    // Noted before the return below, which would otherwise leave out members that are closed or
    // static.
    if (m.field && isCounted(m.type->kind)) references.push_back(m.field->offset);
    if (m.field && m.type->kind == Kind::Any) values.push_back(m.field->offset);
    if (flags & Static || m.type->kind == Kind::Other) return;
    bool open = !(flags & Private);
    if (open) (m.field ? fields : properties).push_back(m);
    // In Record mode an open, writable member needs no mark to be saved, unless it is a function.
    // Unsaved overrules both this and the mark.
    bool whole = open && mode_ == SaveMode::Record && m.type->kind != Kind::Func && m.writable();
    if ((flags & Saved || whole) && !(flags & Unsaved)) (m.asProperty() ? savedProperties : saved).push_back(m);
  });
  if (base) {
    auto flags = [](const Member& m) { return m.field ? m.field->flags : m.property->flags; };
    fields.insert(fields.end(), base->fields.begin(), base->fields.end());
    properties.insert(properties.end(), base->properties.begin(), base->properties.end());
    references.insert(references.end(), base->references.begin(), base->references.end());
    values.insert(values.end(), base->values.begin(), base->values.end());
    for (auto& m : base->saved)
      if (!(flags(m) & Private)) (m.asProperty() ? savedProperties : saved).push_back(m);
  }
  // Joined last, so that even the base's saved fields come before the class's own saved
  // properties.
  saved.insert(saved.end(), savedProperties.begin(), savedProperties.end());
}

Ref<Object> Class::create() const { return def->create ? def->create() : nullptr; }

// The base goes first, so a derived class can override its defaults.
void Class::applyDefaults(Object* o) const {
  if (base) base->applyDefaults(o);
  if (def->defaults) def->defaults(o);
}

const Member* Class::find(std::string_view member) const {
  // emplace keeps the first entry of a name, so a class's own field hides a base's field of that
  // name, and fields hide properties.
  if (byName_.empty())
    for (auto list : {&fields, &properties, &saved})
      for (auto& m : *list) byName_.emplace(m.name, &m);
  auto found = byName_.find(member);
  return found == byName_.end() ? nullptr : found->second;
}

Value Member::get(const Object* o) const {
  if (field) return load(*type, place(o));
  Value result;
  owner->call(const_cast<Object*>(o), property->get, nullptr, 0, &result);
  return result;
}

void Member::set(Object* o, const Value& value) const {
  if (field) return store(*type, place(o), value);
  // Checked before the call, because a property without a setter has -1 as its place in the method
  // table.
  if (!writable()) throw std::invalid_argument(std::string(name) + " cannot be written");
  Value ignored;
  owner->call(o, property->set, &value, 1, &ignored);
}

}  // namespace Tolvaran
