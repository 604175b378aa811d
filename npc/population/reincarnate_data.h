#pragma once
// People who are somebody: fixed persons that may be born again, and stories of a life before the game.
#include "defs/def_base.h"

namespace Tolvaran {

class Npc;
enum class g_emBackstoryGrades;
enum class g_emNpcBodyType;
enum class g_emNpcSex;

class ReincarnateData : public DefBase {
  GAME_CLASS(ReincarnateData)
 public:
  int ID = 0;
  Str LastName;  // of the family
  Str FristName;
  g_emNpcSex Sex = {};
  int Age = 0;
  g_emNpcBodyType BodyType = {};
  int Hair = 0;
  int Beard = 0;
  int Eyebrows = 0;
  int REyes = 0;
  int LEyes = 0;
  int Nose = 0;
  int Mouth = 0;
  int Ear = 0;
  int Yinji = 0;
  int Bahen = 0;
  int Shipin = 0;
  Str FixedLooks;
  int BodyColor = 0;
  int BackStory1 = 0;
  int BackStory2 = 0;
  int BackStory3 = 0;
  List<Str> Features = List<Str>::make();
  List<Str> Experiences = List<Str>::make();
  Str ClothesStuff;
  Str Desc;
  Dict<int, Str> Relations = Dict<int, Str>::make();
  Str Mod;
  int IsHide = 0;
  int IsCreat = 0;  // 1: made by the player
  Str Thinks;
  Str Race;
  int YHair = 0;
  int YBodyColor = 0;
  int SpecialYG = 0;
  int _seed = 0;
  // Above the values everybody starts with; null: none
  List<int> FiveInfo;
  List<int> SklliInfo;
  List<int> SklliLoveInfo;
  int IsRealReincarnate = 0;

  int get_Seed() const;
  void set_Seed(int seed) { _seed = seed; }
  HIDDEN Str raceName() const { return Race.empty() ? Str("Human") : Race; }
};

class NpcBackstoryData : public DefBase {
  GAME_CLASS(NpcBackstoryData)
 public:
  int ID = 0;
  Str Race;
  g_emBackstoryGrades Grades = {};
  g_emNpcSex Sex = {};  // None: for both
  Str Name;
  Str Desc;
  int BeginYear = 0;  // below 0: never by chance
  bool NotJoinGameStart = false;
  List<int> BaseProperty{0, 0, 0, 0, 0};
  List<int> SkillLevel = List<int>::make();  // by kind of skill
  List<int> SkillLove = List<int>::make();
  List<Str> Features{"", "", "", "", "", ""};  // some may stay empty
  int IsCreat = 0;                             // 1 made by the player, 2 from a mod
  int Hide = 0;                                // 2: never by chance

  NpcBackstoryData();
  Str GetDesc(OrNull<Npc> npc) const;
  Str GetReplaceDesc(OrNull<Npc> npc) const;
};

}  // namespace Tolvaran
