/*
 * Runs the adventure manager itself: it loads the definitions, saves and restores the records,
 * keeps track of unlocked worlds and calls scripts. The definition tables are static and shared by
 * all maps, while the script table and the compiled functions belong to one manager and go in
 * Destroy(). Scripts are reached in two ways: DoRPGLua() calls a named function of GMod.RPG, and
 * run() calls the function that a piece of text answers with.
 */
#include "world/rpg/rpg_map_mgr.h"

#include "core/log/log.h"
#include "core/script/g_lua_table.h"
#include "core/script/lua_ref.h"
#include "defs/defs_loader.h"
#include "game/kinds_of_game.h"
#include "game/loop_manager.h"
#include "lua/lua_mgr.h"
#include "mods/known_scripts.h"
#include "online/arena/rpg_online_fight_npc.h"
#include "online/arena/rpg_yin_tian.h"
#include "save/records/sl_game.h"
#include "world/rpg/rpg_defs.h"
#include "world/rpg/rpg_world_info_def.h"
#include "world/rpg/sl_rpg_info.h"
#include "world/rpg/sl_rpg_load_extra.h"

namespace Tolvaran {

namespace {

template <class Defs, class Def>
void loadComplete(const std::string& folder, Dict<Str, Ref<Def>>& table,
                  const std::type_identity_t<DefsLoader::Reading<Defs, Def>>& reading = {}) {
  DefsLoader::LoadXmlInheritDefs<Defs>("Settings/" + folder, table, reading);
  // The answer is dropped: the call is made for what it does to the table, once the whole folder
  // has been read.
  for (auto& [name, def] : table) DefsLoader::GetDef(name, table);
}

}  // namespace

RPGMapMgr::RPGMapMgr() : OnlineFightNpc(new RPGOnlineFightNpc), YinTian(new RPGYinTian) {
  // The slots must exist as nulls from the start, because they are reached by index, and whatever
  // is appended later has to land at index 15 or beyond.
  bags.items().resize(BAG_COUNT);
}

void RPGMapMgr::LoadSetting() {
  LoopManager::LoadSetting();
  loadComplete<RPGOptDefs>("RPG/Operation", Opts);
  loadComplete<RPGThingDefs>("RPG/Things", ThingExtras);
  loadComplete<RPGEventDefs>("RPG/Event", Events);
  loadComplete<RPGWorldInfoDefs>("RPG/Info", WorldInfos, {.each = [](RPGWorldInfoDef* world, RPGWorldInfoDef* former) {
                                   // A mod that redefines one of the game's worlds leaves it the
                                   // game's; a world that a mod adds has no former one and gets
                                   // false.
                                   world->isOfGame = world->FromMod.empty() || (former && former->isOfGame);
                                 }});
}

void RPGMapMgr::OnStep(float dt) { YinTian->Step(dt); }

void RPGMapMgr::Save(SL_GAME* data) {
  LoopManager::Save(data);
  // YinTian writes into this record, so it has to exist first.
  if (!LoadE) LoadE = new SL_RPGLoadExtra;
  YinTian->Save(LoadE->Yt);
  data->RPGInfo = RPGInfo;
  data->RPGExtra = LoadE;
}

void RPGMapMgr::Load(SL_GAME* data) {
  LoopManager::Load(data);
  RPGInfo = data->RPGInfo;
  LoadE = data->RPGExtra;
  // Without a saved record YinTian is still called, with null.
  YinTian->Load(LoadE ? LoadE->Yt.get() : nullptr);
}

void RPGMapMgr::Destroy() {
  // The member is cleared before the table is destroyed, so nobody can get the dying table from
  // it.
  if (luarpg_) std::exchange(luarpg_, nullptr)->Destory();
  DestoryOptTable();
  functions_ = nullptr;
  Leader = nullptr;
  LoopManager::Destroy();
}

const RPGSpeicalRuntime& RPGMapMgr::rules() {
  // Static because a reference to it is returned; its defaults switch every special rule off.
  static const RPGSpeicalRuntime none;
  bool away = inAdventure() && Instance && Instance->SpecRunVar;
  return away ? *Instance->SpecRunVar : none;
}

SL_RPGInfo& RPGMapMgr::info() {
  if (!RPGInfo) RPGInfo = new SL_RPGInfo;
  return *RPGInfo;
}

// --- Worlds ---

bool RPGMapMgr::IsWorldUnlock(const Str& world) {
  RPGWorldInfoDef* def = WorldInfos.get(world);
  // An unknown world counts as locked. One with NeedUnlock = 1 opens only when its name is in
  // WorldUnlock, and stays locked while there is no LoadE.
  return def && (def->NeedUnlock <= 0 || (LoadE && LoadE->WorldUnlock.Contains(world)));
}

void RPGMapMgr::UnlockWorld(const Str& world) {
  if (!LoadE) LoadE = new SL_RPGLoadExtra;
  LoadE->WorldUnlock.Add(world);
}

void RPGMapMgr::LockWorld(const Str& world) {
  if (LoadE) LoadE->WorldUnlock.Remove(world);
}

List<Str> RPGMapMgr::GetWorldsInPlace(const Str& place) {
  List<Str> worlds;
  // Locked worlds are listed too; HasUnlockWorldInPlace() does the sorting out.
  for (auto& [name, world] : WorldInfos)
    if (world->Places.Contains(place)) worlds.Add(name);
  return worlds;
}

bool RPGMapMgr::HasUnlockWorldInPlace(const Str& place) {
  return std::ranges::any_of(GetWorldsInPlace(place), [this](auto& world) { return IsWorldUnlock(world); });
}

// --- Scripts. Their faults are logged, and the game goes on. ---

GLuaTable* RPGMapMgr::GetRPGLuaTable() {
  if (!luarpg_)
    luarpg_ = new GLuaTable(as<LuaTable>(LuaMgr::Instance->NpcDoLuaWithResult(nullptr, "GMod.RPG").toObject()));
  return luarpg_;
}

void RPGMapMgr::DoRPGLua(const Str& func, const List<Value>& objects) {
  try {
    // This call also fills luarpg_, which is used directly below. A name that the table lacks is
    // passed over without a log entry.
    Ref<LuaFunction> function = GetRPGLuaTable()->GetFunction(func);
    if (!function) return;
    // The table goes first, as self does in a Lua method call: three objects make four arguments.
    std::vector<Value> all{Value(luarpg_->GetTable())};
    for (auto& object : objects) all.push_back(object);
    function->invoke(all.data(), int(all.size()));
  } catch (const std::exception& e) { KLog::Err("GMod.RPG:{0}: {1}", func, e.what()); }
}

LuaFunction* RPGMapMgr::functionOf(const Str& script) {
  // The entry found may be null, which means that this text failed before; run() then answers an
  // empty value and logs nothing more.
  if (auto known = functions_.find(script)) return *known;
  functions_[script] = nullptr;    // a faulty one is reported once
  KnownScripts::add(script.sv());  // the maker of the map has written it for one of its options or events
  Value answer = LuaMgr::Instance->NpcDoLuaWithResult(nullptr, script);
  Ref<LuaFunction> function = dynamic_cast<LuaFunction*>(answer.counted());
  // The throw leaves the null entry from above in place, and run() catches and logs it.
  if (!function) throw std::runtime_error("this is no function");
  return functions_[script] = function;
}

Value RPGMapMgr::run(const Str& script, std::initializer_list<Value> arguments) {
  try {
    // An error inside the function itself is logged at each call, since the function stays in
    // functions_.
    if (Ref<LuaFunction> function = script.empty() ? nullptr : functionOf(script))
      return function->invoke(arguments.begin(), int(arguments.size()));
  } catch (const std::exception& e) { KLog::Err("{0}\n{1}", e.what(), script); }
  return {};
}

}  // namespace Tolvaran

#include "world/rpg/rpg_map_mgr.inc"
