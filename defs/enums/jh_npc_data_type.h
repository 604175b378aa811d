/*
 * Names the kinds of data about an NPC; numbered names such as LikeItem2 are values of their own.
 */
#pragma once

namespace Tolvaran {

enum class g_emJHNpcDataType {
  None,
  Feature,
  LikeItem,
  LikeItem2,
  LikeItem3,
  LikeItem4,
  HateItem,
  HateItem2,
  HateItem3,
  HateItem4,
  Carry,
  Carry2,
  Carry3,
  Carry4,
  Carry5,
  Esoterica,
  Hobby,
  Hobby2,
  Hobby3,
  Secret,
  Secret2,
  Secret3,
  Track
};

}  // namespace Tolvaran
