#pragma once
// One modifier of one NPC: a blessing, an illness, the effect of a meal. It changes the NPC when it enters, and undoes
// that when it leaves. See ModifierDef for what it can do, NpcPropertyMgr::AddModifier for how modifiers join.
#include "core/json/live_object.h"
#include "core/script/g_lua_table.h"
#include "mods/script_hold.h"
#include "save/records/sl_modifier.h"
#include "story/modifiers/modifier_def.h"

namespace Tolvaran {

class ModifierBase;
class Npc;
class NpcPropertyMgr;
class Thing;

// A modifier's script.
class ModifierHelper : public GLuaTable {
  GAME_CLASS(ModifierHelper)
 public:
  HIDDEN Str name;  // with its mod
  void Init(const Str& className);
  void Enter(ModifierBase* m, Npc* npc) { act(m, "Enter", {m, npc}); }
  void Step(ModifierBase* m, Npc* npc, float dt) { act(m, "Step", {m, npc, dt}); }
  void Leave(ModifierBase* m, Npc* npc) { act(m, "Leave", {m, npc}); }
  void UpdateStack(ModifierBase* m, Npc* npc, int change) { act(m, "UpdateStack", {m, npc, change}); }
  void LoadData(ModifierBase* m, Npc* npc, const Str& data);

 private:
  void act(ModifierBase* m, const char* operation, std::initializer_list<Value> arguments);
};

class ModifierBase : public SLClassDataAddion<SL_Modifier> {
  GAME_CLASS(ModifierBase)
 public:
  // A favour that it gave: from whom, or to whom.
  class LableData : public Object {
    GAME_CLASS(LableData, RECORD)
   public:
    Str Name;
    int OwnerID = 0;
  };

  static constexpr int V = 1;
  static constexpr int FIVE_ADDBASE_V = 99999;  // of traits and experiences

  SAVED int Version = 0;
  Ref<ModifierDef> def;
  Ref<NpcPropertyMgr> Mgr;
  SAVED bool IsAdditional = false;  // came along with another
  SAVED bool IsVaild = false;
  SAVED int Stack = 0;
  SAVED bool IsEnter = false;
  SAVED List<int> EnterNpcList = List<int>::make();
  SAVED List<int> lisDamages;
  SAVED List<int> lisMoods;
  SAVED List<int> lisModifier;
  SAVED List<Str> lisGloble;  // given to everybody
  SAVED List<Ref<LableData>> lisGiveLables;
  SAVED List<Ref<LableData>> lisGetLables;
  SAVED float Scale = 1;  // below 0 the effects are turned round
  SAVED Str Name;
  SAVED Str Desc;
  SAVED float Duration = 0;  // 0: the definition's
  SAVED int ID = 0;
  SAVED List<float> AddTimes = List<float>::make();  // of each stack, the oldest first
  SAVED int LockJobID = 0;                           // lasts as long as this job ...
  SAVED bool FightModifier = false;
  SAVED int OldHair = 0;
  SAVED int BindRoom = 0;     // ... the stay in this room ...
  SAVED int LockThingID = 0;  // ... or this thing
  SAVED float Value = 0;
  SAVED Str Giver;               // the mod whose script gave it without end, if it leaves people helpless
  SAVED float GivenSeconds = 0;  // while that script was there
  SAVED float LeftSeconds = 0;   // and since then
  bool ApplyView = false;
  Ref<ModifierHelper> helper;
  Str ModifierDesc;
  Ref<SL_Modifier> _data;

  Ref<SL_Modifier> GetSaveData() override;
  void LoadSaveData(SL_Modifier* data) override;
  virtual void OnAfterLoad() {}
  virtual void OnNpcPickUp() { clearView(); }
  virtual void OnNpcPutDown() {}
  virtual bool CheckNeedRemove();
  virtual void OnInit() {}
  virtual void OnEnter() {}
  virtual void OnLeave() {}
  virtual void OnStackChange(int /*old*/) {}
  virtual void OnStep(float /*dt*/) {}

  void Init(ModifierDef* def);
  void Enter(NpcPropertyMgr* mgr, bool makedesc = false);
  void UpdateStack(int n);
  void UpdateTime();
  HIDDEN virtual void moveTimes(double seconds);  // on another map's clock
  void Step(float dt);
  // With another's property manager, or its own. effect: takes back what it did to the NPC, but lives on.
  void Leave(NpcPropertyMgr* fmgr = nullptr, bool effect = false);
  void Kill() { IsVaild = false; }
  // What it gives to the map, and to everybody on it: when its bearer arrives from another map, or goes for good.
  HIDDEN void giveToMap() { shareWithMap(1); }
  HIDDEN void takeFromMap() { shareWithMap(-1); }
  HIDDEN bool isShared() const;
  // The dead keep their traits, and have them still if they come back to life.
  HIDDEN void takeFromWorld();
  HIDDEN void backInWorld();
  HIDDEN void beginClass();
  HIDDEN void endScript();
  HIDDEN Str bearer() const;  // see scriptBearer
  // What its definition was when the game was saved. It goes on by that if its mod is gone.
  HIDDEN void takeFormer(ModifierDef* former);
  HIDDEN static void noteGiver(OrNull<ModifierBase> given);
  void AfterLoad(NpcPropertyMgr* mgr);
  void Refush(NpcPropertyMgr* mgr);
  Str GetName() const;
  Str GetDesc() const { return Desc.empty() && def ? def->Desc : Desc; }
  float GetDuration() const;
  Vec2 GetCurDuration() const;  // share that is over, and the whole; (0, -1) without end
  HIDDEN void listen(bool on);  // to people who meet for the first time

 protected:
  Npc* owner() const;

 private:
  ScriptHold hold_{Giver, GivenSeconds, LeftSeconds};
  bool isSilent_ = false;    // the world has nothing of it any more
  Ref<ModifierDef> former_;  // while a game is loaded, if it did something else
  void OnNpcFristMeet(Thing* thing, const List<Tolvaran::Value>& objs);
  // What it does to the NPC, so many times; below 0 it is taken back.
  void changeShape(int sign, bool clothes = true);
  void changeBaseFive(int times);
  void changeProperties(int times);
  void changeSums(int times);
  void changeFlags(int times);
  void changeWorld(int times);
  void changeWorldFlags(int times);
  void changeMapProperties(int times);
  void shareWithMap(int sign);
  void changeSkills(int before, int now);  // from so many stacks to so many
  int levelsOf(float each, int stacks) const;
  void changeHair();
  void changeOver();
  void enterSkills(bool makedesc);
  void bringOthers();
  void changeStacks(int change);
  void addMoods(int count);
  void addWounds(int count);
  void addToDesc(bool makedesc, const Str& line);
  void unlock(bool makedesc);
  void teach(bool makedesc);
  void lockAgain();
  void like(Npc* him);
  void unlike();
  bool lockBroken() const;
  bool leavesHelpless() const;
  bool isForgotten(float dt);
  void endForgotten();
  void showView();
  void clearView();
};

}  // namespace Tolvaran
