#pragma once
// Rows of the tables that the trees of spirit beasts go by.

namespace Tolvaran {

// An event, or a state of the world, and the tree that answers it.
class LsEventInfo : public Object {
  GAME_CLASS(LsEventInfo)
 public:
  KEY Str Name;
  COLUMN("Node") Str nodeName;
  COLUMN("Stop") int stop = 0;  // 0: the beast goes on afterwards with what it did
  Str CheckFunc;
};

class JobPAction : public Object {
  GAME_CLASS(JobPAction)
 public:
  KEY Str Jobp;
  Str Action;  // that it counts as
  Str RJob;    // what the scripts are asked for, if not Jobp
};

class LsFunTypeInfo : public Object {
  GAME_CLASS(LsFunTypeInfo)
 public:
  KEY Str FunType;
  Str Ani;
  Str Desc;
  float Duration = 0;
  Str JobType;
};

class LsCD : public Object {
  GAME_CLASS(LsCD)
 public:
  KEY Str Name;
  double Sec = 0;
};

// What an action does to the body, by its level.
class LsJobProperty : public Object {
  GAME_CLASS(LsJobProperty)
 public:
  KEY Str Jobp;
  int Fat1 = 0, Fat2 = 0, Fat3 = 0, Fat4 = 0, Fat5 = 0;
  int Str1 = 0, Str2 = 0, Str3 = 0, Str4 = 0, Str5 = 0;
  Str Desc1, Desc2, Desc3, Desc4, Desc5;

  int GetFat(int lv) const { return std::array{Fat1, Fat2, Fat3, Fat4, Fat5}[at(lv)]; }
  int GetStr(int lv) const { return std::array{Str1, Str2, Str3, Str4, Str5}[at(lv)]; }
  Str GetDesc(int lv) const { return std::array{Desc1, Desc2, Desc3, Desc4, Desc5}[at(lv)]; }

 private:
  static size_t at(int lv) { return lv >= 1 && lv <= 5 ? lv - 1 : 0; }
};

// What a spirit beast says, by the type of what it speaks of.
class LsTalkInfo : public Object {
  GAME_CLASS(LsTalkInfo)
 public:
  KEY Str talk;
  COLUMN("notarget") Str notargettalk;
  COLUMN("int") Str inttalk;
  COLUMN("string") Str stringtalk;
  COLUMN("float") Str floattalk;
  COLUMN("thing") Str thingtalk;
};

class LsFoodTypeSummary : public Object {
  GAME_CLASS(LsFoodTypeSummary)
 public:
  KEY Str Type;
  Str Desc;
  Str DisplayName;
};

}  // namespace Tolvaran
