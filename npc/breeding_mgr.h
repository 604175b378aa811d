#pragma once
// Tame animals: what they yield, and their young.
#include "game/loop_manager.h"

namespace Tolvaran {

class EggBirthCondition;
class Map;
class Npc;

class BreedingMgr : public LoopManager<BreedingMgr> {
  GAME_CLASS(BreedingMgr)
 public:
  static constexpr int max_runnpc_in_step = 50;
  // A mod can ask for any number, and a herd that may grow for ever does: in time no save of it could be loaded.
  static constexpr int MostInLitter = 50, MostAnimals = 2000;

  static inline Ref<BreedingMgr> Instance;
  int lastindex = 0;  // where the next round begins

  float get_LoopInterval() const override { return 50; }
  void OnStep(float dt) override;

  static float RandScaleTime(float dur);      // 0.7 to 1.3 times as long
  HIDDEN static void shortenWaits(Npc* npc);  // after loading: a mod may have made them longer, and be gone
  void TryProduct(Npc* npc);
  bool CheckBirth(Npc* npc);
  void StartGiveBirthJob(Npc* npc);
  void GiveBirth(Npc* npc);
  HIDDEN void bearLitter(const Str& race, int key, Map* map);  // as many young as its definition says
  Npc* DoBirthNewAnimal(const Str& raceDefName, int key, OrNull<Map> map);
  void DoBirthNewAnimalEgg(Npc* npc, const Str& birthItem);
  void DoBirthNewAnimalEgg(const Str& race, int key, const Str& birthItem);
  bool CheckEggBirthCondition(OrNull<EggBirthCondition> c, int key, Map* map);
};

}  // namespace Tolvaran
