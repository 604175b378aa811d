/*
 * Builds type names recursively, and finds types by those names in a table that the first lookup
 * fills from the fields and properties of all classes.
 */
#include "debug/inspector/util.h"

namespace Tolvaran::RemoteDebugger {

std::string Util::nameOf(const Type& type) {
  std::string name(type.cppName());
  if (!type.element) return name;
  std::string inner = nameOf(*type.element);
  // The key comes first, with a comma and no space, and lookups need exactly this form.
  if (type.kind == Kind::Dict) inner = nameOf(*type.key) + "," + inner;
  return name + "<" + inner + ">";
}

const Type* Util::GetTypeByName(std::string_view szTypeName) {
  static const auto& types = []() -> const auto& {
    // Never deleted, so it stays valid during exit.
    auto& all = *new std::unordered_map<std::string, const Type*>;
    for (const Class* c : allClasses())
      for (auto members : {&c->fields, &c->properties})
        for (const Member& member : *members) all.try_emplace(nameOf(*member.type), member.type);
    return all;
  }
  ();
  auto found = types.find(std::string(szTypeName));
  return found == types.end() ? nullptr : found->second;
}

bool Util::IsAsset(const Type* t) {
  if (!t || t->kind != Kind::Object) return false;
  const Class* c = t->getClass();
  // An object type without a class counts as an asset too.
  return !c || c->mode() != SaveMode::Record;
}

}  // namespace Tolvaran::RemoteDebugger
