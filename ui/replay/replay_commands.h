#pragma once
// The kinds of input that a replay holds. They keep ids, and look for the things only when their frame has come.
#include "game/enums/replay_data_type.h"
#include "game/replay/replay_data.h"
#include "ui/enums/mouse_on_map.h"

namespace Tolvaran {

class AreaBase;
class BuildingThing;
class Npc;
class Thing;
class ThingDef;
enum class g_emBehaviourWorkKind;
enum class g_emIndividualCommandType;
enum class g_emItemLable;
enum class g_emSelectThingSort;
enum class g_emTimePlanning;
enum class g_emUILogicMode;

// A click or a drag on the map.
class ReplayCommandMouseOnMap : public ReplayData {
  GAME_CLASS(ReplayCommandMouseOnMap)
 public:
  g_emMouseOnMap act = {};
  Vec3 pos;
  int key = 0, bnt = 0;

  ReplayCommandMouseOnMap() = default;
  ReplayCommandMouseOnMap(g_emMouseOnMap act, Vec3 pos, int key, int bnt) : act(act), pos(pos), key(key), bnt(bnt) {}
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::MouseOnMap; }
  // The main screen sees in the next frame what is selected, and may not allow it.
  HIDDEN int framesAfterwards() const override { return act == g_emMouseOnMap::OnMapClick ? 2 : 0; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// What else counts in the next input on the map: whom the pointer meets, and whether it is a second click.
class ReplayCommandPointer : public ReplayData {
  GAME_CLASS(ReplayCommandPointer)
 public:
  float thought = 0;    // seconds before it
  List<int> met;        // for each look how many, and who
  bool atOnce = false;  // they are selected by something else than the map
  List<int> chosen;     // all who are selected afterwards: that depends on what is in sight

  ReplayCommandPointer() = default;
  HIDDEN ReplayCommandPointer(const std::vector<List<Ref<Npc>>>& meetings, const List<Ref<Thing>>& selection);
  HIDDEN bool tells() const { return thought > 0 || !met.empty() || !chosen.empty(); }
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::Pointer; }
  HIDDEN int framesAfterwards() const override { return atOnce ? 2 : 0; }
  HIDDEN void passFields(ReplayStream& stream) override;
  bool Check() override;
  void Do() override;
};

// Another mode of the pointer, with what it was entered with.
class ReplayCommandChangeMode : public ReplayData {
  GAME_CLASS(ReplayCommandChangeMode)
 public:
  g_emUILogicMode Mode = {};
  int nP1 = 0;               // type of the order or area; id of the building that is moved
  Str szP1 = "", szP2 = "";  // building and material

  ReplayCommandChangeMode() = default;
  ReplayCommandChangeMode(g_emUILogicMode mode, const List<Value>& objs);
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::ChangeMode; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// A task of a workshop is added or removed.
class ReplayCommandBuildingProduce : public ReplayData {
  GAME_CLASS(ReplayCommandBuildingProduce)
 public:
  int m_nBuildingID = 0, m_nTaskIndex = 0;
  bool m_bIsRemove = false;

  ReplayCommandBuildingProduce() = default;
  ReplayCommandBuildingProduce(int building, int task, bool remove)
      : m_nBuildingID(building), m_nTaskIndex(task), m_bIsRemove(remove) {}
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::BuildingProduce; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// A button of the selected thing or area.
class ReplayCommandThingBnt : public ReplayData {
  GAME_CLASS(ReplayCommandThingBnt)
 public:
  int thing = -1, area = -1;
  g_emSelectThingSort thingsort = {};
  int index = 0;
  bool fightbnt = false;

  ReplayCommandThingBnt() = default;
  ReplayCommandThingBnt(Thing* thing, AreaBase* area, g_emSelectThingSort sort, int index, bool fightbnt);
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::ThingBnt; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// A kind of work is allowed or forbidden to somebody.
class ReplayCommandNpcJob : public ReplayData {
  GAME_CLASS(ReplayCommandNpcJob)
 public:
  int npc = -1;
  g_emBehaviourWorkKind work = {};
  bool enable = false;

  ReplayCommandNpcJob() = default;
  ReplayCommandNpcJob(Npc* npc, g_emBehaviourWorkKind work, bool enable);
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::NpcJob; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// The sect's hours and meals.
class ReplayCommandSchoolPlan : public ReplayData {
  GAME_CLASS(ReplayCommandSchoolPlan)
 public:
  HIDDEN std::array<g_emTimePlanning, 24> plans{};
  int FoodIndex = 0;
  bool AutoCook = false;

  ReplayCommandSchoolPlan() = default;
  ReplayCommandSchoolPlan(const List<g_emTimePlanning>& hours, int foodIndex, bool autoCook);
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::SchoolPlan; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// What grows on a field.
class ReplayCommandPlantArea : public ReplayData {
  GAME_CLASS(ReplayCommandPlantArea)
 public:
  int area = -1;
  Str name = "";

  ReplayCommandPlantArea() = default;
  ReplayCommandPlantArea(OrNull<AreaBase> area, const Str& name);
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::PlantArea; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// What a storage refuses.
class ReplayCommandStorageArea : public ReplayData {
  GAME_CLASS(ReplayCommandStorageArea)
 public:
  int area = -1;
  List<g_emItemLable> labes;

  ReplayCommandStorageArea() = default;
  ReplayCommandStorageArea(OrNull<AreaBase> area, const List<g_emItemLable>& labels);
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::StorageArea; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// What else a storage takes, and how urgently.
class ReplayCommandStorageChoice : public ReplayData {
  GAME_CLASS(ReplayCommandStorageChoice)
 public:
  static constexpr int LowestGrade = 0, HighestGrade = 1, Fengshui = 2, BigFish = 3, Sale = 4, Urgency = 5,
                       Element = 10, Quality = 20;  // these two have a choice for each kind: Element + 3
  int area = -1, choice = 0, value = 0;

  ReplayCommandStorageChoice() = default;
  ReplayCommandStorageChoice(OrNull<AreaBase> area, int choice, int value);
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::StorageChoice; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// Whoever gets an order whose target is picked on the map. An order has a text or a number of its own, or neither.
class ReplayCommandOrder : public ReplayData {
  GAME_CLASS(ReplayCommandOrder)
 public:
  List<int> who;
  g_emIndividualCommandType type = {};
  Str text = "";
  int number = 0;
  bool group = false;

  ReplayCommandOrder() = default;
  explicit ReplayCommandOrder(const List<Value>& objs);  // what the mode is entered with
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::Order; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// What was laid out or picked on the map is confirmed, taken back or dropped.
class ReplayCommandMapButton : public ReplayData {
  GAME_CLASS(ReplayCommandMapButton)
 public:
  static constexpr int Confirm = 0, Undo = 1, Cancel = 2, Leave = 3;
  int button = Confirm;

  ReplayCommandMapButton() = default;
  explicit ReplayCommandMapButton(int button) : button(button) {}
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::MapButton; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// The button of one of somebody's powers, or of a skill that needs no target.
class ReplayCommandMagic : public ReplayData {
  GAME_CLASS(ReplayCommandMagic)
 public:
  int npc = -1;
  Str magic = "";

  ReplayCommandMagic() = default;
  ReplayCommandMagic(Npc* npc, const Str& magic);
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::Magic; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// A workshop's task is changed, or comes before the others.
class ReplayCommandProduceTask : public ReplayData {
  GAME_CLASS(ReplayCommandProduceTask)
 public:
  int building = -1, task = 0, runs = 1;
  Str stuff = "";
  bool first = false;

  ReplayCommandProduceTask() = default;
  ReplayCommandProduceTask(BuildingThing* building, int task);  // it comes first
  HIDDEN ReplayCommandProduceTask(BuildingThing* building, int task, int runs, OrNull<ThingDef> stuff);
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::ProduceTask; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// A target that is chosen in the list instead of on the map, or more or less of it.
class ReplayCommandPick : public ReplayData {
  GAME_CLASS(ReplayCommandPick)
 public:
  int thing = -1, count = 0;  // 0: it is pointed at

  ReplayCommandPick() = default;
  ReplayCommandPick(Thing* thing, int count);
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::Pick; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;
};

// A small switch of the selected thing.
class ReplayCommandSetting : public ReplayData {
  GAME_CLASS(ReplayCommandSetting)
 public:
  static constexpr int StopJob = 0, StopWalk = 1, Attack = 2, Defence = 3, Targets = 4, Practice = 5, Urgency = 6,
                       Users = 7, Attention = 8, Selection = 9;
  int thing = -1, setting = 0, value = 0;

  ReplayCommandSetting() = default;
  ReplayCommandSetting(Thing* thing, int setting, int value = 0);
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::Setting; }
  HIDDEN void passFields(ReplayStream& stream) override;
  void Do() override;

  // Whom the player looks at counts in the game. A replay repeats the looks, whatever its own windows show.
  HIDDEN static void lookAt(Npc& npc, int points);
};

}  // namespace Tolvaran
