#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

// A kind of area on the map.
class AreaTypeDef : public InheritDefBase {
  GAME_CLASS(AreaTypeDef)
 public:
  XML("@Class") Str Class;
  DEFAULT(0) int IsStorage = UNSET;
  DEFAULT(0) int IsPlant = UNSET;
  DEFAULT(1) int IsSingle = UNSET;  // a cell lies in only one of its group
  Str AreaType;                     // the group; its name unless given
  int NeedCount = 0;                // 1: the treasure book counts it
};

class AreaTypeDefs : public Object {
  GAME_CLASS(AreaTypeDefs)
 public:
  XML("List") XML_ITEM("AreaType") List<Ref<AreaTypeDef>> Defs;
};

}  // namespace Tolvaran
