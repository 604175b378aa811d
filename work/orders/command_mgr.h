#pragma once
// Owns all commands of the running world, by type and by the thing they lie on, and finds them for the NPCs.
#include <unordered_map>

#include "defs/command_type_def.h"
#include "game/i_manager_module.h"
#include "work/orders/command.h"

namespace Tolvaran {

namespace SaveLoad {
class SL_CMDs;
}  // namespace SaveLoad

class CommandMgr : public IManagerModule {
  GAME_CLASS(CommandMgr)
 public:
  using Commands = List<Ref<Command>>;
  using CommandTest = Fn<bool(Command*)>;

  static inline Ref<CommandMgr> Instance;
  static inline Dict<Str, Ref<CommandTypeDef>> m_mapCMDTypes;
  // Definitions that only say where to bring a thing, or where to go and stay.
  static inline List<Str> MoveThingToCmd, GotoAndStayCmd;

  int sID = 100000;
  Dict<int, Dict<Str, Commands>> m_mapThingCommands = Dict<int, Dict<Str, Commands>>::make();
  Dict<Str, Commands> m_mapCommands = Dict<Str, Commands>::make();
  Dict<g_emBehaviourWorkKind, int> m_mapCommandWorkCount = Dict<g_emBehaviourWorkKind, int>::make();
  int RPGBind = 0;  // commands made now belong to this NPC's adventure

  bool get_PreInit() const override { return true; }
  bool get_PauseUpdate() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void Step(float dt) override;
  // The world manager saves and loads the commands between other parts of the world.
  Ref<SL_CMDs> GetSaveData();
  void LoadSaveData(SL_CMDs* data);
  using IManagerModule::AfterLoad;
  using IManagerModule::AfterLoad2;
  void AfterLoad();
  void AfterLoad2();

  // Null if the thing is gone, or somebody works on the one order that it may have.
  Command* AddCommand(const Str& type, OrNull<Thing> thing, const List<Value>& objs = {});
  void AddCommand(OrNull<Command> cmd);  // one that was loaded
  Ref<Command> MakeNewCommand(const Str& classname);
  static CommandTypeDef* GetDef(const Str& classname);
  Command* AddSingleCMD(const Str& name, int key, const List<Value>& objs = {});  // on an empty cell
  void RemoveCommandByThing(Thing* t, const Str& type = {}, bool debug = false);
  void DoRemove(Command* cmd);

  // The best command for this NPC: by priority of its thing, its own priority, distance. The radius only puts those
  // beyond it behind all others.
  Command* FindCommand(const Str& type, int key, int R, Npc* npc, const CommandTest& con = {},
                       const Fn<int(Command*)>& sqraddtion = {}, bool mustsamecamp = false, bool nocheckcould = false,
                       bool checkstory = true, bool tryfind = false);
  // The same among these commands, which are all of the type, or among those on these things.
  HIDDEN Command* findAmong(const std::vector<Command*>& orders, const Str& type, int R, Npc* npc,
                            const CommandTest& con, bool mustsamecamp);
  HIDDEN Command* findCommandOn(const std::vector<Thing*>& owners, const Str& type, int R, Npc* npc,
                                const CommandTest& con, bool mustsamecamp);
  // Null if no such command was ever made.
  Commands FindCommandList(const Str& type, int key, int R, Npc* npc, int count = 0, const CommandTest& con = {},
                           bool checkstory = true);
  Command* FindCommandAtThing(const Str& type, Thing* t, Npc* npc);
  Commands CheckCommand(const Str& type, Thing* t, bool checkcount = false);
  Dict<Str, Commands> GetCommandsAtThing(Thing* t) const;
  Command* FindCommandByID(int id, int thingid = 0) const;
  bool HasCommand(const Str& type) const { return m_mapCommands.get(type).Count() > 0; }
  bool ThingHaveCommand(Thing* t);
  int GetWorkTaskCount(g_emBehaviourWorkKind kind) const { return m_mapCommandWorkCount.get(kind); }
  void CheckOnCommandChange(Command* cmd, bool addOrRemove);
  Str GetDebugLog();

 private:
  template <class F>
  void eachCommand(F&& act);
  void file(Command* cmd);
  Command* choose(const std::vector<Command*>& orders, int count, int key, int R, Npc* npc, const CommandTest& con,
                  const Fn<int(Command*)>& sqraddtion, bool mustsamecamp, bool nocheckcould, bool checkstory);
  bool fits(Command* cmd, Npc* npc, const CommandTest& con, bool mustsamecamp, bool nocheckcould, bool checkstory,
            int count);

  // Walls and darkness cut the map into regions. With many orders of a type, each region knows those that one can walk
  // to from there; they are found anew every second.
  struct RegionOrders {
    int from;
    std::vector<Command*> orders;
  };
  struct Regions {
    float until = 0;
    std::vector<RegionOrders> regions;
  };
  // By value: whoever is asked about them may give others.
  std::vector<Command*> ordersFor(Npc* npc, const Commands& list);

  std::unordered_map<std::string, Regions> regions_;
  Dict<int, Ref<Command>> byId_ = Dict<int, Ref<Command>>::make();
};

}  // namespace Tolvaran
