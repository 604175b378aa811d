#include "core/object/unknown_types.h"

#include <map>

#include "core/object/class.h"

namespace Tolvaran {

namespace {

using Uses = std::map<std::string, std::string>;  // unknown type, members

void check(const Type* type, const std::string& member, Uses& unknown) {
  if (!type) return;
  bool known = !type->named || type->getClass() || type->getEnum();
  if (!known) {
    auto& members = unknown[std::string(type->cppName())];
    members += (members.empty() ? "" : ", ") + member;
  }
  check(type->key, member, unknown);
  if (type->kind != Kind::Set) check(type->element, member, unknown);
}

}  // namespace

std::vector<std::string> findUnknownTypes() {
  Uses unknown;
  for (auto c : allClasses()) {
    auto& def = *c->def;
    std::string owner = std::string(c->shortName()) + ".";
    for (int i = 0; i < def.fieldCount; ++i) {
      auto& field = def.fields[i];
      if (field.flags & Saved || !(field.flags & Private)) check(field.type, owner + field.name, unknown);
    }
    for (int i = 0; i < def.propertyCount; ++i) check(def.properties[i].type, owner + def.properties[i].name, unknown);
  }
  std::vector<std::string> lines;
  for (auto& [type, members] : unknown) lines.push_back(type + " (" + members + ")");
  return lines;
}

}  // namespace Tolvaran
