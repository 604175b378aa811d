// Orders on a thing, its making, its selection and its special flags.
#include "core/log/log.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_flag.h"
#include "things/flammability.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/orders/base_commands.h"
#include "work/orders/command_mgr.h"
#include "work/orders/haul_commands.h"

namespace Tolvaran {

// --- Orders ---

Command* Thing::AddCommand(const Str& type, const List<Value>& params) {
  Command* cmd = CommandMgr::Instance->AddCommand(type, this, params);
  // The manager can answer with null, which is passed on to the caller. Only an Npc with a job
  // engine has the new order looked at for importance.
  auto npc = cmd ? as<Npc>(this) : nullptr;
  if (npc && npc->JobEngine) npc->JobEngine->CheckImportant(cmd);
  return cmd;
}

Command* Thing::AddCommandIfNotExist(const Str& type, const List<Value>& params) {
  auto list = CheckCommand(type, true);
  // An order that still holds is given back as it is, and the new params are then not used.
  if (!list.empty() && list[0]->IsValid()) return list[0];
  // Reached only when the first order found no longer holds. The mark alone is set here, and a new
  // order is added all the same.
  if (list.Count() > 100 && (type == "TreatHim" || type == "MoveToBed"))
    for (auto& cmd : list) cmd->m_bDebugRemove = true;
  return AddCommand(type, params);
}

List<Ref<Command>> Thing::CheckCommand(const Str& type, bool checkcount) {
  return CommandMgr::Instance->CheckCommand(type, this, checkcount);
}

// Unlike AddCommandIfNotExist, this passes over orders that no longer hold until it finds one that
// does.
Command* Thing::CheckCommandSingle(const Str& type, bool checkcount) {
  for (auto& cmd : CheckCommand(type, checkcount))
    if (cmd->IsValid()) return cmd;
  return nullptr;
}

void Thing::RemoveCommand(const Str& type, bool debug) {
  CommandMgr::Instance->RemoveCommandByThing(this, type, debug);
}

Command* Thing::AddRPGCommand(Npc* bind, const Str& type, const List<Value>& params) {
  CommandMgr& mgr = *CommandMgr::Instance;
  // RPGBind is shared by all orders of the manager. It has to be back at 0 before anyone else adds
  // one, which is why an exception is caught here and answered with null. bind must not be null.
  mgr.RPGBind = bind->ID;
  Command* cmd = nullptr;
  try {
    cmd = AddCommand(type, params);
  } catch (const std::exception& e) { KLog::Err(e.what()); }
  mgr.RPGBind = 0;
  return cmd;
}

CommandSimpleAction* Thing::AddSimpleActionCommand(float dt, const Str& ani, const Str& dec, const Str& flag,
                                                   float keep, Command* bindcmd, int maxcount, const Str& icon,
                                                   const Str& cmdname) {
  // cmdname must name a type that makes a CommandSimpleAction, otherwise the caller gets null.
  // maxcount is the order's only parameter.
  auto action = as<CommandSimpleAction>(AddCommand(cmdname, {maxcount}));
  if (!action) return nullptr;
  action->Dt = dt;
  action->Ani = ani;
  action->Dec = dec;
  action->Flag = flag;
  if (!icon.empty()) action->RemoveIcon();  // that of its type
  action->set_Icon(icon);
  action->SetIcon();
  // keep is a length of time, Keep a moment: 30 given at second 500 is stored as 530. With 0 or
  // less Keep is left alone.
  if (keep > 0) action->Keep = get_world()->get_TolSecond() + keep;
  if (bindcmd) action->bingcmd = bindcmd->ID;
  return action;
}

// --- Standing on the map ---

void Thing::DoPreWorking() {
  SetupObstacle();
  AddThingMapEffect();
}

void Thing::DoStopWorking() {
  SetElement(true);
  RemoveObstacle();
  SetMapEffectAura_NoElement(true);
}

// --- Making ---

float flammabilityOf(const ThingDef& made, const ThingDef* stuff) {
  const ItemDataBeMaterial* material = materialOf(stuff);
  const float own = made.Flammability ? made.Flammability->Flammability : 0;
  // Material can add or take away, and the sum stays between 0 and 1: 0.8 and 0.5 give 1. At 0
  // stepFire leaves the thing alone unless FalseFire is set.
  return std::clamp(own + (material ? material->FlammabilityWhenBeMain : 0), 0.f, 1.f);
}

void Thing::SetPropertyByDefAndStuff(ThingDef* d, ThingDef* stuff, int stuffcount, bool fromQuickLoad) {
  ItemDataBeMaterial* material = materialOf(stuff);
  FlammabilityData* fire = d->Flammability;
  if (fire) BurningPoint = fire->BurningPoint;
  int rate = d->Rate;
  m_nBeauty = d->Beauty;
  m_nMaxHp = maxHitPointsOf(*d, stuff, stuffcount);
  if (material) {
    // The material's rate replaces that of the def, while beauty and burning point are added to
    // it. A def without fire data gets no burning point from its material either.
    rate = material->RateWhenBeMain;
    m_nBeauty += material->BeautyWhenBeMain;
    if (fire) BurningPoint += material->BurningPointWhenBeMain;
  }
  m_fFlammability = flammabilityOf(*d, stuff);
  // In a quick load the rate is only laid aside, so that set_Rate doesn't run.
  if (fromQuickLoad)
    TempRate = rate;
  else
    set_Rate(rate);
}

void Thing::InheritDataFromMade(ThingDef* stuff, int stuffcount, float addling, const List<Ref<ItemGroup>>& costitem,
                                float Qualityadd) {
  StuffDef = stuff;
  // Must come before the costs are counted, as it sets m_nMaxHp afresh and would wipe out what
  // they add.
  SetPropertyByDefAndStuff(def, stuff, stuffcount);
  if (def->Ling) set_LingV(def->Ling->LingNum);
  AddLing(addling);
  for (auto& cost : costitem) {
    ThingDef* used = ThingMgr::Instance->GetDef(g_emThingType::Item, cost->Name);
    ItemDataBeMaterial* material = materialOf(used);
    // Five pieces worth 3 each add 15; a piece that is no material adds 1.
    m_nMaxHp += cost->Count * (material ? material->MaxHitPointsPerNum : 1);
  }
  float quality = Qualityadd;
  if (stuff && stuff->Item && stuff->Item->BeMade) quality += stuff->Item->BeMade->Quality;
  // Ling put in while making raises quality by 0.1 per 1000, up to 0.3, so anything above 3000
  // brings no more.
  if (addling > 0) quality += std::min(addling / 10000, 0.3f);
  Quality = std::clamp(quality, 0.f, 1.f);
  StuffCount = stuffcount;
  OnInheritFromStuff(stuff, stuffcount, costitem, true);
  // Comes last, so that the thing starts with full health by the final maximum, after costs,
  // quality and OnInheritFromStuff.
  Hp = get_MaxHp();
}

// --- Selection ---

void Thing::Selected(bool select) {
  // Only a change is passed on; OnSelected itself has no such test.
  if (IsSelected != select) OnSelected(select);
}

void Thing::OnSelected(bool select) {
  IsSelected = select;
  if (ThingPicture* view = picture()) view->OnSelected(select);
}

bool Thing::get_IsSelectByPlayer() const { return IsSelected; }

// --- Special flags ---

int Thing::AddSpecialFlag(int flag, int count) {
  int value = CheckSpecialFlag(flag) + count;
  SetSpecialFlag(flag, value);
  return value;
}

void Thing::SetSpecialFlag(int flag, int v) {
  int old = CheckSpecialFlag(flag);
  // Stored before the handler is called, so a handler that asks for the flag finds the new value.
  SpecialFlag[flag] = v;
  SpecialFlagHandler::HandleFlag(this, flag, v, old);
}

void Thing::SubSpecialFlag(int flag, int count) {
  int* held = SpecialFlag.find(flag);
  // A flag that isn't held stays so, and the handler isn't told.
  if (!held) return;
  int old = *held;
  *held -= count;
  // The entry goes only when exactly 0 is left: 3 less 2 keeps 1, 2 less 2 removes it. old was
  // copied beforehand, as held must not be used after the removal.
  if (old == count) SpecialFlag.Remove(flag);
  SpecialFlagHandler::HandleFlag(this, flag, old - count, old);
}

void Thing::RemoveSpecialFlag(int flag) {
  if (!SpecialFlag) return;
  int old = CheckSpecialFlag(flag);
  SpecialFlag.Remove(flag);
  // The handler is told of a change to 0 even if this flag had no entry.
  SpecialFlagHandler::HandleFlag(this, flag, 0, old);
}

}  // namespace Tolvaran
