#pragma once
#include "defs/enums/school_level.h"
#include "game/difficulty_mgr.h"

namespace Tolvaran {

// One demand of an achievement, with the day or year by which it must be met.
class ImmortalAchieventCondition : public Object {
  GAME_CLASS(ImmortalAchieventCondition)
 public:
  int Year = 0;
  int Day = 0;
  int BornNpcLive = 0;
  int KillYaoShou = 0;
  int BuyTradeRate = 0;
  int BuySchoolRate = 0;
  int gLevel = 0;
  g_emSchoolLevel SchoolLevel = g_emSchoolLevel::None;
  Str Build;
  int God = 0;
  int Submiss = 0;
  int MinFiveBase = 0;
  int DragonHoleStayDay = 0;
  int LongDie = 0;
  int FengDie = 0;
  int ZLDie = 0;
  Str EnemyKill;
  int OutsMinLevel = 0;
  int MainTask = 0;
  int LingShouKillYaoShou = 0;
  int LeaderFavour = 0;

  DifficultyMgr::ACType GetACType() const;  // Unknow: it demands nothing
};

class ImmortalAchievementDef : public InheritDefBase {
  GAME_CLASS(ImmortalAchievementDef)
 public:
  int Achievement = 0;
  Str LevelNeed;
  List<Str> Constraint;
  List<Ref<ImmortalAchieventCondition>> Condition;
};

}  // namespace Tolvaran
