#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

class NpcDamagePackUnit;

class JobDef : public DefBase {
  GAME_CLASS(JobDef)
 public:
  XML("@Name") Str Name;
  Str DriverClass;
  Str DisplayName;
  Str Desc;
  int TianJie = 0;       // a tribulation
  int HideProgress = 0;  // no bar in the panels
  int CheckStay = 0;     // the worker moves off cells on which one can't stay
  int LowOrder = 0;      // orders with a lower one interrupt it
  List<Ref<NpcDamagePackUnit>> Damages;
};

class JobDefs : public Object {
  GAME_CLASS(JobDefs)
 public:
  XML("List") XML_ITEM("JobDef") List<Ref<JobDef>> Defs;
};

}  // namespace Tolvaran
