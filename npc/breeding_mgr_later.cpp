// Operations that are declared and not built yet.
#include "npc/breeding_mgr.h"

namespace Tolvaran {

// Here each body only hands its label to LATER. Where a method returns something, the result of
// LATER has to convert to that type, be it float, bool or a pointer to Npc. The labels are the
// method names in small letters, with blanks between the words.
void BreedingMgr::OnStep(float) { LATER("on step"); }
float BreedingMgr::RandScaleTime(float) { return LATER("rand scale time"); }
void BreedingMgr::TryProduct(Npc*) { LATER("try product"); }
bool BreedingMgr::CheckBirth(Npc*) { return LATER("check birth"); }
void BreedingMgr::StartGiveBirthJob(Npc*) { LATER("start give birth job"); }
void BreedingMgr::GiveBirth(Npc*) { LATER("give birth"); }
Npc* BreedingMgr::DoBirthNewAnimal(const Str&, int, Map*) { return LATER("do birth new animal"); }
void BreedingMgr::DoBirthNewAnimalEgg(Npc*, const Str&) { LATER("do birth new animal egg"); }
void BreedingMgr::DoBirthNewAnimalEgg(const Str&, int, const Str&) { LATER("do birth new animal egg"); }
bool BreedingMgr::CheckEggBirthCondition(EggBirthCondition*, int, Map*) { return LATER("check egg birth condition"); }

}  // namespace Tolvaran
