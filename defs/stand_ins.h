#pragma once
#include "core/json/lost_names.h"
#include "core/tables/inherit.h"

// The definitions that take the place of those that a save or a mod names and nobody has any more.

namespace Tolvaran::StandIn {

constexpr const char* Usual = "SYS_LOST";
constexpr const char* Formation = "Sys_Lost";  // also of their nodes, slots and suits
constexpr const char* Place = "_LOSTPALCE";

// What stands in a save for `name`. If that isn't there, its definition may only have an error, or its mod be off: the
// stand-in keeps the name, to be itself again once it is known.
template <class Def>
Ref<Def> keepingName(const Str& name, Def* def) {
  if (!LostNames::listening || !def || name.empty() || name == def->Name) return def;
  Ref<Def> own = new Def;
  own->Name = name;
  own->_Init = true;
  inherit(own, def);
  return own;
}

}  // namespace Tolvaran::StandIn
