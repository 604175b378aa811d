#pragma once
#include "defs/def_base.h"
#include "defs/defs_base.h"
#include "world/enums/world_enter_npc_flag.h"

namespace Tolvaran {

// A world of adventures that a party can enter.
class RPGWorldInfoDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(RPGWorldInfoDef)
 public:
  List<Str> Places;  // from which it is entered
  Str Title;
  Str Desc;
  DEFAULT(0) int NeedUnlock = UNSET;
  DEFAULT(1) int MaxEnterNpc = UNSET;
  DEFAULT(1) int MinEnterNpc = UNSET;
  Str NpcType;                                   // whom it refuses, with bars between them
  XML("") g_emWorldEnterNpcFlag EnterFlag = {};  // the same as bits
  HIDDEN bool isOfGame = false;                  // also if a mod changes it

  void Parse() override;
};

using RPGWorldInfoDefs = DefsBase<RPGWorldInfoDef>;

}  // namespace Tolvaran
