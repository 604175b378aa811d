#pragma once

namespace Tolvaran {

class Npc;

// What an NPC notices of its surroundings and its own body, every few seconds: moods come of it, illness, talk.
class NpcFeeling : public Object {
  GAME_CLASS(NpcFeeling)
 public:
  Ref<Npc> me;
  float curTime = 9999;
  float TempDiseaseLastTime = 0;
  float lastWearCheck = 0;

  NpcFeeling() = default;
  explicit NpcFeeling(Npc* npc) : me(npc) {}
  void Step(float dt);
  void Step_HealthState();
  void EnvironmentDisease(float dt);
  bool Step_Temperature();  // whether clothes would help
  void Step_Pain();
  void Step_Cons();
  void Step_Light();
  bool Step_HighMood_Cloth();  // whether better clothes are wanted
  void TryFindClothes();
  void LookAround(bool noeye);
  void BrAnimal_LookAround();
  bool LookAround_Condition(Npc* npc, float sqrDis) const;
  void DaoLvAround_PractivingModify(float sqrDis, Npc* npc);
  void Sleep_Disturbed(float sqrDis, Npc* npc);
  void CannotShareRoom(int reason, Npc* other);

 private:
  void feelOwnState(bool clothesWouldHelp);
  void feelBedroom();
  void feelBeauty();
  void feelMind();
  void mood(const Str& name, const Str& ex = {});
  void calm(const Str& group);
  void level(const Str& group, int level);  // 0: none
  bool isDear(Npc* other) const;
  template <class GoOn>
  void eachInSight(GoOn&& goOn);
};

}  // namespace Tolvaran
