#pragma once

namespace Tolvaran {

class GongDef;
enum class g_emGongStageLevel;

class RandomRuleInfo : public Object {
  GAME_CLASS(RandomRuleInfo, RECORD)
 public:
  int school = 0;
  int lv = 0;  // 0: any
  int daneng = 0;
  int minlv = 0;
};

// All it takes to make a gong of chance once more.
class RGongInfo : public Object {
  GAME_CLASS(RGongInfo, RECORD)
 public:
  int Seed = 0;
  Str rule;
  bool Stay = false;
  Ref<RandomRuleInfo> extra;
  int en1 = 0;
  int en2 = 0;
  Dict<int, Str> sns;
};

class RandomGongMgr : public Object {
  GAME_CLASS(RandomGongMgr)
 public:
  GongDef* Random(int /*seed*/, const Str& /*rule*/, RandomRuleInfo* = nullptr) { return LATER("gongs of chance"); }
  GongDef* RandomSchoolGong(int /*school*/, int /*level*/) { return LATER("gongs of chance"); }
  static int gLevel2MinGongLv(g_emGongStageLevel) { return LATER("gongs of chance"); }
};

}  // namespace Tolvaran
