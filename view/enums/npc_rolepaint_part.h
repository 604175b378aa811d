/*
 * Numbers parts from 0 to 15; _Count is 16, and three more follow it.
 */
#pragma once

namespace Tolvaran {

enum class NpcRolepaintPart {
  SP,
  BZ,
  Body,
  Cloth,
  MonsterRight,
  Head,
  LeftEye,
  RightEye,
  Mouth,
  Nose,
  Eyebrows,
  Beard,
  Hair,
  Topknot,
  Ear,
  MonsterLeft,
  _Count,
  YinJi,
  BaHen,
  FaceDemage
};

}  // namespace Tolvaran
