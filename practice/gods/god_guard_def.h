#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

// A kind of guardian, and what it lends the god who enshrines it.
class GodGuardDef : public InheritDefBase {
  GAME_CLASS(GodGuardDef)
 public:
  Str DisplayName;
  Str Desc;
  int Rate = 0;
  Str Names;  // between commas
  Str Icon;
  // Saved with what it lends
  SAVED Str Modifier;
  SAVED Str FightSkill;
  SAVED Str Magic;

  Str RandomName() const;
  Str randomFullName() const;
  Str color() const;  // of its rank, as "RRGGBB"
};

class GodGuardDefs : public Object {
  GAME_CLASS(GodGuardDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<GodGuardDef>> Defs;
};

}  // namespace Tolvaran
