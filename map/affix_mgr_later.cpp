// Operations that are declared and not built yet.
#include "map/affix_mgr.h"

namespace Tolvaran {

// map/affix_mgr.cpp defines these members too, and C++ allows one definition of each in a program,
// so the two files can't be linked together.
void AffixMgr::InitConfig() { LATER("init config"); }
void AffixMgr::OnStep(float) { LATER("on step"); }
void AffixMgr::SetAffix(const List<Str>&) { LATER("set affix"); }
// What LATER yields has to convert to float here and to bool below.
float AffixMgr::GetEffectValue(g_emEffectAffixType) const { return LATER("get effect value"); }
void AffixMgr::GetAnimalToMonsterRateAndLevel(float, int, float, int, Out<float>, Out<int>) const {
  LATER("get animal to monster rate and level");
}
bool AffixMgr::UpdateMiscellaneousSaveMgrMonsterLevelCheck() {
  return LATER("update miscellaneous save mgr monster level check");
}
bool AffixMgr::UpdateAnimalToMonsterEffectCheck(Effect_AnimalToMonster*) {
  return LATER("update animal to monster effect check");
}

}  // namespace Tolvaran
