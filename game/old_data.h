#pragma once

namespace Tolvaran {

enum class g_emNpcSex;
enum class g_emPrestigeRank;

// What is left of a former sect, for a new game.
class OLDDATA : public Object {
  GAME_CLASS(OLDDATA, RECORD)
 public:
  class OldNpc : public Object {
    GAME_CLASS(OldNpc, RECORD)
   public:
    Str pname;
    Str sname;
    g_emNpcSex sex = {};
  };

  Str SchoolName;
  Str SchoolMaster;
  g_emPrestigeRank SchoolRank = {};
  Str FBName;
  Str FBOName;
  Str FBOStuff;
  Str FBMaker;
  int FBGod = 0;
  int FBRate = 0;
  float FBQ = 0;
  List<Ref<OldNpc>> Npcs;
  List<Str> Names;
};

}  // namespace Tolvaran
