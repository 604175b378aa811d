/*
 * Turns a thing into a record and back. Values go into the record without names and are read by
 * their order, so writing and reading must match step by step. Loading takes two stages:
 * LoadSaveData fills the fields and keeps the record in tempdata, then AfterLoad puts the thing on
 * the map and hands the record to the hooks. After that the record is dropped, except for script
 * texts that still wait for their mod, which the next save writes out again.
 */
#include "core/log/log.h"
#include "core/script/piles.h"
#include "defs/enums/building_state.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/game_watch.h"
#include "game/world_mgr.h"
#include "lua/script_class.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "save/save_check.h"
#include "things/buildings/building_thing.h"
#include "things/buildings/standing_def.h"
#include "things/lua_btn_data.h"
#include "things/tag_data.h"
#include "things/thing.h"
#include "things/thing_class_base.h"
#include "things/things_bag.h"
#include "work/lock_tool.h"

namespace Tolvaran {

// The list is copied, so the two records don't share one.
static void keepTexts(const SL_Thing* from, SL_Thing* to) {
  to->lua = from->lua;
  to->luaClass = from->luaClass;
  to->luaOfOthers = from->luaOfOthers.copy();
}

Ref<SL_Thing> Thing::GetSaveData() {
  _LockS = LockTool::SaveLock(Lock, Count);
  _CMDLockS = LockTool::SaveLock(CMDLock, Count);
  auto data = make<SL_Thing>();
  data->Rate = TempRate;
  if (AtRoom) data->AtRoomID = AtRoom->ID;
  data->Pile = ScriptPiles::of(this);
  int slot = get_SpaceThing() ? m_SpaceID : 0;  // its field or storage may be gone
  int walkable = LastWalkable;
  if (walkable == 0 && AtG && get_map()->CheckGridWalkAble(Key, false)) walkable = Key;  // it has been cleared since
  // Ten whole numbers, in the order in which LoadSaveData takes them. One put in after Count would
  // be read as the Key, and all that follow would shift.
  for (int n : {ID, Count, Key, int(ThingType), int(IsValid), int(AtG), int(Dir), slot, m_nBeauty, walkable})
    data->SetInt(n);
  for (float f : {Hp, get_LingV(), Quality, m_fFlammability, m_nMaxHp}) data->SetFloat(f);
  if (def && def->Type == g_emThingType::Npc) {  // the others stand in the middle of their cells
    data->SetFloat(Pos.x);
    data->SetFloat(Pos.y);
  }
  data->SetString(RoofDef);
  // A usual name is saved as an empty text, which AfterLoad fills in again, so the name follows
  // its definition. A name that was given is kept word for word.
  data->SetString(!m_szName.empty() && m_szName == usualName() ? Str("") : m_szName);
  // The waiting texts go in first, then a living script writes its own over them. The texts in
  // luaOfOthers survive that.
  if (tempdata) keepTexts(tempdata, data);
  if (luaclass) {
    data->lua = luaclass->GetSaveData();
    data->luaClass = luaclass->name;
  }
  OnGetSaveData(data);
  return data;
}

void Thing::LoadSaveData(SL_Thing* data) {
  // Thrown before any field has changed.
  if (!data) throw std::runtime_error("a thing has no record");
  checkRecord(data);
  if (data->AtRoomID > 0 && !WorldMgr::Instance->FightLoading)
    AtRoom = as<AreaRoom>(AreaMgr::Instance->FindAreaByID(data->AtRoomID));
  ScriptPiles::putBack(this, data->Pile);
  ID = data->GetInt();
  Count = data->GetInt();
  Key = data->GetInt();
  ThingType = g_emThingType(data->GetInt());
  IsValid = data->GetInt() == 1;
  AtG = data->GetInt() == 1;
  Dir = g_emThingDir(data->GetInt());
  m_SpaceID = data->GetInt();
  m_nBeauty = data->GetInt();
  LastWalkable = data->GetInt();
  Hp = data->GetFloat();
  float ling = data->GetFloat();
  // A single NaN would spread through all later sums, so it becomes 0.
  set_LingV(std::isnan(ling) ? 0 : ling);
  Quality = data->GetFloat();
  m_fFlammability = data->GetFloat();
  m_nMaxHp = data->GetFloat();
  RoofDef = data->GetString();
  m_szName = data->GetString();
  // People are made with fresh ones, which must not hide who has reserved them.
  if (!Lock || _LockS) Lock = LockTool::LoadLock(_LockS, Count, ID);
  if (!CMDLock || _CMDLockS) CMDLock = LockTool::LoadLock(_CMDLockS, Count, ID);
  btns = savebtns.copy();
  // Without a def nothing below can run, and tempdata isn't set.
  if (!def) return;
  if (def->Type == g_emThingType::Npc) {
    Pos.x = data->GetFloat();
    Pos.y = data->GetFloat();
    constexpr float Farthest = 10000;  // no map is as wide; in a damaged save it can be any number, or none
    // Written as a negation on purpose: a comparison with NaN is false, so NaN is caught as well
    // as 20000. A Key of -1 leads to cell 0.
    if (!(std::fabs(Pos.x) < Farthest && std::fabs(Pos.y) < Farthest)) Pos = GridMgr::Inst->Grid2Pos(std::max(Key, 0));
  }
  auto building = as<BuildingThing>(this);
  // The def has to be exchanged before Init, which is given it.
  if (building && building->get_BuildingState() == g_emBuildingState::Working) def = standingDef(def);
  Init(def, true);
  // With JGBack at 1 a rate of 20 becomes 15, and -2 becomes 0.
  set_Rate(JGBack == 1 ? std::clamp(data->Rate, 0, 15) : data->Rate);
  tempdata = data;
  if (luaclass) loadScript(ThingClassBase::textFor(this));
  OnLoadSaveData(data);
}

// What the script throws is logged and goes no further, so the thing itself still loads.
void Thing::loadScript(const Str& text) {
  try {
    luaclass->LoadData(text);
  } catch (const std::exception& e) {
    KLog::Err("frommod:{0} def.Name:{1} loaddata throw exception:{2}", def->FromMod, def->Name, e.what());
  }
}

void Thing::AfterLoad() {
  runAfterLoad = true;
  OnAfterLoad0(tempdata);
  // Null and empty differ: only the empty text stands for the usual name, and null is left alone.
  if (!m_szName.isNull() && m_szName.empty())
    if (const Str usual = usualName(); !usual.empty()) m_szName = usual;  // that of a missing mod is found later
  if (Bag) Bag->AfterLoad(this);
  if (AtG) {
    // Putting the thing down can move it to the middle of its cell and note another walkable one,
    // so both values are held back first. Only NPCs get their exact place back.
    Vec3 pos = Pos;
    int walkable = LastWalkable;
    SetPostion(Key, true);
    // The saved cell is kept, since an obstacle on this one may be loaded later.
    if (!WorldMgr::Instance->FightLoading) LastWalkable = walkable;
    if (def->Type == g_emThingType::Npc)
      Pos = pos;
    else if (drawable())
      Draw();
  }
  if (luaclass) luaclass->AfterLoad();
  TempRate = get_Rate();
  OnAfterLoad(tempdata);
  // What only a script can read waits for the mod that has it.
  Ref<SL_Thing> waiting;
  if (ThingClassBase::isAwaited(this)) {
    waiting = make<SL_Thing>();
    keepTexts(tempdata, waiting);
    // A living script gives its own text at the next save, so only the rest has to wait.
    if (luaclass) waiting->lua = nullptr;
  }
  tempdata = waiting;
  for (auto& step : m_listStep) step->AfterLoad(this);
}

}  // namespace Tolvaran
