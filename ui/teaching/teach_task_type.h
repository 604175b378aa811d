/*
 * The kinds of step a lesson can hold; a step read without one stays None.
 */
#pragma once

namespace Tolvaran {

enum class TeachTaskType {
  None,
  ClickUi,
  ClickItem,
  ClickArea,
  ClickCodeKey,
  ClickMapKey,
  WaitCMD,
  WaitTime,
  HoverUi,
  HoverKey,
  Draging,
  Special,
  BluePrint,
  ShowTips,
  DrawArea,
  ChapterShow,
  WaitDrawFu
};

}  // namespace Tolvaran
