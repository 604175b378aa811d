/*
 * Joins an ItemEquptData with its quality value and scale; SL_NpcEquip keeps lists of these by int
 * key.
 */
#pragma once

namespace Tolvaran {
class ItemEquptData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_EquipData : public Object {
  GAME_CLASS(SL_EquipData, RECORD)
 public:
  Ref<ItemEquptData> data;
  float qualityvalue = 0;
  float scale = 0;
};

}  // namespace Tolvaran::SaveLoad
