/*
 * Declares how deeds are counted towards waking a treasure. A deed goes from the npc to each
 * embryo he wears, from there to the entries that fit its type, and then through the conditions of
 * each entry. All methods are static, and the progress lives in the data of the item.
 */
#pragma once

namespace Tolvaran {

class ItemThing;
class Npc;
class NpcFabaoActiveData;
enum class FabaoEvenType;
enum class g_emGongStageLevel;

// Deeds of those who carry the embryo of a treasure, until it awakens.
class FabaoEventMgr : public Object {
  GAME_CLASS(FabaoEventMgr)
 public:
  static void SetNpcFabaoActive(OrNull<Npc> npc, FabaoEvenType type, float count = 1, int sex = 0, float age = 0,
                                const Str& oParam = {}, g_emGongStageLevel lParam = {}, float fParam = 0,
                                float time = 0, const Str& elementKind = {}, const Str& sParam = {});
  static bool SetFabaoActive(ItemThing* item, FabaoEvenType type, float count = 1, int sex = 0, float age = 0,
                             const Str& oParam = {}, g_emGongStageLevel lParam = {}, float fParam = 0, float time = 0,
                             const Str& elementKind = {}, const Str& sParam = {});
  static bool SetMaxFabaoActive(ItemThing* item);
  static bool DoFabaoActive(NpcFabaoActiveData* data, FabaoEvenType type, float count, int sex, const Str& oParam,
                            g_emGongStageLevel lParam, const Str& sParam, float fParam, float age, float time,
                            const Str& elementKind);
  // In the four checks, check carries the result so far: false stays false, so they can be
  // chained.
  static bool CheckAge(NpcFabaoActiveData* data, float age, bool check);
  static bool CheckElement(NpcFabaoActiveData* data, const Str& elementKind, bool check);
  static bool CheckElementList(NpcFabaoActiveData* data, const Str& elementKind, bool check);
  static bool CheckTime(const Str& window, bool check);
};

}  // namespace Tolvaran
