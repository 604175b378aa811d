#pragma once
// Everything that stands on the map, or could: NPCs, items, plants, buildings, storage slots and command markers.
// The thing manager makes, steps and removes them. A removed thing stays readable, but is no longer IsValid.
#include "core/json/live_object.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_dir.h"
#include "game/stage/thing_picture.h"
#include "save/records/sl_thing.h"
#include "things/thing_step_base.h"

namespace Tolvaran {

class AreaRoom;
class CollierData;
class Command;
class CommandSimpleAction;
class DamageInfo;
class FabaoBase;
class FightBody;
class FightSkillDef;
class ItemGroup;
class LightData;
class LockTool;
class LuaBtnData;
class Map;
class MapEffectSourceData;
class Npc;
class RPG_Element_Identity;
class SpaceThing;
class TagData;
class ThingClassBase;
class ThingColliderData;
class ThingDef;
class ThingsBag;
class World;
enum class g_emDamageSource;
enum class g_emElementKind;
enum class g_emMapEffectKind;
enum class g_emNpcSpecailFlag;
enum class g_emPathEndMode;
enum class g_emThingType;
enum class g_emTileMapType;
enum class ThingStepRes;

// Why things of one kind may not lie in one stack: bits of Thing::NoStackFlag.
class NoStackFlagDef : public Object {
  GAME_CLASS(NoStackFlagDef)
 public:
  static constexpr int Egg = 0, JG = 1, Fish = 2;
};

class Thing : public SLClassDataAddion<SL_Thing> {
  GAME_CLASS(Thing)
 public:
  // How an extra effect on the map was asked for, so that it can be made again.
  class ExtraEffectData : public Object {
    GAME_CLASS(ExtraEffectData, RECORD)
   public:
    g_emMapEffectKind kind = {};
    float value = 0;
    float failing = 0;
    int failr = 0;
    int maxR = 0;
    float createtime = 0;
    bool skipKey = false;
  };

  Thing();  // for loading
  Thing(g_emThingType type, Map* map, g_emThingDir dir = g_emThingDir::Down);
  ~Thing() override;

  // Identity
  int ID = 0;          // from 1, given when it is registered
  SAVED int sort = 0;  // order of creation
  g_emThingType ThingType = {};
  SAVED_P Ref<ThingDef> def;
  bool IsValid = false;
  SAVED int D = 0;  // 1: removed at the next step
  int Count = 0;
  int HotKey = -1;
  SAVED Str FromMod;
  Ref<Tolvaran::TagData> TagData;
  Ref<ThingClassBase> luaclass;
  Ref<RPG_Element_Identity> rpgIdentity;
  bool IsVirtual = false;  // belongs to no map
  Ref<SL_Thing> tempdata;  // while loading; later what still waits for a mod that is off
  bool runAfterLoad = false;

  // Place
  int Key = 0;  // cell; 0: not on the map
  Vec3 Pos;
  bool AtG = false;  // on the ground
  g_emThingDir Dir = {};
  int m_SpaceID = 0;  // the storage slot it lies in
  int LastWalkable = 0;
  SAVED float CreateTime = 0;  // when it was last put down
  Str RoofDef;
  SAVED_P Str RoofStuff;
  Ref<AreaRoom> AtRoom;
  bool IsInAreaLife = false;
  bool IsThingsDataAdd = false;
  Ref<CollierData> ColliderData;  // cells it covers
  List<int> m_lisLastObstacle;    // cells whose walk cost it raised
  List<int> m_lisObstacles;
  int ObstacleStartKey = 0;
  bool m_bSetShadow = false;
  bool m_bSetFogBlock = false;
  bool m_bSetLightBlock = false;
  bool m_bSetMissileBlock = false;

  // Condition
  float Hp = 0;
  float Quality = 0;
  SAVED_P float BurningPoint = 0;
  SAVED bool DontFire = false;
  float firecheck = 0;
  SAVED_P g_emFightCamp Camp = {};
  g_emFightCamp prevCamp = {};
  bool GroupHatred = false;
  SAVED_P Ref<Tolvaran::FightBody> FightBody;
  SAVED_P Ref<ThingsBag> Bag;
  SAVED_P bool ActDisable = false;
  SAVED_P bool ActLogicDisable = false;
  SAVED_P bool Hide = false;
  SAVED_P int Priority = 0;
  SAVED int NoStackFlag = 0;
  SAVED int JGBack = 0;  // 1: was alive as an item spirit once
  bool LockSelf = false;
  bool FrameStep = false;  // stepped in every frame
  bool ListDelayRemoveUseInThingMgrStep = false;
  float acttime = 0;

  // What it is made of, and what replaces the definition's values (0 or empty: nothing does)
  SAVED_P Ref<ThingDef> StuffDef;
  SAVED Ref<ThingDef> NewStuffDef;
  SAVED_P int StuffCount = 0;
  mutable int TempRate = 0;
  SAVED_P Str Author;
  Str m_szName;
  SAVED Str m_sDesc;
  SAVED Str m_sMod;
  SAVED Str m_sEqMod;
  SAVED Str m_spell;
  SAVED_P g_emElementKind m_mElementKind = {};
  float m_fFlammability = 0;
  int m_nBeauty = 0;
  float m_nMaxHp = 0;

  // Ling
  SAVED_P float DynamicLing = 0;
  SAVED_P float AccommodateAddv = 0;
  float RecordLingIncrease = 0;
  int lastLingLoop = 0;
  float LingOffsetS = 0;  // measured change per second
  float LingOffsetTempS = 0;
  float LingOffsetClear = 0;
  Action<float> AddLingCallback;

  // Effects on the map around it
  Ref<MapEffectSourceData> m_cHeatSource;
  Ref<MapEffectSourceData> m_cLingAddSource;
  Ref<MapEffectSourceData> m_cFertilityAddSource;
  Ref<MapEffectSourceData> ElementSource;
  Ref<MapEffectSourceData> LightSource;
  Str LightColor;
  int m_nLingSourceID = 0;
  SAVED List<Ref<ExtraEffectData>> lstExtraMapEffectData;
  List<Ref<MapEffectSourceData>> lstExtraMapEffect;

  // Work and orders
  Ref<LockTool> Lock;     // its units, reserved by jobs
  Ref<LockTool> CMDLock;  // reserved through commands
  SAVED Ref<LockTool> _LockS;
  SAVED Ref<LockTool> _CMDLockS;
  SAVED int StoryCMD = 0;

  // Rented from another school
  SAVED int RentFrom = 0;
  SAVED int LostFriendPoint = 0;
  SAVED int LostRelation = 0;

  // Shown
  bool IsSelected = false;
  bool HideHUD = false;
  bool FrishRender = false;
  int LastRenderKey = 0;

  // Adventures
  bool RpgStepEvent = false;
  bool RpgRenderEvent = false;
  Str RpgParam1;
  Str RpgParam2;

  SAVED List<Ref<ThingStepBase>> m_listStep;
  SAVED Dict<int, int> SpecialFlag;
  SAVED List<Ref<LuaBtnData>> savebtns;
  List<Ref<LuaBtnData>> nosavebtns;
  List<Ref<LuaBtnData>> btns;

  Action<Thing*> EventOnDestroy;
  Action<Thing*, int> EventOnCountChange;
  Dict<Str, Action<int, Thing*>> EventOnDestroy_Lua;

  // --- What the kinds of things answer in their own way ---
  virtual Str ToString();
  Ref<SL_Thing> GetSaveData() override;
  void LoadSaveData(SL_Thing* data) override;
  virtual void Draw();
  virtual void ClearDraw();
  virtual bool get_IsDeath() const { return Hp <= 0; }
  virtual bool get_CanStack() const { return NoStackFlag == 0; }
  virtual bool get_NeedRender() const { return RpgRenderEvent; }
  virtual bool get_CanZhen() const { return false; }
  virtual bool get_Actable() const { return !ActDisable && !ActLogicDisable; }
  virtual Vec3 get_ViewPos() const { return Pos; }
  virtual Vec3 get_ViewHitPos() const { return Pos; }
  virtual bool get_IsSelectAble() const;
  virtual bool get_ForbidLing() const { return false; }
  virtual bool get_IsHide() const { return Hide; }
  virtual bool get_ShowInfoInHide() const { return false; }
  virtual float get_LingV() const { return ling_; }
  virtual void set_LingV(float v) { ling_ = v; }
  virtual void OnSetActable(bool) {}
  virtual float get_Flammability() const;
  virtual float get_MaxHp() const;
  virtual float get_MaxLing() const;
  virtual float get_ElementPower() const;
  virtual g_emElementKind get_ElementKind() const;
  // Whether any damage is left, and how much.
  virtual bool RedeceDamage(float damage, DamageInfo* info, Out<float> value);
  virtual bool ReduceDamage(float v, OrNull<Npc> from, g_emElementKind element = {}, g_emDamageSource source = {},
                            Vec3 hitpos = {}, float penetration = 0, const Str& desc = {}, FabaoBase* fabao = nullptr);
  virtual void OnChangeCamp() {}
  virtual bool CheckBlockFog();
  virtual bool CheckBlockMissile();
  virtual void OnDeath(g_emDamageSource source);
  virtual void DynamicAddLing(float v) { DynamicLing = v; }
  virtual void AddLing(float v, int type = 0);  // type 1: drained by damage
  virtual float GetAddLingSpeed();
  virtual void OnChangeCount(int /*change*/) {}
  virtual List<int> GetObstacle();  // the cells it covers; null without a footprint
  virtual Str GetName();
  virtual Str GetBaseName();
  // What it is called by its definition and material. A save keeps only another name, as languages change.
  HIDDEN virtual Str usualName() const { return {}; }
  virtual Str GetNameSuffix() { return {}; }
  virtual Str GetDesc();
  virtual Str GetModPath();
  virtual Str GetEquptMod();
  virtual void OnAfterLoad0(SL_Thing* /*data*/) {}
  virtual void OnAfterLoad(SL_Thing* /*data*/) {}
  virtual void OnAfterLoad2() {}
  virtual void OnChangePos() {}
  virtual void OnChangeKey(int /*old*/) {}
  virtual void OnPutToGround() {}
  virtual void OnPickUp() {}
  virtual bool CheckWorkingAfterPutdown() { return true; }
  virtual bool CanAddThingMapEffect() { return true; }
  virtual void OnInheritFromStuff(OrNull<ThingDef> /*stuff*/, int /*stuffcount*/,
                                  const List<Ref<ItemGroup>>& /*costitem*/, bool /*makeart*/) {}
  virtual Str GetDebugLog();
  virtual void OnSelected(bool select);
  virtual void OnMoved() {}
  virtual void OnRot(g_emThingDir) {}
  virtual void OnInit(ThingDef*, bool /*load*/) {}
  virtual void OnShowRoof(bool) {}
  virtual void OnDestroy();
  virtual void OnStep(float /*dt*/) {}
  virtual void OnDraw(bool /*first*/) {}
  virtual void OnClearDraw() {}
  virtual void Render(float dt);
  virtual void OnAddHp(float /*change*/) {}
  virtual void OnEnterRoom(AreaRoom*) {}
  virtual void OnLeaveRoom() {}
  virtual void CastOrCleanShadow(bool clean);
  virtual void OnGetSaveData(SL_Thing*) {}
  virtual void OnLoadSaveData(SL_Thing*) {}
  virtual float GetEffectSourceValue(g_emMapEffectKind, float value) { return value; }
  virtual Ref<MapEffectSourceData> AddEffectSource(int key, g_emMapEffectKind kind, float value, float failing,
                                                   int failr, int maxR, float createtime, bool skipKey);
  HIDDEN virtual ThingPicture* picture() const { return nullptr; }  // null while it is not drawn

  // --- Identity and context ---
  void Init(ThingDef* def, bool load = false);
  void ChangeDef(ThingDef* def);
  Map* get_map() const;
  World* get_world() const;
  HIDDEN void tellUpdate();  // windows that show it refresh
  void SetName(const Str& name);
  void SetDesc(const Str& desc) { m_sDesc = desc; }
  void SetMod(const Str& path) { m_sMod = path; }
  void SetEquptMod(const Str& path) { m_sEqMod = path; }
  void ChangeCount(int c, bool del = false);
  void SubCount(int sub) { ChangeCount(Count - sub, false); }
  void SetCamp(g_emFightCamp value);
  bool get_IsPlayerThing() const { return Camp == g_emFightCamp::Player; }
  bool get_IsEnemyThing() const { return Camp == g_emFightCamp::Enemy; }
  bool get_IsAlly() const { return Camp == g_emFightCamp::Player || Camp == g_emFightCamp::Friend; }
  void SetHide(bool b) { Hide = b; }
  void SetActable(bool b);
  void SetActLogicable(bool) {}
  void SetPriority(int level) { Priority = std::clamp(level, 0, 2); }
  void SetNoStackFlag(int idx) { NoStackFlag |= 1 << (idx & 31); }
  void ClearNoStackFlag(int idx) { NoStackFlag &= ~(1 << (idx & 31)); }
  bool CheckNoStackFlag(int idx) const { return NoStackFlag & (1 << (idx & 31)); }
  void SetRPGIdentity(const Str& group, const Str& nick);
  bool get_IsRPGObject() const { return rpgIdentity; }
  bool get_IsRent() const { return RentFrom > 0; }
  bool get_IsInRemote() const;
  bool get_NoDeathDrop() const;
  int get_Rate() const;
  void set_Rate(int v);
  int get_Beauty() const;
  float GetQuality() const;  // -1: has none
  bool get_IsArt() const { return GetQuality() >= 0.9f; }
  void SetElementKind(g_emElementKind k) { m_mElementKind = k; }
  g_emElementKind get_ReadForSave_ElementKind() const { return m_mElementKind; }

  // --- Life ---
  void PickUp();
  void Destroy(bool npcdestroy = false);
  void DestoryNextStep() { D = 1; }
  void StopDestoryNextStep() { D = 0; }
  void SetAutoDestroy(float t);  // seconds
  void AddListenOnDestroy(const Str& k, const Action<int, Thing*>& func) { EventOnDestroy_Lua[k] = func; }
  void RemoveListenOnDestroy(const Str& k) { EventOnDestroy_Lua.Remove(k); }
  void CallOnDestory_Lua();
  void AfterLoad();
  void AfterLoad2() { OnAfterLoad2(); }
  void Step(float dt);
  void StepViewAndLight(ThingPicture*, float /*dt*/) {}
  void OverFire();
  void AddHealth(float value, g_emDamageSource source = {}, Npc* FromNpc = nullptr);
  bool ReduceDamage(FightSkillDef* skill, OrNull<Npc> from, float addion = 0, const Str& fromex = {}, float addv = 0,
                    float powerk = 1);

  // --- Place ---
  void SetKey(int key, bool must = false, bool updatecreattime = true);
  void SetPostion(int gridkey, bool must = false, bool udpatepos = true, bool updatecreattime = true, bool draw = true);
  void SetPostion(Vec3 pos, bool nodraw = false);
  void SetPostionOnly(int key);
  void FixPosition();
  void TeleportNextStep(int gridkey);
  void ClearKeyInfo();
  bool get_InLight() const;
  bool get_InDark() const;
  void Rot(g_emThingDir dir);
  void InitCollider(ThingColliderData* colddata);
  List<int> GetObstacleKeys() const { return m_lisObstacles; }
  void SetupObstacle();
  void RemoveObstacle();
  void ChangeBeauty(int v);
  // true lifts, false blocks
  void SetLightObstacle(bool remove);
  void SetFogObstacle(bool remove);
  void SetMissileObstacle(bool remove);
  void EnterRoom(AreaRoom* room);
  void LeaveRoom();
  List<int> GetRoomCheckKeys();
  void ShowRoof();
  HIDDEN Color roofColor() const;
  void RemoveObstacleGridArea(int k);
  void ClearRoomAtObstacle();
  void ClearThingAtObstacle(const List<g_emThingType>& types);
  // The cell from which it can be reached and touched, or 0.
  int GetWalkAbleTouchGrid(int okey, g_emPathEndMode mode, bool onlycheck = false, bool fogfind = false);
  int GetWalkAbleTouchGrid(int okey, bool nobase = false, bool onlycheck = false, bool fogfind = false);
  int GetWalkAbleTouchGrid(Thing* walker, g_emPathEndMode mode, bool onlycheck = false, bool fogfind = false);
  int GetWalkAbleTouchGrid(Thing* walker, bool nobase = false, bool onlycheck = false, bool fogfind = false);
  struct Touch {
    bool beside = false;  // not from a cell that the thing covers
    bool any = false;     // the first cell that will do, not the best
    bool seen = false;    // only over what the player has seen
  };
  HIDDEN int GetWalkAbleTouchGrid(int from, Touch how) {
    return GetWalkAbleTouchGrid(from, how.beside, how.any, how.seen);
  }
  HIDDEN int GetWalkAbleTouchGrid(Thing* walker, Touch how) {
    return GetWalkAbleTouchGrid(walker, how.beside, how.any, how.seen);
  }
  SpaceThing* get_SpaceThing();
  void set_SpaceThing(OrNull<SpaceThing> slot);

  // --- Ling ---
  void RecordAddLingByLingMap(float addv, int lingLoop);
  bool IsNoRecoverLing() const;
  float get_Attenuation() const;
  float get_Absorption() const;
  float get_Accommodate() const;

  // --- Orders ---
  Command* AddCommand(const Str& type, const List<Value>& params = {});
  Command* AddCommandIfNotExist(const Str& type, const List<Value>& params = {});
  List<Ref<Command>> CheckCommand(const Str& type, bool checkcount = false);
  Command* CheckCommandSingle(const Str& type, bool checkcount = false);
  void RemoveCommand(const Str& type, bool debug = false);
  Command* AddRPGCommand(Npc* bind, const Str& type, const List<Value>& params = {});
  CommandSimpleAction* AddSimpleActionCommand(float dt, const Str& ani, const Str& dec, const Str& flag, float keep = 0,
                                              Command* bindcmd = nullptr, int maxcount = 0, const Str& icon = {},
                                              const Str& cmdname = "SimpleAction");

  // --- Working on the map, making ---
  void DoPreWorking();
  void DoStopWorking();
  void SetPropertyByDefAndStuff(ThingDef* def, OrNull<ThingDef> stuff, int stuffcount, bool fromQuickLoad = false);
  void InheritDataFromMade(OrNull<ThingDef> stuff, int stuffcount, float addling = 0,
                           const List<Ref<ItemGroup>>& costitem = {}, float Qualityadd = 0);

  // --- Selection and refusals ---
  void Selected(bool select);
  bool get_IsSelectByPlayer() const;
  bool IsForbidFabao() const;
  bool IsForbidSkill() const;
  bool IsNoRecovery() const;

  // --- Effects on the map: true removes, false adds ---
  void SetHeat(bool remove);
  void SetLight(bool remove, LightData* light = nullptr);
  void SetElement(bool remove, float scale = 1);
  void SetLing(bool remove);
  void SetFertility(bool remove);
  void SetExtraEffect(bool remove);
  void SetMapEffectAura_NoElement(bool remove);
  void AddThingMapEffect();
  void AddExtraEffectSource(g_emMapEffectKind kind, float value, float failing, int failr, int maxR,
                            float createtime = 0, bool skipKey = false);
  void ResetMapEffectAura(const List<g_emMapEffectKind>& kinds);
  void ResetMapEffectAura(int flag);  // bits of kinds

  // --- Special flags: counts, set when above 0 ---
  int CheckSpecialFlag(int flag) const { return SpecialFlag.get(flag); }
  int CheckSpecialFlag(g_emNpcSpecailFlag flag) const { return CheckSpecialFlag(int(flag)); }
  bool HasSpecialFlag(int flag) const { return CheckSpecialFlag(flag) > 0; }
  bool HasSpecialFlag(g_emNpcSpecailFlag flag) const { return CheckSpecialFlag(flag) > 0; }
  int AddSpecialFlag(int flag, int count = 1);
  int AddSpecialFlag(g_emNpcSpecailFlag flag, int count = 1) { return AddSpecialFlag(int(flag), count); }
  void SetSpecialFlag(int flag, int v);
  void SetSpecialFlag(g_emNpcSpecailFlag flag, int v) { SetSpecialFlag(int(flag), v); }
  void SubSpecialFlag(int flag, int count = 1);
  void SubSpecialFlag(g_emNpcSpecailFlag flag, int count = 1) { SubSpecialFlag(int(flag), count); }
  void RemoveSpecialFlag(int flag);
  void RemoveSpecialFlag(g_emNpcSpecailFlag flag) { RemoveSpecialFlag(int(flag)); }

  // --- Attached steps ---
  ThingStepBase* AddStep(ThingStepBase* step, const List<Value>& objs = {});
  template <class T>
  T* GetStep() const;
  template <class T>
  List<Ref<T>> GetAllStep() const;  // null when it never had any
  template <class T>
  void RemoveStep();
  void RemoveAllStep();
  HIDDEN ThingStepRes stepAttachedAt(int place, float dt);  // it takes its turn, and leaves if it is over

  // --- Buttons that scripts add to its panel ---
  int GetLuaBtnCount() const { return savebtns.Count() + nosavebtns.Count(); }
  LuaBtnData* GetLuaBtnData(int idx) const;
  LuaBtnData* AddSaveBtnData(const Str& name, const Str& icon, const Str& lua, const Str& desc, const Str& cmd);
  LuaBtnData* AddBtnData(const Str& name, const Str& icon, const Str& lua, const Str& desc, const Str& cmd);
  void RemoveBtnData(const Str& name);
  void ClearBtnData() { savebtns.Clear(); }

 protected:
  void leaveRemains(int key);
  void tellAdventureOfDeath(g_emDamageSource source, OrNull<Tolvaran::FightBody> body);
  float ling_ = 0;

 private:
  void takeDefaults();
  void putDown(bool updatecreattime);
  bool drawable() const;
  void considerSpirit();
  void stepFire(float dt);
  bool stepAttached(float dt);  // whether the thing has to go
  void removeSource(Ref<MapEffectSourceData>& source);
  void loadScript(const Str& text);
  void detachSteps(const Fn<bool(ThingStepBase*)>& test);
  void markOnMap(g_emTileMapType layer, int tile, const List<int>& cells);
  int touchGrid(Thing* walker, int okey, g_emPathEndMode mode, bool onlycheck, bool fogfind);
};

template <class T>
T* Thing::GetStep() const {
  for (auto& step : m_listStep)
    if (T* found = as<T>(step)) return found;
  return nullptr;
}
template <class T>
List<Ref<T>> Thing::GetAllStep() const {
  if (!m_listStep) return {};
  auto found = List<Ref<T>>::make();
  for (auto& step : m_listStep)
    if (T* t = as<T>(step)) found.Add(t);
  return found;
}
template <class T>
void Thing::RemoveStep() {
  detachSteps([](ThingStepBase* step) { return as<T>(step) != nullptr; });
}

}  // namespace Tolvaran
