#pragma once

namespace Tolvaran {

enum class g_emNpcSpecailFlag;

// What an item gives its wearer.
class ItemEquptData : public Object {
  GAME_CLASS(ItemEquptData, RECORD)
 public:
  int Type = 0;  // 0 property, flag and modifier, 1 skill, 2 the five base values
  Str name;
  float addv = 0;
  float addp = 0;
  float baddv = 0;
  float baddp = 0;
  g_emNpcSpecailFlag flag = {};
  int hide = 0;
  List<float> basefive;
  Str modifier;
  int NeedLogicLevel = 0;
  int ValueScaleType = 0;  // 1: grows with the item's rate
};

}  // namespace Tolvaran
