#pragma once

namespace Tolvaran {

class Npc;

enum class g_emSchoolState;

// How another sect stands in the world.
class SchoolPower : public Object {
  GAME_CLASS(SchoolPower, RECORD)
 public:
  static constexpr int Player = -1;  // the player's sect among the others

  int ID = 0;
  float Power = 0;
  g_emSchoolState State = {};
  int Suzerain = 0;  // -1: it has submitted to the player
  int SubmissionDay = 0;
  Dict<int, float> Relation = Dict<int, float>::make();  // -1: the player
  Dict<int, List<float>> SpecailAddtion;                 // value, and since when
  int HappenFix = 0;                                     // quiet days make the next event likelier
  float LockPlace = 0;                                   // the day until which its seat is shut
  int GiftCount = 0;
  List<int> Elders = List<int>::make();  // their seeds
  int DNKill = 0;                        // elders killed

  bool IsSubmission() const { return Suzerain == Player; }
  void Submission();
  void AddPower(float v);  // the strong gain less and lose more

  // --- Towards other sects ---
  float AddRelation(int id, float v);
  float GetRelation(int id) const;
  int GetRandomSchool() const;
  float GetSpcailAddtion(int id);  // to the chance of a friendly meeting
  void AddSpcailAddtion(int id, float v);

  // --- Elders ---
  int AddElder();                         // 0: nobody is left
  int RandomElder() const;                // 0: there is none
  void RemoveElder(int seed, bool save);  // `save`: he has died
  void ElderOut(int lseed);
  void ElderBack(int lseed);
  static Str GetElderName(int seed);
  Npc* CreateElderNpc(int index) const;
  static Npc* CreateElderNpcBySeed(int seed, int school = 0);
};

// A rumour about sects.
class SchoolMsgData : public Object {
  GAME_CLASS(SchoolMsgData, RECORD)
 public:
  float Time = 0;
  int FSchool = 0;
  int TSchool = 0;
  Str Place;
  int Type = 0;
  Str Txt;
  int Color = 0;
};

}  // namespace Tolvaran
