/*
 * Works out what a way of cultivation asks of a person and which stage a level falls in, and
 * copies one def's fields into another.
 */
#include "practice/gong_def.h"

#include "core/text/string_util.h"

namespace Tolvaran {

List<int> GongDef::GetFiveBaseNeed() {
  if (FiveBase) return FiveBase;
  // Made once and kept until Parse clears it. "3,-1,5" gives 3, -1, 5, 0, 0; values past the fifth
  // are ignored.
  FiveBase = {0, 0, 0, 0, 0};
  int i = 0;
  if (!FiveBaseNeed.empty()) {
    for (int need : KStringUtl::SplitArray<int>(FiveBaseNeed, ",")) {
      if (i < FiveBase.Count()) FiveBase[i++] = need;
    }
  }
  return FiveBase;
}

int GongDef::GetLogic2Stage(int llvl) const {
  for (int i = 0; i < Stages.Count(); ++i) {
    // With stages at 1, 3 and 5, level 4 stops at index 2 and gives 1.
    if (Stages[i]->Level > llvl) return std::max(i - 1, 0);
  }
  return Stages.Count() - 1;
}

void GongDef::CopyFrom(GongDef* def) {
  FromMod = def->FromMod;
  _Init = def->_Init;
  Level = def->Level;
  Parent = def->Parent;
  Name = def->Name;
  DisplayName = def->DisplayName;
  Desc = def->Desc;
  SelectDesc = def->SelectDesc;
  FiveBaseNeed = def->FiveBaseNeed;
  SkillSetName = def->SkillSetName;
  Hide = def->Hide;
  ElementKind = def->ElementKind;
  FiveBase = def->FiveBase;
  Stages = def->Stages;
  Skill = def->Skill;
  Empty = def->Empty;
  YinYang = def->YinYang;
}

}  // namespace Tolvaran

#include "practice/gong_def.inc"
