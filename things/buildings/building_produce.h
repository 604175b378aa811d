#pragma once
// The tasks of a production building. Only the first is worked on: its materials are fetched and reserved, then an
// order to make it stands on the building.
#include "things/things_bag.h"

namespace Tolvaran {

class BuildingProduceMenuData;
class BuildingThing;
class Npc;
enum class g_emProduceKind;
namespace SaveLoad {
class SL_Building;
}  // namespace SaveLoad

// A task, or an entry of the menu.
class BuildingProduceData : public Object {
  GAME_CLASS(BuildingProduceData, RECORD)
 public:
  int Loop = 0;  // runs left; -1: endless
  int ID = 0;
  float Count = 0;
  bool getting = false;  // its materials are being fetched
  float value = 0;       // work done
  float progress = 0;
  Ref<ExParam> makecmd;
  List<Ref<ThingsBag::ItemPackage>> Items;
  Str name;
  Ref<ThingDef> StuffDef;
  float templing = 0;
  float buildRate = 0;
  Str flag;
  int Maker = 0;
  Str Param;
  int MenuId = 0;
  // Null if it is no longer known
  ThingDef* get_thingDef() const { return thingDef_; }
  void set_thingDef(ThingDef* def);
  HIDDEN bool canBeMade() const;

 private:
  Ref<ThingDef> thingDef_;
};

class BuildingProduce : public Object {
  GAME_CLASS(BuildingProduce)
 public:
  int ProduceMID = 1;
  Ref<BuildingThing> Building;
  List<Ref<BuildingProduceData>> m_lisProduceMenu = List<Ref<BuildingProduceData>>::make();
  List<Ref<BuildingProduceData>> m_lisProduceList = List<Ref<BuildingProduceData>>::make();
  float FreeTime = 0;

  BuildingProduce() = default;
  BuildingProduce(BuildingThing* b, const List<Ref<BuildingProduceMenuData>>& Produces);

  BuildingProduceData* AddTask(int index, int top = -1, ThingDef* stuff = nullptr);
  BuildingProduceData* AddTask(const Str& name);
  BuildingProduceData* AddTask(BuildingProduceData* old);
  void AddProduce(BuildingProduceData* task, int top = -1);
  int GetTaskCount() const { return m_lisProduceList.Count(); }
  BuildingProduceData* GetTask(int index) const { return m_lisProduceList[index]; }
  void RemoveTask(int index, bool unlock = true);
  void RemoveTaskByID(int id, bool unlock = true);
  void UpTask(int index);
  void LoopTask(int index, int count);
  void UpdateTaskBeg(BuildingProduceData* task);
  void EnableTaskBeg(int index);
  void Step(float dt);
  // One step of work on the first task: the progress, 1 when it is done, -1 when it failed.
  float Making(float value, Npc* npc, g_emProduceKind kind, Out<List<Ref<ItemThing>>> itemlist, float rate = 1,
               float countfix = 1);
  void InterruptCurJob();
  void UpdateAfterMove();
  void OnGetSaveData(SL_Building* data);
  void OnLoadSaveData(SL_Building* data);
  void OnAfterLoad(SL_Building* data);
  HIDDEN void OnAfterLoad2();

 private:
  void announceTask();
  List<Ref<BuildingProduceData>> waiting_ = List<Ref<BuildingProduceData>>::make();  // for things that nobody knows

  void remove(BuildingProduceData* task, bool unlock);
  void changed();
  bool reserveMaterials(BuildingProduceData* task);
  bool reserve(BuildingProduceData* task, List<Ref<ThingsBag::ItemPackage>>& packages);
  void useUpMaterials(BuildingProduceData* task);
  void loop(BuildingProduceData* task);
  List<Ref<ItemThing>> finish(BuildingProduceData* task, Npc* npc, g_emProduceKind kind, float countfix);
  void record(BuildingProduceData* task, Npc* npc, g_emProduceKind kind, int count);
  float qualityOf(Npc* npc, g_emProduceKind kind) const;
  void handOver(ItemThing* item, Npc* npc, g_emProduceKind kind);
};

}  // namespace Tolvaran
