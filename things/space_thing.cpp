/*
 * Keeps what lies on one map cell in step with the cell's lock and with the area it belongs to.
 * Things come in through PutInThing, which merges them into the stack there or lets them take the
 * cell over, and go out through PickOutThing, which releases shares of the lock until the thing
 * holds none. The lock's total is the cell's capacity, and its free count decides whether the area
 * hears SpaceFull or SpaceFree. Outside an area, the cell is removed once the commands it follows
 * have finished.
 */
#include "things/space_thing.h"

#include "core/log/log.h"
#include "defs/area_type_def.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/world_mgr.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "things/heaps.h"
#include "things/thing_mgr.h"
#include "work/lock_tool.h"
#include "work/orders/command.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

// Ids below 1 stand for no area, which matches the 0 that set_ParentArea stores for null.
AreaBase* SpaceThing::get_ParentArea() const {
  return ParentAreaID < 1 ? nullptr : AreaMgr::Instance->FindAreaByID(ParentAreaID);
}

void SpaceThing::set_ParentArea(AreaBase* area) { ParentAreaID = area ? area->ID : 0; }

Str SpaceThing::get_LockThingDefName() const { return _thing ? _thing->def->Name : LockDefName; }

void SpaceThing::set_CurThing(Thing* t) {
  // Read before _thing changes, because the name comes from the thing lying here and falls back to
  // LockDefName when there is none.
  Str old = get_LockThingDefName();
  _thing = t;
  if (auto area = get_ParentArea()) area->SpaceLockChange(this, old, get_LockThingDefName());
}

ThingDef* SpaceThing::get_LockThingDef() const {
  if (_thing) return _thing->def;
  return LockDefName.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, LockDefName);
}

void SpaceThing::set_LockThingDef(ThingDef* d) {
  // Stores the new name and keeps the previous one in a single step, so that the area can be told
  // both.
  Str old = std::exchange(LockDefName, d ? d->Name : Str());
  if (!d) {
    LockCantStack = false;
    if (!_thing && Lock && def) Lock->ChangeTotalCount(def->MaxStack);  // a place kept for a tool takes one piece only
  }
  if (auto area = get_ParentArea()) area->SpaceLockChange(this, old, LockDefName);
}

// A stack may come from a time when there were larger ones.
int SpaceThing::capacityFor(Thing* t) const { return std::max(std::min(def->MaxStack, t->def->MaxStack), t->Count); }

// What lies in a trade area is forbidden since it is for sale, as what joins it will be.
bool SpaceThing::takesMore() const {
  return !_thing || !_thing->IsValid || def->Name == "TradeSpace" || Heaps::takesMore(*_thing);
}

// With room for 50 and 30 lying here, 20 more of the same kind fit and 21 don't.
bool SpaceThing::hasRoomFor(Thing* t) const {
  return !_thing || !_thing->IsValid ||
         (Heaps::isSame(_thing->def, t->def) && _thing->get_CanStack() && t->get_CanStack() &&
          _thing->Count + t->Count <= capacityFor(_thing) && takesMore());
}

void SpaceThing::PutInThing(Thing* t, bool fromdrop) {
  // Without room the call does nothing, so a caller that must know asks hasRoomFor first.
  if (!hasRoomFor(t)) return;
  if (_thing && _thing->IsValid) {
    if (_thing == t) return;
    Heaps::add(*_thing, *t);
    // The incoming object is removed after the merge; go on with get_CurThing, not with t.
    ThingMgr::Instance->RemoveThing(t);
  } else {
    set_CurThing(t);
    t->set_SpaceThing(this);
    if (!fromdrop && !t->AtG) t->SetPostion(Key);
    if (Lock && def) {
      Lock->ChangeTotalCount(capacityFor(t));  // also while loading: heaps may have had another size in the save
      // The thing itself owns the lock on its pieces, which is how PickOutThing finds out when it
      // has left.
      if (!WorldMgr::Instance->IsLoading) Lock->Lock(t, t->Count);
    }
  }
  auto area = get_ParentArea();
  if (area && Lock->get_FreeCount() <= 0) area->SpaceFull(this);
}

void SpaceThing::PickOutThing(int count) {
  if (!_thing) return KLog::Err("CurThing null");
  Lock->UnLock(_thing, count);
  if (Lock->GetOwerCout(_thing->ID) < 1) {
    _thing->set_SpaceThing(nullptr);
    set_CurThing(nullptr);
  }
  // Comes after set_CurThing(nullptr), since set_LockThingDef restores the full capacity only if
  // no thing lies here.
  if (Lock->get_LockCount() == 0) set_LockThingDef(nullptr);
  auto area = get_ParentArea();
  if (area && Lock->get_FreeCount() > 0) area->SpaceFree(this);
}

void SpaceThing::UpdateLock() {
  if (!_thing) return;
  // The old share goes first, so that it isn't counted on top of the new one.
  Lock->UnLockAllByOwner(_thing);
  if (def) Lock->ChangeTotalCount(capacityFor(_thing));
  if (_thing->Count > 0) Lock->Lock(_thing, _thing->Count);
  if (auto area = get_ParentArea()) Lock->get_FreeCount() > 0 ? area->SpaceFree(this) : area->SpaceFull(this);
}

void SpaceThing::OnInit(ThingDef* d, bool load) {
  if (!load) Lock = new LockTool(d->MaxStack, ID);
}

void SpaceThing::OnPutToGround() {
  auto area = get_ParentArea();
  if (!area || !area->def) return;
  auto take = [&](int wanted, g_emThingType type) {
    // A wanted value of 0 skips the search. The thing already lies on this cell, so fromdrop is
    // true and its position isn't set again.
    if (Thing* t = wanted > 0 ? get_map()->Things->GetThingAtGrid(Key, type) : nullptr) PutInThing(t, true);
  };
  take(area->def->IsStorage, g_emThingType::Item);
  take(area->def->IsPlant, g_emThingType::Plant);
}

void SpaceThing::OnStep(float dt) {
  if (auto area = get_ParentArea()) area->SpaceStep(dt, this);
}

// --- Commands on an empty cell ---

Command* SpaceThing::AddSpaceCommand(const Str& name, const List<Value>& objs) {
  // A command that is already there is returned without follow; otherwise it would be counted
  // twice.
  if (Command* cmd = CheckCommandSingle(name)) return cmd;
  Command* cmd = AddCommand(name, objs);
  if (cmd) follow(cmd);
  return cmd;
}

void SpaceThing::follow(Command* cmd) {
  ++CMDCount;
  cmd->EventOnFinished += method(this, &SpaceThing::SpaceCommandFinished);
}

void SpaceThing::SpaceCommandFinished(bool) {
  // A cell that belongs to an area stays, whatever becomes of its commands.
  if (--CMDCount <= 0 && ParentAreaID <= 0) ThingMgr::Instance->RemoveThing(this);
}

void SpaceThing::OnAfterLoad(SL_Thing*) {
  // CMDCount isn't saved, so it is built up again from the valid commands, together with their
  // handlers.
  for (auto& [type, commands] : CommandMgr::Instance->GetCommandsAtThing(this))
    for (auto& cmd : commands)
      if (cmd->m_bValid) follow(cmd);
}

}  // namespace Tolvaran

#include "things/space_thing.inc"
