#pragma once
#include <map>

#include "core/json/lost_names.h"
#include "core/tables/inherit.h"

// The definitions that take the place of those that a save or a mod names and nobody has any more.

namespace Tolvaran::StandIn {

constexpr const char* Usual = "SYS_LOST";
constexpr const char* Formation = "Sys_Lost";  // also of their nodes, slots and suits
constexpr const char* Place = "_LOSTPALCE";
constexpr const char* Art = "Esoterica_SYS_LOST";
constexpr const char* Gong = "Gong_LOST";

// Those that keep a name, by whom they take after. They stay until another game begins, so that people who travel keep
// theirs on all maps.
inline std::vector<void (*)()> forgetKinds;  // each forgets its own
template <class Def>
std::map<std::pair<Str, Str>, Ref<Def>>& withNames() {
  static std::map<std::pair<Str, Str>, Ref<Def>> all;
  [[maybe_unused]] static const bool isListed = (forgetKinds.push_back([] { all.clear(); }), true);
  return all;
}

// What stands in a save for `name`. If that isn't there, its definition may only have an error, or its mod be off: the
// stand-in keeps the name, to be itself again once it is known.
template <class Def>
Ref<Def> keepingName(const Str& name, Def* def) {
  if (!def || name.empty() || name == def->Name) return def;
  const std::pair key(def->Name, name);
  auto& all = withNames<Def>();
  if (auto known = all.find(key); known != all.end()) return known->second;
  if (!LostNames::listening) return def;
  Ref<Def> own = new Def;
  own->Name = name;
  own->_Init = true;
  inherit(own, def);
  return all[key] = own;
}

}  // namespace Tolvaran::StandIn
