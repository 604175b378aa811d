#pragma once

namespace Tolvaran {

// How somebody's time in the sect ended. The numbers stand in tables and files.
enum class BiographyType { Any, Ascended, DiscipleLeft, WorkerLeft, Died, BecameGod, Survived, Teacher };

// A trait, a back story, or an event of a life.
class BiographyDescription : public Object {
  GAME_CLASS(BiographyDescription, RECORD)
 public:
  int startday = 0;
  int kind = 0;  // NpcBiographyKind
  Str name;
  Str des;
  int day = 0;  // how many it lasts
};

// Who somebody was, and what became of them. It can be shown without the game that it comes from.
class NpcBiographyData : public Object {
  GAME_CLASS(NpcBiographyData, RECORD)
 public:
  int id = 0;
  int seed = 0;
  int type = 0;  // BiographyType
  Str name;
  float age = 0;
  int sex = 0;
  Str race;
  Str npcrolepaint;
  List<Ref<BiographyDescription>> backstory;  // with nulls
  List<float> fivevalues;                     // and the potential
  List<Ref<BiographyDescription>> feastrlist;
  Str gong;
  Str level;
  Str title;
  List<Ref<BiographyDescription>> events;
  bool isBack = false;  // in the days on which the main save goes on they live, and nobody is shown this
};

}  // namespace Tolvaran
