/*
 * Names the flags of the world and numbers them by position, None being 0 and SetHide 17; a new
 * one in between moves those after it.
 */
#pragma once

namespace Tolvaran {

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
