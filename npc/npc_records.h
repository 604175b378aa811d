#pragma once
// Small records that an NPC carries and saves.

namespace Tolvaran {

class Thing;
enum class g_emNpcTitleType;

// One part of a body whose parts are NPCs of their own.
class FightPartData : public Object {
  GAME_CLASS(FightPartData, RECORD)
 public:
  int ID = 0;
  int St = 0;  // 0 whole, 1 broken
};

// What a joint spell adds to the next skill.
class NextSkillModifyInfo : public Object {
  GAME_CLASS(NextSkillModifyInfo, RECORD)
 public:
  float fPowerupK = 0;
  float fCostupK = 0;  // the whole formation pays
};

class EliteEnemy : public Object {
  GAME_CLASS(EliteEnemy, RECORD)
 public:
  bool stayInMap = false;
  int nPowerLevel = 0;
  int nFabaoCount = 0;
  Str ExtDropKey;
};

// Captives on their way home with the one who took them.
class GrabJoiner : public Object {
  GAME_CLASS(GrabJoiner, RECORD)
 public:
  int count = 0;
  int level = 0;
  List<float> fb;  // five base values
};

class NpcTitle : public Object {
  GAME_CLASS(NpcTitle, RECORD)
 public:
  int Id = 0;
  Str title;
  g_emNpcTitleType type = {};
  int param = 0;  // the hall, for titles of halls
  int level = 0;
  Str desc;

  Str GetTitle() const;
  int GetLevel() const;
};

class NpcMemery : public Object {
  GAME_CLASS(NpcMemery, RECORD)
 public:
  Str Txt;
  int About = 0;
  NAME("Time") Str TimeDesc;
};

void sayMemory(Thing* who, const Str& text);  // in a bubble, if the player wants to see them

// Modifiers that the whole sect wears, with the ids of those that this NPC got.
class MutationNpcGlobalModifierData : public Object {
  GAME_CLASS(MutationNpcGlobalModifierData, RECORD)
 public:
  Dict<Str, List<int>> dicModifierNameToIds;

  void RecordModify(const Str& modifierName, int modifierId);
  bool RemoveOneModifier(const Str& modifiername, Out<int> id);  // the oldest
};

// --- Breeding; times are seconds of the world ---
class BrAnimal : public Object {
  GAME_CLASS(BrAnimal, RECORD)
 public:
  int BAreaID = 0;
  double TameTime = 0;
};

class Pregnant : public Object {
  GAME_CLASS(Pregnant, RECORD)
 public:
  bool IsPregnant = false;
  double PregnantTime = 0;
  double NextCanPregnantTime = 0;
  float durPregnant = 0;  // 0: not drawn yet
};

class AnimalProduct : public Object {
  GAME_CLASS(AnimalProduct, RECORD)
 public:
  double LastProductTime = 0;
  float durProduct = 0;
};

}  // namespace Tolvaran
