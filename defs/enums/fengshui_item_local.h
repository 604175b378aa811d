/*
 * Numbers the conditions for an item's place: general ones from 0, nearness to a room from 101,
 * and its opposite from 201.
 */
#pragma once

namespace Tolvaran {

enum class g_emFengshuiItemLocal {
  None,
  Corner,
  CornerThree,
  StickingWall,
  DontStickingWall,
  BesideDoor,
  BesideBedRoom = 101,
  BesideAncestorRoom,
  BesideWorkRoom,
  BesideBaoRoom,
  BesideDanRoom,
  BesideKitchen,
  DnotBesideBedRoom = 201,
  DnotBesideAncestorRoom,
  DnotBesideWorkRoom,
  DnotBesideBaoRoom,
  DnotBesideDanRoom,
  DnotBesideKitchen
};

}  // namespace Tolvaran
