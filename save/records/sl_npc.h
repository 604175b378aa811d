#pragma once

namespace Tolvaran {
enum class g_emNeedType;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_NpcEquip;

// The NPC's part of a thing's record. Others are named by their ids, 0 for none.
class SL_Npc : public Object {
  GAME_CLASS(SL_Npc, RECORD)
 public:
  float Ang = 0;
  int ItemInHand = 0;
  int NpcInHand = 0;
  int Bed = 0;
  int Practice = 0;
  int InBuilding = 0;
  Dict<g_emNeedType, float> Needs;
  Dict<g_emNeedType, List<float>> NeedData = Dict<g_emNeedType, List<float>>::make();
  Dict<Str, float> Funs = Dict<Str, float>::make();
  Ref<SL_NpcEquip> Equip;
};

}  // namespace Tolvaran::SaveLoad
