/*
 * Describes an NPC's equipment for SL_Npc: plain ints for what is worn or active, and SL_EquipData
 * lists and SL_WornGifts, both by int key.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_EquipData;
class SL_WornGifts;

class SL_NpcEquip : public Object {
  GAME_CLASS(SL_NpcEquip, RECORD)
 public:
  int FishStick = 0;
  int Normal = 0;
  Dict<int, int> Equips = Dict<int, int>::make();
  List<int> FuActiveList = List<int>::make();
  Dict<Str, int> HelianEsoterica;
  Dict<int, List<Ref<SL_EquipData>>> EquptDatas;
  int EquptDataV = 0;
  Dict<int, Ref<SL_WornGifts>> Gifts;
};

}  // namespace Tolvaran::SaveLoad
