/*
 * Runs the life of a treasure or tribulation cloud from Init to Destroy and keeps its picture,
 * target and state in step. Ling and properties are read from the item each time, with the owner's
 * bonuses multiplied on top. SetTarget moves the lock from the old target to the new one through
 * aim. KillSelf signs the treasure off at its item and its owner's FightBody, while Destroy lets
 * go of events, pictures and target.
 */
#include "fight/fabao_base.h"

#include "defs/thing_def.h"
#include "fight/enums/fabao_p.h"
#include "fight/enums/fabao_state.h"
#include "fight/fabao_data.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "game/stage/effect_ids.h"
#include "game/stage/fabao_picture.h"
#include "game/stage/stage.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using Mode_ = g_emFaBaoMode;

// Without an item it stops early and IsVaild stays false. With an item the owner must not be null,
// since its camp, place or FightBody is read.
void FabaoBase::Init(int id, ItemThing* item, Thing* owner, g_emFaBaoMode mode, Vec3 beginpos) {
  FromItem = item;
  Mode = mode;
  if (!item) return;
  if (!item->Fabao->AbilityDatas.empty()) SpecialAbility = item->Fabao->AbilityDatas;
  Owner = owner;
  OwnerNpc = as<Npc>(owner);
  ID = id;
  IsVaild = true;
  item->Fabao->AddFightID(id);
  if (get_IsJieCloud()) {
    cloudview = Stage::Get().MakeCloud(this);
    cloudview->SetP(0);
  } else {
    RotSpeed = GetProperty(g_emFaBaoP::RotSpeed);
    Camp = owner->Camp;
    fabaohelper = Stage::Get().MakeFabao(this);
  }
  // A beginpos of all zeros means that none was given.
  SetPos(beginpos != Vec3{} ? beginpos : owner->get_ViewPos(), true);
  if (get_IsJieCloud())
    SetTarget(owner->FightBody);
  else
    RevertView();
  // Comes last because the abilities read the owner, the item and the fields set above.
  OnEnter();
}

void FabaoBase::SetPos(Vec3 p, bool froce) {
  // The ground position is flat; height is kept apart in Height.
  Pos = {p.x, p.y, 0};
  if (fabaohelper) fabaohelper->SetNextPos(Pos, froce);
  if (cloudview) cloudview->SetPos(Pos);
}

void FabaoBase::RevertView() {
  if (!fabaohelper) return;
  float length = GetProperty(g_emFaBaoP::TailLenght) * (1 + GetOwnerProperty("NpcFight_FabaoTrailingLengthAddP"));
  float speed = GetProperty(g_emFaBaoP::FlySpeed) * (1 + GetOwnerProperty("NpcFight_FabaoFlySpeedAddP"));
  // The picture wants the trail as a time: a length of 6 at a speed of 12 gives 0.5. A speed of 0
  // gives no trail instead of a division by zero.
  fabaohelper->SetTrailLength(speed > 0 ? length / speed : 0);
  if (get_Ling() <= 0 && Mode == Mode_::None) NeedLing = true;
  fabaohelper->SetTrailIndex(FromItem->Fabao->TrailID);
  fabaohelper->SetScale((FromItem->def ? FromItem->def->TexScale : 1) * GetProperty(g_emFaBaoP::Scale));
  fabaohelper->ShowSpr();
  // After ShowSpr on purpose: a treasure that is frozen and caught by an Npc has to end up hidden.
  if (freezn > 0 && catchNpcID > 0) fabaohelper->HideSpr();
}

float FabaoBase::GetProperty(g_emFaBaoP key) const { return FromItem->Fabao->GetProperty(key); }
// Gives 0 without an OwnerNpc, so the factors of the form 1 + bonus become 1.
float FabaoBase::GetOwnerProperty(const Str& name) {
  return OwnerNpc ? FromItem->Fabao->GetNpcPropertyFinalValue(OwnerNpc, name) : 0;
}
float FabaoBase::get_Ling() const { return FromItem->get_LingV(); }
// The item takes changes only, so the wanted value is turned into a difference: from 80 to 50 adds
// -30.
void FabaoBase::set_Ling(float v) { FromItem->AddLing(v - get_Ling()); }
float FabaoBase::get_MaxLing() {
  return GetProperty(g_emFaBaoP::MaxLing) * (1 + GetOwnerProperty("NpcFight_FabaoMaxLingAddP"));
}

void FabaoBase::set_State(g_emFaBaoState state) {
  if (state == state_) return;
  // Stored before the hook runs, so that get_State already gives the new state there.
  state_ = state;
  onChangeState(state);
}

// Targets know how many aim at them, so that treasures spread. A frozen one aims at nobody.
void FabaoBase::aim(bool on) {
  auto treasure = dynamic_cast<FabaoBase*>(target_);
  if (on && (!target_ || freezn > 0 || get_IsJieCloud() || (treasure && treasure->Mode != Mode_::None))) return;
  // Acts only on a change, so each lock is given back once. A lock refused above leaves aims_
  // false, and the later release does nothing.
  if (std::exchange(aims_, on) == on) return;
  // Formation and boss treasures stay out of the count, yet their ID is still passed to the
  // target.
  if (!keepsNoLock()) target_->set_FB_LockCount(target_->get_FB_LockCount() + (on ? 1 : -1));
  on ? target_->AddFB_Lock(ID) : target_->RemoveFB_Lock(ID);
}

void FabaoBase::SetTarget(Object* target) {
  if (target == this || target == keptTarget_) return;
  // Keeps the old target alive until the switch is over.
  Ref<Object> old = keptTarget_;
  IFaBaoTarget* next = target ? &targetIn(target) : nullptr;
  // Must run while target_ still points to the old target, as the lock is taken off there.
  aim(false);
  target_ = next;
  keptTarget_ = target;
  aim(true);
}

void FabaoBase::Recall(bool now) {
  // Treasures with a limited life don't fly home; they end on the spot.
  if (now || LiveTime > 0) return KillSelf();
  if (get_Ling() <= 0) {
    if (keepsNoLock()) {
      KillSelf();
      // An emptied formation or boss treasure loses its item as well, so this comes after
      // KillSelf, which still uses the item.
      ThingMgr::Instance->RemoveThing(FromItem);
      Stage::Get().ShowEffect(EffectId::Burst, Pos, 1);
      return;
    }
    if (Mode == Mode_::JointFabao) return KillSelf();
  }
  set_State(g_emFaBaoState::Back);
}

void FabaoBase::KillSelf() {
  // RemoveFabaoID may drop the last reference, so one is held until the method ends.
  Ref<FabaoBase> keep = this;
  FromItem->Fabao->RemoveFightID(ID);
  IsVaild = false;
  if (Owner && Owner->FightBody) Owner->FightBody->RemoveFabaoID(ID, this);
}

void FabaoBase::Destroy() {
  OnLeave();
  if (fabaohelper) fabaohelper->Leave();
  if (cloudview) cloudview->Kill();
  fabaohelper = nullptr;
  cloudview = nullptr;
  // Gives back the lock, so the target's count doesn't stay too high.
  SetTarget(nullptr);
  // KillSelf does this too; here it covers a treasure that is destroyed without it.
  if (FromItem && FromItem->Fabao) FromItem->Fabao->RemoveFightID(ID);
}

void FabaoBase::CallMirror(int count, float t) {
  FightMgr::Instance->FabaoMgr->CallMirror(OwnerNpc, FromItem, count, t, Pos);
}

int FabaoBase::get_FB_Key() { return GridMgr::Inst->Pos2Grid(Pos); }
bool FabaoBase::FB_IsVaild(Npc*, bool) {
  // An idle treasure is no target unless an ability keeps it from attacking. One that is out of
  // ling or waiting for it is none either.
  return !(state_ == g_emFaBaoState::Idle && CantAttack < 1) && !NeedLing && IsVaild && get_Ling() > 0;
}

}  // namespace Tolvaran

#include "fight/fabao_base.inc"
