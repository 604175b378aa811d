#pragma once

namespace Tolvaran {

class ItemThing;
enum class g_emRoomKind;

// A special condition under which a fengshui item works in its room.
class FengshuiItemSpecial : public Object {
  GAME_CLASS(FengshuiItemSpecial, RECORD)
 public:
  Str Type;
  Str Desc;
  float Addtion = 0;
  Str Kind;
  float fParam1 = 0;
  float fParam2 = 0;
  Str sParam1;
  Str sParam2;
  g_emRoomKind RoomKind = {};
};

class FengshuiItemSpecialCheck : public Object {
  GAME_CLASS(FengshuiItemSpecialCheck)
 public:
  static bool Check(OrNull<ItemThing> item, OrNull<FengshuiItemSpecial> data);
};

}  // namespace Tolvaran
