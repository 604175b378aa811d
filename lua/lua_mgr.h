#pragma once
#include <map>

#include "core/script/lua_env.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class Npc;

// The scripts of the running game. Scripts/main.lua makes the table GameMain, whose functions are called from here.
class LuaMgr : public IManagerModule {
  GAME_CLASS(LuaMgr)
 public:
  static Ref<LuaMgr> Instance;

  LuaMgr();
  void InitConfig() override {}
  void Init() override;
  void Destroy() override;
  void Step(float dt) override;
  void Render(float) override {}
  void RenderScripts(float dt);  // every frame, also while the game is paused
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  HIDDEN void LoadMap(const Str& kept);  // what the game's own modules have kept in the map of an adventure
  void AfterLoad(SL_GAME* data) override;

  void LoadAll();           // reads all scripts (again)
  void BeforeInitGloble();  // when all managers are set up
  void InitGloble();        // when the game begins to run
  void RefreshDLCLuaFlag();
  Str GetModSyncSaveData();
  void ModSyncLoad(const Str& txt);
  void HotKey(const Str& key, const Str& state);
  HIDDEN void endBearer(const Str& bearer);  // what a thing or an effect has planned ends with it

  void SetGlobal(const Str& name, const Value& obj) { env_->SetGlobal(name, obj); }
  void DoString(const Str& text);
  HIDDEN Ref<LuaTable> GetModule(const Str& name);
  HIDDEN bool callsModule(const Str& script);  // one that is there, and does nothing else
  HIDDEN std::vector<Value> Run(const Str& text);
  // Runs a short text with the NPC as `me` and further globals, which are gone afterwards.
  void NpcDoLua(OrNull<Npc> npc, const Str& txt, const Dict<Str, Value>& Gs = {});
  Value NpcDoLuaWithResult(OrNull<Npc> npc, const Str& txt, const Dict<Str, Value>& Gs = {});
  // A text that stands in the program: what it gives the player for good is the game's, and no mod's.
  HIDDEN void NpcDoLua(Npc* npc, const char* txt, const Dict<Str, Value>& Gs = {});
  HIDDEN Value NpcDoLuaWithResult(Npc* npc, const char* txt, const Dict<Str, Value>& Gs = {});
  LuaEnv* get_Env() const { return env_; }

 private:
  class Globals;
  class Reading;
  bool mayRun(const Str& script);
  void makeEnvironment();
  void readScripts();
  void readAgain();
  void takeHooks();
  Str textOfModules();  // what they keep
  void giveBack();      // what they have kept
  // A script was stuck, and none runs any more. The player can save: what the scripts kept last stays in the save.
  bool isLost() const { return !env_->whyLost().isNull(); }
  void tellIfLost();
  std::vector<Value> call(const char* hook, std::initializer_list<Value> arguments = {}, int results = 0);

  Ref<LuaEnv> env_;
  std::map<std::string, Ref<LuaFunction>, std::less<>> hooks_;
  Ref<LuaTable> main_, ownGlobals_;
  std::map<std::string, Value> given_;  // by each file that was run
  Str kept_, keptOnWay_;                // by the modules, in the last save and from the last map
  bool isTold_ = false;
  bool isBusy_ = false;  // one that asks for all to be read again would take the others along
  float sinceTick_ = 0;
};

}  // namespace Tolvaran
