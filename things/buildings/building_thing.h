/*
 * Declares a building on the map as a Thing with a stored state, a table of work spaces and links
 * to its drive, helper, production queue and picture. State changes are asked for through
 * set_BuildingState, while get_IsFinished and CanWork answer straight from _BuildingState. Methods
 * that take a key mean an entry of m_mapWorkSpace, whose occupant and chair are kept as thing IDs.
 * The virtual overrides are the hooks through which the base class reaches a building when it is
 * loaded, placed, stepped, drawn or destroyed.
 */
#pragma once
// Buildings, from the blueprint over the work to the finished building, which can be moved, remade or destroyed.
// Work spaces are named by the key of their cell.
#include "defs/enums/building_state.h"
#include "game/stage/building_picture.h"
#include "things/thing.h"

namespace Tolvaran {

// Names are enough here, since this header uses these classes only through pointers and Ref. A
// source file that touches their members must include the full definition.
class AreaBuildingWorkSpace;
class BuildingDrive;
class BuildingHelperBase;
class BuildingProduce;
class ItemThing;
class WorkOffsetData;
// An enum class declared without a type has int underneath, so the real definitions must not
// choose another one. This also makes the enum complete enough for Permission to be held by value.
enum class g_emBuildingPermission;
enum class g_emFengshuiRank;

class BuildingThing : public Thing {
  GAME_CLASS(BuildingThing)
 public:
  // Both links are plain IDs and not references, so a work space can be saved as it is and does
  // not keep its occupant or chair alive.
  class BuildingWorkSpace : public Object {
    GAME_CLASS(BuildingWorkSpace, RECORD)
   public:
    int Index = 0;
    int LockID = 0;  // who uses it, or what stands in the way
    // 0 means that no chair is set.
    int ChairID = 0;
    Str Modifier;  // what the building gave whoever uses it

    UNSAVED Thing* get_ThingLock() const;
    // Null clears the lock: a thing with ID 57 stores 57, null stores 0. This works only as long
    // as no real thing has the ID 0.
    void set_ThingLock(OrNull<Thing> t) { LockID = t ? t->ID : 0; }
    UNSAVED Thing* get_Chair() const;
    // Null takes the chair away, by the same rule as for the lock.
    void set_Chair(OrNull<Thing> t) { ChairID = t ? t->ID : 0; }
  };

  // The empty braces give the enumerator with the value zero, so reordering the enum changes the
  // state in which a new building starts.
  SAVED g_emBuildingState _BuildingState = {};
  SAVED float m_fBuildWorkValue = 0;
  SAVED float m_fBuildTempLing = 0;
  SAVED List<Ref<ItemGroup>> m_lisBuildTempCost;
  SAVED_P float BuildPercentage = 0;
  SAVED Dict<int, Ref<BuildingWorkSpace>> m_mapWorkSpace;
  SAVED_P Ref<BuildingDrive> DriveMachine;
  SAVED_P float PracticeEffectiveness = 0;
  SAVED_P float RestEffectiveness = 0;
  SAVED_P int WorkerCount = 0;
  SAVED_P g_emBuildingPermission Permission = {};
  SAVED_P int MoveFrom = 0;
  SAVED_P Str ExDesc;
  SAVED_P float Incense = 0;
  SAVED_P g_emDamageSource DieSource = {};
  SAVED_P int BodyNpcID = 0;
  SAVED HIDDEN Str GraveOf;  // a word (name_words.h)
  SAVED Str BrokenSave;
  SAVED Str WaittingItem;  // asked for once it is finished
  SAVED bool IsWorking = false;
  SAVED bool IsDrive = false;
  // This list and the four references after it carry no SAVED mark, unlike the fields around them.
  List<Ref<Npc>> Owners;
  Ref<BuildingHelperBase> Helper;
  Ref<BuildingProduce> ProduceMachine;
  Ref<BuildingPicture> View;
  Ref<AreaBuildingWorkSpace> AreaWorkSpace;
  SAVED_P bool IsVirtualBuilding = false;  // roofs, floors and fillings
  SAVED_P float FengShuiValue = 0;
  SAVED_P bool Charred = false;  // by a fire, until it is repaired
  bool useRenderOffsetDraw = false;
  HIDDEN bool standsForWall = false;  // whose mod is off, say: it is saved as that wall

  BuildingThing();
  BuildingThing(Map* map, const Str& stuff, g_emThingDir dir);
  ~BuildingThing() override;

  // State and construction
  g_emBuildingState get_BuildingState() const { return _BuildingState; }
  void set_BuildingState(g_emBuildingState state);
  void ChangeState(g_emBuildingState state);
  // A stopped building still counts as finished; use CanWork to ask whether it may run now.
  bool get_IsFinished() const {
    return _BuildingState == g_emBuildingState::Working || _BuildingState == g_emBuildingState::Stoped;
  }
  // Goes through the setter and not the field, so that whatever is tied to a state change has one
  // place to happen.
  void StopWork() { set_BuildingState(g_emBuildingState::Stoped); }
  // Needs AtG as well as the state: a building that is Working but has AtG false gives false.
  bool CanWork() const { return AtG && _BuildingState == g_emBuildingState::Working; }
  void AddMatNeed();
  void AddNewMatNeed() {}
  void GetMatItemFinished() {}
  // One step of work; true when it ended the work, whether it succeeded or not.
  bool Build(float WorkEfficiency, float dt, float sucess = 1);
  void BuildFinish(bool putdown = false, bool fightload = false);
  void AddChangeMatsNeed(const Str& stuff, bool justdraw = false);
  void CancelChangeMats();
  void DoDismantle();
  void WaitMove(BuildingThing* to, bool juststate = false);
  void WaitMoveHere(BuildingThing* from);
  void QuitWaitMove();
  static Str GetMakeName(ThingDef* def, OrNull<ThingDef> stuff);

  // Work spaces, owners, guests
  void InitWorkSpace();
  void RemoveWorkSpace();
  // Answers from the table and not from the definition, so it is false while no work spaces have
  // been entered.
  bool IsWorkBuilding() const { return !m_mapWorkSpace.empty(); }
  // These keys are the ones to hand to the methods below that take a key.
  List<int> GetWorkSpaces() const { return m_mapWorkSpace.Keys(); }
  int CheckWorkSpace(bool check = false);  // a free one, or -1
  bool CheckWorkSpaceVaild(int key) const;
  bool CheckWorkSpaceOK() const;
  HIDDEN List<int> site() const;
  bool isClearedByBuilders() const;  // where its workers will stand
  bool IsAnyWorkSpaceLock() const;
  void LockWorkSpace(OrNull<Thing> thing, int key, bool unlock = false);
  void LockWorkSpace(int id, int key, bool unlock = false);
  void SetWorkSpaceChair(int key, OrNull<Thing> thing);
  bool WorkSpaceHaveChair(int key) const;
  Vec3 GetWorkSpacePos(int key) const;
  float GetWorkSpaceAng(int key) const;
  void NpcJumpIn(Npc* npc, int key);
  void NpcJumpOut(Npc* npc, int key);
  List<Ref<Npc>> NpcsInBuilding() const;
  void FixBed();
  bool HaveFreeOwner() const;
  void AddOwner(Npc* npc);
  void RemoveOwner(Npc* npc) { Owners.Remove(npc); }
  bool CheckOwner(Npc* npc) const { return Owners.Contains(npc); }

  // Fengshui
  g_emFengshuiRank get_FengShui() const;
  float CalculateFengshui(bool must = false);
  void RefreshFengShui(bool must = false);

  // Life on the map
  bool IsSleeveSpace() const;
  bool IsYiTui() const;
  bool YiTuiHasNpc() const;
  void UpdateBuildingRot();
  void ClearArea();
  void AddLifeArea();
  void RemoveLifeArea();
  void DropBuidingHarvest(int key);
  void OnBagItemChange(ItemThing* item, bool flag);

  bool get_NeedRender() const override;
  float get_MaxHp() const override;
  void OnDeath(g_emDamageSource source) override;
  void OnAfterLoad(SL_Thing* data) override;
  void OnAfterLoad2() override;
  void OnPutToGround() override;
  void OnPickUp() override;
  bool CheckWorkingAfterPutdown() override;
  bool CanAddThingMapEffect() override;
  HIDDEN Str usualName() const override;
  void OnInheritFromStuff(OrNull<ThingDef> stuff, int stuffcount, const List<Ref<ItemGroup>>& costitem,
                          bool makeart) override;
  Str GetDebugLog() override;
  void OnSelected(bool select) override;
  void OnRot(g_emThingDir dir) override;
  void OnInit(ThingDef* def, bool load) override;
  void OnShowRoof(bool shown) override;
  void OnDestroy() override;
  void OnStep(float dt) override;
  void OnDraw(bool first) override;
  void OnClearDraw() override;
  void Render(float dt) override;
  void OnAddHp(float change) override;
  void OnEnterRoom(AreaRoom* room) override;
  void OnLeaveRoom() override;
  void OnGetSaveData(SL_Thing* data) override;
  void OnLoadSaveData(SL_Thing* data) override;
  // Turning View into a ThingPicture pointer needs the full BuildingPicture class, which is why
  // its header is included above instead of a bare name.
  HIDDEN ThingPicture* picture() const override { return View; }

 private:
  // The active queue wins whenever there is one; otherwise the parked queue is given, and null
  // when neither exists. The caller gets a borrowed pointer, and the building keeps the ownership.
  BuildingProduce* savedQueue() const { return ProduceMachine ? ProduceMachine.get() : unusedQueue_.get(); }

  Ref<BuildingProduce> unusedQueue_;  // of a workshop that is none now: its mod may only be off for an evening

  void OnStateChange(g_emBuildingState old, g_emBuildingState now);
  bool stands() const;
  bool wellPlaced();
  bool needsNothing() const;
  void beginConstruction(bool wellPlaced);
  void useUpMaterials();
  bool buildNew(float work, float sucess);
  bool changeMaterial(float dt);
  void takeNewMaterial();
  void coverBelow(bool leaveThings);
  void clearCells();
  void finishVirtual();
  void supplyBuildingOnFloor();
  void tellPlayer();
  void countForPlayer();
  void requestWaitingItem();
  void tellBookShelf();
  void forgetNewMaterial();
  void resume(SL_Building* data);
  static void enableRequests(Thing* thing, bool enabled);
  void pickUpVirtual();
  void sendNpcsOut();
  WorkOffsetData* standOffset(int key) const;
  void setUpFightBody(bool load);
};

using BuildingWorkSpace = BuildingThing::BuildingWorkSpace;

}  // namespace Tolvaran
