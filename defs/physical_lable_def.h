#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

class NpcDamagePackUnit;
enum class g_emFaBaoP;

// How an item behaves when it strikes, or is struck, as a treasure.
class PhysicalLableDef : public DefBase {
  GAME_CLASS(PhysicalLableDef)
 public:
  class LableEffect : public Object {
    GAME_CLASS(LableEffect)
   public:
    XML("@Kind") g_emFaBaoP Kind = {};
    XML("@Addv") float Addv = 0;
    XML("@Addp") float Addp = 0;
  };

  XML("@Name") Str Name;
  List<Ref<LableEffect>> Effects;
  List<Ref<NpcDamagePackUnit>> Damages;
};

class PhysicalLableDefs : public Object {
  GAME_CLASS(PhysicalLableDefs)
 public:
  static constexpr const char* XmlRoot = "PhysicalLables";
  XML("List") XML_ITEM("Lable") List<Ref<PhysicalLableDef>> Lables;
};

}  // namespace Tolvaran
