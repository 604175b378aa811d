/*
 * Leads an order from Init through search, reservation and work to its end. Init needs an ID and
 * an owner, makes the lock and then lets OnInit read the arguments. A search first asks
 * CheckCouldBeFind_First, which doesn't look at the NPC, then CheckCouldBeFind_Sec, which does.
 * Lock and AddWorkOn tell who has reserved it and who works on it, and FinishCommand ends it once,
 * as done or cancelled. An ended or resting order isn't found, and one with workers isn't asked
 * whether anything is left to do.
 */
#include "work/orders/command.h"

#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/script/piles.h"
#include "core/state/puts_back.h"
#include "core/state/raised.h"
#include "defs/command_type_def.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/game_main.h"
#include "game/game_time.h"
#include "game/script_bearer.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "mods/mod_faults.h"
#include "npc/npc.h"
#include "practice/practice_mgr.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/gone.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/orders/command_mgr.h"
#include "work/orders/standing_owners.h"

namespace Tolvaran {

Ref<SL_CMD> Command::GetSaveData() { return make<SL_CMD>(); }

void Command::write(Ref<ExParam>& box, const Value& v) {
  // The box is made at the first write and stays, even when an empty value is written. has()
  // therefore tells that there is a box, not that it holds something.
  if (!box) box = make<ExParam>();
  box->Set(v);
}

MagicDef* Command::magic() const {
  return has(Param::Magic) ? PracticeMgr::Instance->GetMagicDef(get(Param::Magic)) : nullptr;
}

Str Command::get_Icon() const { return _icon.empty() && def ? def->Icon : _icon; }
Vec3 Command::get_Pos() { return GridMgr::Inst->Grid2Pos(get_GridKey()); }

Thing* Command::get_OwnerThing() {
  // Only the ID is saved, so after loading the first call finds the owner and keeps it. While it
  // can't be found, each call searches again.
  if (!_OwnerThing && m_nOwnerID > 0) _OwnerThing = ThingMgr::Instance->FindThingByID(m_nOwnerID);
  return _OwnerThing;
}

void Command::set_OwnerThing(Thing* t) {
  _OwnerThing = t;
  m_nOwnerID = t ? t->ID : 0;
}

int Command::get_GridKey() {
  // The place of the icon goes before the owner's cell, so an order with an icon stays where it
  // was placed though its owner moves.
  if (m_cKey) return m_cKey;
  Thing* owner = get_OwnerThing();
  return owner ? owner->Key : 0;
}

void Command::Init(Thing* t, const List<Value>& objs) {
  m_cLock = make<LockTool>(1, ID, true);
  m_bFinished = false;
  m_bValid = true;
  set_OwnerThing(t);
  Bearer = bearerAtWork();
  CreateTime = World::Instance->get_TolSecond();
  SelectAddCommand = t->ThingType == g_emThingType::Npc && t->get_IsSelectByPlayer() && Stage::Get().OrdersOnePerson();
  // Comes last, so that a kind's own OnInit finds lock, owner and validity ready. The lock above
  // takes the ID, which must be set before Init.
  OnInit(objs);
}

void Command::runScript(Npc* worker, const Str& script, const Dict<Str, Value>& names) {
  const Meanwhile its(scriptBearer, Bearer);
  LuaMgr::Instance->NpcDoLua(worker, script, names);
}

void Command::InitParam(CommandTypeDef* type) {
  def = type;
  OnInitParam(type);
}

bool Command::IsValid() {
  if (!m_bValid || m_bFinished) return false;
  Thing* owner = get_OwnerThing();
  if (!owner || !StandingOwners::has(owner)) return false;
  if (RPGBind > 0) {
    auto& hero = World::Instance->map->RNpc;
    if (!hero || hero->ID != RPGBind) return false;
  }
  // Work under way protects the order: CheckRemoveAble counts only when nobody is on it, so that
  // it isn't taken from under a worker who has just done the last bit.
  if (get_OnlyWorkOn()) return true;
  auto artist = isOwnArt() ? as<Npc>(owner) : nullptr;
  return !(artist && isGone(artist)) && !CheckRemoveAble();
}

void Command::FinishCommand(bool del, bool debug) {
  m_bDebugRemove = debug;
  if (!m_bValid || isLeftForLater_) return;
  // Set before OnFinished and the event, so that a second call from within them returns at once.
  m_bValid = false;
  m_bFinished = !del;
  m_bDel = del;
  // RemoveIcon forgets the cell, but OnFinished may still ask for the order's place, so the key is
  // put back.
  int key = m_cKey;
  RemoveIcon();
  m_cKey = key;
  OnFinished(m_bFinished);
  if (EventOnFinished) EventOnFinished(del);
}

void Command::OnFinished(bool did) {
  if (did) DoAdd();
}

void Command::DoAdd() {
  if (hasPlayerJoin) PlayerNews::note(g_emTreasureBookCountKind::FinishedCMD, 1, {CommandType});
}

void Command::AddWorkOn(Thing* t) {
  m_lisWorkOn.Add(t->ID);
  if (t->ThingType == g_emThingType::Npc && t->get_IsPlayerThing()) hasPlayerJoin = true;
}

void Command::RemoveWorkOn(Thing* t) {
  if (t) m_lisWorkOn.Remove(t->ID);
}

// NPCs are not used up by what is done to them, so that several orders may lie on them.
static LockTool* ownerLock(Command* cmd) {
  // Null for an NPC, so Lock and UnLock then touch only the order's own lock. For other things
  // they must change both locks by the same count.
  Thing* owner = cmd->get_OwnerThing();
  return owner && owner->ThingType != g_emThingType::Npc ? owner->CMDLock.get() : nullptr;
}

void Command::Lock(Thing* t, int count) {
  GException::G_Assert(m_cLock, "an order that nobody was given");  // a script has made it
  m_cLock->Lock(t, count);
  if (auto lock = ownerLock(this)) lock->Lock(t, count);
}

void Command::UnLock(Thing* t, int count) {
  m_cLock->UnLock(t, count);
  if (auto lock = ownerLock(this)) lock->UnLock(t, count);
}

// Frees only the order's own lock. What the NPC still holds of the owner's CMDLock is let go in
// ownerOpen, when he next looks at an order on it.
void Command::UnLockAllByOwner(Thing* t) { m_cLock->UnLockAllByOwner(t); }

void Command::DebugFix(Thing* owner) {
  RemoveWorkOn(owner);
  UnLockAllByOwner(owner);
}

void Command::StopAllLinkJob() {
  // Works on a copy, since a job that is interrupted may take its NPC off the list. The test for
  // CMD spares those who have moved on to another order.
  for (int id : m_lisWorkOn.copy()) {
    auto npc = Npc::byId(id);
    if (npc && npc->JobEngine->get_CurJob() && npc->JobEngine->get_CurJob()->CMD == this)
      npc->JobEngine->InterruptJob("Cmd StopAllLinkJob");
  }
}

void Command::SetIcon() {
  Str icon = get_Icon();
  if (icon.empty()) return;
  if (!m_cKey) m_cKey = get_IconGridKey();  // after loading, it is where it was; what is being carried lies nowhere
  Thing* owner = get_OwnerThing();
  if (auto npc = as<Npc>(owner)) {
    if (npc->view) npc->view->SetCMDIcon(icon);
  } else if (auto item = as<ItemThing>(owner)) {
    if (item->View) item->View->SetIcon(icon, 1);
  } else {
    Stage::Get().ShowCommandIcon(m_cKey, icon, def->IconScale);
  }
  iconShown_ = true;
}

void Command::RemoveIcon() {
  Str icon = get_Icon();
  if (icon.empty() || !iconShown_) return;
  Thing* owner = get_OwnerThing();
  if (auto npc = as<Npc>(owner)) {
    if (npc->view) npc->view->RemoveCMDIcon();
  } else if (auto item = as<ItemThing>(owner)) {
    if (item->View) {
      item->View->RemoveIcon();
      // A forbidden item shows its ban again once the order's icon is gone.
      if (item->ActDisable) item->View->SetIcon("res/Sprs/object/item_ban");
    }
  } else {
    Stage::Get().HideCommandIcon(m_cKey, icon);
  }
  // Forgotten so that the next SetIcon takes the cell anew.
  m_cKey = 0;
  iconShown_ = false;
}

void Command::RefushCreateTime(float add) {
  // At second 500 an add of 30 gives 530, but 500 in TeachMode, where nobody has to wait.
  CreateTime = World::Instance->get_TolSecond() + (GameMain::Instance->TeachMode ? 0 : add);
}

bool Command::ownerOpen(Npc* npc) {
  Thing* owner = get_OwnerThing();
  if (owner->ThingType == g_emThingType::Npc) return true;
  auto lock = owner->CMDLock.get();
  if (!lock) return false;
  if (lock->get_LockCount() > 0) {
    // Must come before the free places are counted, or the NPC's own leftover could shut him out.
    if (lock->GetOwerCout(npc->ID) > 0) lock->UnLockAllByOwner(npc);  // left behind by an earlier job
    if (lock->get_FreeCount() <= 0) return false;
  }
  return true;
}

// Somebody who takes up again and again what can't be done would do nothing else, nor eat and sleep.
void Command::takenInVain() {
  constexpr int Most = 10;
  // Failures 1 to 9 only count. The 10th puts the order to rest for an hour and logs it; from the
  // 11th on, each one renews the rest without another message.
  if (++timesInVain < Most) return;
  restsUntil = World::Instance->get_TolSecond() + HourSeconds;
  if (timesInVain != Most) return;
  const Thing* owner = get_OwnerThing();
  const std::string text = formatText("Nobody can do the order {0} on {1}. It is tried once an hour now.", CommandType,
                                      owner && owner->def ? owner->def->Name : Str());
  const std::string line = ScriptPiles::lineOf(this);
  if (line.empty()) return KLog::Warn("{0}", text);
  KLog::Err("{0}", ModFaults::noteOfScript(line + text) + line + text);
}

bool Command::waitsForMod() {
  // A type that isn't registered makes the order wait whatever its owner is. Otherwise only plants
  // and hunted owners count, and only while they are gone for now.
  if (!CommandMgr::m_mapCMDTypes.ContainsKey(def->Name)) return true;
  Thing* owner = get_OwnerThing();
  return (as<PlantThing>(owner) || def->TaskKind == g_emBehaviourWorkKind::Hunting) && isGoneForNow(owner);
}

// Until the game is loaded with the mod. Who gives the order anew meanwhile means what he sees.
void Command::restWithMod() {
  if (!waitsForMod()) return;
  // No time of the world reaches this, so the order rests for good in this session. The value
  // isn't saved, so a loaded game decides afresh.
  restsUntil = std::numeric_limits<float>::max();
  // While this is raised, FinishCommand does nothing, so the jobs stopped below can't end the
  // order with them.
  const Raised leaving(isLeftForLater_);  // most jobs end their order, however they end
  auto traveller = as<Npc>(get_OwnerThing());
  if (!traveller || !traveller->isAway()) StopAllLinkJob();  // else he comes home first
}

bool Command::isResting() const { return restsUntil > 0 && World::Instance->get_TolSecond() < restsUntil; }

bool Command::CheckCouldBeFind_First(Npc*) {
  if (!m_bValid || m_bFinished || ActDisable || isResting() || get_IsLocked()) return false;
  Thing* owner = get_OwnerThing();
  if (!owner || owner->get_IsHide()) return false;
  // An NPC has no part in the CMDLock, so his own Lock must have a free place instead.
  return owner->ThingType != g_emThingType::Npc || (owner->Lock && owner->Lock->get_FreeCount() > 0);
}

bool Command::CheckCouldBeFind_Sec(Npc* npc, int cmdCounts) {
  try {
    if (!ownerOpen(npc)) return false;
    // The quick way is taken only above the limit: with 300, it starts at 301 orders.
    // CheckCouldBeFind passes 0 and so gets the full search, unless a kind sets a negative limit.
    return get_UseQuickFind() && get_QuickCmdCount() < cmdCounts ? CouldBeFindQuick(npc) : CouldBeFind(npc);
  } catch (const std::exception& e) {
    // An error in one order counts as not found, so that the search can go on with the others.
    KLog::Err("{0}: {1}", CommandType, e.what());
    return false;
  }
}

bool Command::CouldBeFindQuick(Npc* npc) {
  float now = World::Instance->get_TolSecond();
  // A failure at second 100 refuses everybody until 101, not only the NPC that failed. Success
  // isn't remembered, so the next call searches again.
  if (now < fLastFailT + 1) return false;
  if (CouldBeFind(npc)) return true;
  fLastFailT = now;
  return false;
}

void Command::CheckPreCondition(Npc*) { GException::G_Assert(false, "Passive Command didnot have PreCondition!"); }

int Command::CheckTouchPath(Npc* npc, Thing* thing, g_emPathEndMode mode) {
  if (!thing) thing = get_OwnerThing();
  // A thing with ColliderData is reached from a cell at its edge, so mode plays no part; for
  // others the path goes to its single cell.
  if (thing->ColliderData) return thing->GetWalkAbleTouchGrid(npc, {.any = true, .seen = true});
  return npc->get_map()->CheckPath(npc, thing->Key, mode, {.any = true});
}

Str Command::GetDebugLog() {
  Thing* owner = get_OwnerThing();
  return formatText("[{0}]{1} Vaild:{2} t:{3}", ID, CommandType, IsValid(), owner ? owner->GetDebugLog() : Str());
}

}  // namespace Tolvaran

#include "work/orders/command.inc"
