/*
 * Gathers enumerations that other code of the game shares. No enumerator sets its own number, so
 * each counts up from 0 in the order written, and one inserted in the middle would shift all
 * behind it.
 */
#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

enum class BuryingPointType {
  None,
  SchoolCreate,
  SchoolSuffix,
  SchoolDie,
  SchoolPrestige,
  KillVIP,
  Up2Disciple,
  MakeGold,
  Thunder,
  BrokenNeck,
  God,
  GodCount,
  Refining,
  Dan,
  Fu,
  CloseDoor,
  Magic,
  Explore,
  Eat,
  Die,
  Kill,
  Esoterica,
  Damge,
  GameMode,
  GodHit
};
enum class ConstraintType { None, Immortal, Env };
// _COUNT is 6 only while it stands last; GEnv::ReadEnv loops up to it.
enum class DLC { Vorrel, Ombrak, Tessvar, Quillon, Drevan, Halvik, _COUNT };
enum class g_emGameError { None, LoadFail };
enum class g_emGameMode { Normal, HardCore, Challenge, Build, Create, Fight, RPG, EditorRPG };
enum class g_emWorldFlag {
  None,
  Magic_Prophesy,
  Boss_FinishJiaoLong,
  Boss_FinishXiongFeng,
  Boss_FinishZhulong,
  DaNeng_Begin,
  Brellin_Activity,
  StoryFix,
  EatJiaozi,
  ZhuLongSP,
  SP_Event,
  DiMuBuildingEvent1,
  DiMuBuildingEvent2,
  LongWarning,
  FinaleActive,
  FinaleFinish,
  FinaleNotice,
  SetHide
};

}  // namespace Tolvaran
