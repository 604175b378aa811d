/*
 * Holds the state of a closed room and declares what keeps it in line with the map. The hooks for
 * cells, things and owners change the lists, and where the change matters for the judgement they
 * set UpdateDataFlag; Step later turns that into a single DoUpdateData. UpdateRoom builds all
 * lists anew from the cells. Of the fields declared here, the three temperatures and FengshuiValue
 * are saved, so the rest must be restored after a load.
 */
#pragma once
#include "map/areas/area_base.h"

namespace Tolvaran {

class HeatData;
class ThingDef;
// A scoped enum declared without its values is a complete type based on int, so it can serve as a
// field and as a key below.
enum class g_emFengshuiRank;
enum class g_emRoomKind;

// A closed space: cells within walls, doors and rock. It keeps its own warmth, and is judged by what stands in it. It
// is built once and dissolves as a whole when a wall goes.
class AreaRoom : public AreaBase {
  GAME_CLASS(AreaRoom)
 public:
  List<Ref<Thing>> m_lisThingsInRoom = List<Ref<Thing>>::make();
  List<Ref<Thing>> m_lisWalls = List<Ref<Thing>>::make();
  List<Ref<Thing>> m_lisDoors = List<Ref<Thing>>::make();
  List<Ref<Npc>> m_lisOwner = List<Ref<Npc>>::make();
  // Cells just outside the room that hold its walls and doors. Filled by findWalls and asked by
  // IsAround.
  Set<int> hsMakeWallKey;
  int RoomSize = 0;
  SAVED float m_fTemperature = 0;  // follows the outside; 0: not yet known
  SAVED float m_fTemperatureOffset = 0;
  // Added to the heat of the things in Step; together they are the goal that m_fTemperatureOffset
  // moves towards.
  SAVED float m_fTemperatureWall = 0;
  bool AwalyConnect = false;
  bool FengshuiOut = false;
  float ImpressionValue = 0;
  float LayoutValue = 0;
  float BeautyValue = 0;
  SAVED float FengshuiValue = 0;
  g_emRoomKind RoomKind = {};  // bits
  float DragonHoleSub = 0;
  List<Ref<ItemThing>> LastFengshuiItem = List<Ref<ItemThing>>::make();
  List<float> LastFengshuiItemValue = List<float>::make();
  int TongLingFengshuiItemCount = 0;
  bool m_bWallHasMine = false;
  int UpdateDataFlag = 1;  // 1: judge anew, and the rooms behind the doors too; 2: only this one
  Dict<g_emRoomKind, int> RoomFengshuiRs = Dict<g_emRoomKind, int>::make();
  // Counts down in Step, which does its work once this is 0 or less.
  float lastupdate = 0;
  Dict<g_emRoomKind, List<int>> RoomKindKeys = Dict<g_emRoomKind, List<int>>::make();

  bool get_IsConnected() const { return !m_lisDoors.empty() || AwalyConnect; }
  // Stops at absolute zero: -270 with an offset of -10 gives -273.
  float get_Temperature() const { return std::max(m_fTemperature + m_fTemperatureOffset, -273.f); }
  HIDDEN static float warmthFrom(const HeatData& heat, int cells, float amount = 1);  // in a room of that size
  g_emFengshuiRank get_FengShui() const;

  void UpdateRoom();
  // Replaces the flag instead of merging, so the last call before Step works decides between 1 and
  // 2.
  void UpdateData(int flag) { UpdateDataFlag = flag; }
  void OnBuildingFinished(int /*key*/, BuildingThing*) { UpdateData(1); }
  void AddOwner(OrNull<Npc> npc);
  void RemoveOwner(OrNull<Npc> npc);
  bool IsAround(int key) const { return hsMakeWallKey.Contains(key); }
  BuildingThing* FindBuilding(OrNull<Npc> npc, int r, const Str& tag, int okey = 0, bool needworkspace = false,
                              bool issort = false, int tagmin = 0, int tagmax = 9999,
                              const Fn<bool(BuildingThing*)>& con = {}, const Str& thingname = {});
  int GetNearestEnterSpace(int okey);
  void OnWallLeave(Thing* thing);

  // Judgement
  void DoUpdateData();
  // A value of 4 gives 0.5, 8 or more gives 1, and a negative one gives 0.
  float GetBeautyEvaluate() const { return std::clamp(BeautyValue * 0.125f, 0.f, 1.f); }
  float GetImpressionEvaluate() const { return std::clamp(ImpressionValue * 0.125f, 0.f, 1.f); }
  float GetCleanEvaluate() const { return 1; }
  float GetLayoutEvaluate() const { return LayoutValue; }
  // Bits gather: 1 and then 4 make 5, and adding the same kind twice changes nothing.
  void AddRoomKind(g_emRoomKind k) { RoomKind = g_emRoomKind(int(RoomKind) | int(k)); }
  void UpdateFengshuiModifier(Npc* npc, bool remove);
  void EnableFSItemModifier(int itemid, const Str& modifier, Npc* npc, bool act, float scale, int stack);
  void EnableFSItemModifier(int itemid, const Str& modifier, bool act, float scale, int stack);
  void RemoveModifier(const Str& modifier);

  void OnInit(AreaTypeDef* type) override;
  void OnAfterLoad() override;
  // Asks for a judgement in the second pass, to be done by a later Step.
  void OnAfterLoad2() override { UpdateData(1); }
  void OnAddGird(int key) override;
  void OnRemoveGird(int key) override;
  void OnThingEnter(int key, Thing* thing) override;
  void OnThingLeave(int key, Thing* thing) override;
  void OnNpcEnterArea(Npc* npc, int key) override;
  void OnNpcLeaveArea(Npc* npc, int key) override;
  void BeforeRemoveAllGrid() override;
  void OnRemove() override;
  void Step(float dt) override;

 private:
  void enterAll(int key);
  void findWalls();
  float heatOf(ThingDef* stuff, int count) const;
  float heatOf(Thing* thing) const;
  float heatOfThings() const;
  float judgeThings();
  void judgeDoors();
  void judgeItems();
  void tellRank();
};

}  // namespace Tolvaran
