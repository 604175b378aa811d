#pragma once

namespace Tolvaran {

enum class g_emSchoolState;

// How another sect stands in the world.
class SchoolPower : public Object {
  GAME_CLASS(SchoolPower, RECORD)
 public:
  int ID = 0;
  float Power = 0;
  g_emSchoolState State = {};
  int Suzerain = 0;  // -1: it has submitted to the player
  int SubmissionDay = 0;
  Dict<int, float> Relation = Dict<int, float>::make();  // -1: the player
  Dict<int, List<float>> SpecailAddtion;                 // value, and since when
  int HappenFix = 0;
  float LockPlace = 0;
  int GiftCount = 0;
  List<int> Elders = List<int>::make();  // their seeds
  int DNKill = 0;                        // elders killed

  bool IsSubmission() const { return Suzerain == -1; }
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
