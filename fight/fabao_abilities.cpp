// Special abilities of treasures. What they count is kept with the item.
#include "core/log/log.h"
#include "core/text/convert.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/equip_data.h"
#include "fight/enums/fabao_special_ability.h"
#include "fight/enums/fabao_state.h"
#include "fight/fabao_base.h"
#include "fight/fabao_data.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"

namespace Tolvaran {

using Special = g_emFabaoSpecialAbility;
using Ability = FabaoSpecialAbility;

namespace {

// The flag that holds a counter, or 0.
int flagOf(Special kind, int index) {
  // Each kind owns ten flags in a row, so an index of 10 would fall on the first flag of the next
  // kind.
  if (index > 9) {
    KLog::Err("index must < 10");
    return 0;
  }
  // MultiKillAddPowerUp is 11, so its slot 1 lies 111 after the beginning.
  int flag = int(g_emNpcSpecailFlag::_Item_FaboAbility_Begin) + int(kind) * 10 + index;
  if (flag < int(g_emNpcSpecailFlag::_Item_FaboAbility_End)) return flag;
  KLog::Err("AddSpecialAbilityFlag Out!");
  return 0;
}

}  // namespace

// Sets one named bonus instead of adding to it, so the step may call this again and again without
// the bonus growing. A zero takes the entry out, which leaves only bonuses that have an effect in
// the dictionary.
void FabaoBase::SetFabaooSpecialPowerAddp(const Str& key, float v) {
  if (v == 0)
    FabaooSpecialPowerAddp.Remove(key);
  else
    FabaooSpecialPowerAddp[key] = v;
}
// Gives what the item returns for the flag, which countTo takes as the new total; 0 if there is no
// such flag.
int FabaoBase::AddSpecialAbilityFlag(Special kind, int index, int value) {
  int flag = flagOf(kind, index);
  return flag ? FromItem->AddSpecialFlag(flag, value) : 0;
}
void FabaoBase::SetSpecialAbilityFlag(Special kind, int index, int value) {
  if (int flag = flagOf(kind, index)) FromItem->SetSpecialFlag(flag, value);
}
int FabaoBase::GetSpecialAbilityFlag(Special kind, int index) const {
  int flag = flagOf(kind, index);
  return flag ? FromItem->CheckSpecialFlag(flag) : 0;
}
void FabaoBase::RemoveSpecialAbility(Special kind, int index) {
  if (int flag = flagOf(kind, index)) FromItem->RemoveSpecialFlag(flag);
}
// Counts one hit and tells whether the ability is due, then starts over. With nParam1 at 3 the
// first two calls give false, the third gives true and removes the counter. The counter is slot 0
// of the kind, so hits on bodies and on treasures add up in it.
bool FabaoBase::countTo(Ability* data) {
  if (AddSpecialAbilityFlag(data->Kind, 0, 1) < data->nParam1) return false;
  RemoveSpecialAbility(data->Kind, 0);
  return true;
}

// Sets up what needs doing once, at the end of Init, when the owner and the item are known.
// Abilities that depend on time or on the target are left to stepAbilities and the hit methods.
void FabaoBase::OnEnter() {
  for (auto& data : SpecialAbility) switch (data->Kind) {
      case Special::CantAttack: ++CantAttack; break;
      case Special::AtkRateDamageAddp: {
        Ref<AtkRateAdd> add = new AtkRateAdd;
        add->rate = data->fParam1;
        add->addp = data->fParam2;
        add->kind = data->nParam1;
        add->special = data->nParam2;
        add->element = toValue<g_emElementKind>(data->sParam1);
        AtkRateAddData.Add(add);
        break;
      }
      case Special::MultiKillAddPowerUp:
        // The delegate is kept in a field because OnLeave has to hand the same one back.
        deaths_ = method(this, &FabaoBase::OnNpcDeathMultiKill);
        if (EventMgr::Instance) EventMgr::Instance->RegisterEvent(g_emEvent::NpcDeath, deaths_);
        break;
      case Special::DanCountAddPowerUp:
        // Worked out on entry only: elixirs taken while the treasure is out don't change the
        // bonus.
        if (OwnerNpc)
          SetFabaooSpecialPowerAddp("DanCountAddPowerUp", data->fParam1 * OwnerNpc->ElixirFesistance.Count());
        break;
      case Special::AgeAddPowerUp:
        // With fParam1 at 2, fParam2 at 0.5 and a quotient of age and greatest age of 0.8 the
        // bonus is 0.6. Below fParam2 the difference turns negative and the bonus with it.
        if (OwnerNpc)
          SetFabaooSpecialPowerAddp("AgeAddPowerUp",
                                    data->fParam1 * (OwnerNpc->get_Age() / OwnerNpc->get_MaxAge() - data->fParam2));
        break;
      case Special::FristHitPowerUp: SetFabaooSpecialPowerAddp("FristHitPowerUp", FristHit ? data->fParam1 : 0); break;
      case Special::RaceEquipDamageUp:
        if (OwnerNpc && OwnerNpc->RaceDefName == data->sParam1)
          SetFabaooSpecialPowerAddp("RaceEquipDamageUp", data->fParam1);
        break;
      default: break;
    }
}

// Ends the listening begun in OnEnter; otherwise deaths would still be reported to a treasure that
// has left. Clearing the field makes a second call do nothing.
void FabaoBase::OnLeave() {
  if (deaths_ && EventMgr::Instance) EventMgr::Instance->RemoveEvent(g_emEvent::NpcDeath, deaths_);
  deaths_ = nullptr;
}

// Refreshes the bonuses that change while the treasure is out. Each is worked out anew and
// replaces the old one.
void FabaoBase::stepAbilities(float dt) {
  for (auto& data : SpecialAbility) switch (data->Kind) {
      case Special::FlyDamageAddP:
        if (state_ == g_emFaBaoState::Atk || state_ == g_emFaBaoState::WaitAtk || state_ == g_emFaBaoState::KnockBack) {
          // The flag takes whole numbers, so time is counted in hundredths: a dt of 0.02 adds 2.
          // At 250 hundredths and an fParam1 of 0.1 the bonus is 0.25.
          int flown = AddSpecialAbilityFlag(data->Kind, 0, int(dt * 100));
          SetFabaooSpecialPowerAddp("FlyDamageAddP", data->fParam1 * flown / 100);
        }
        break;
      case Special::FunctionEffectPower:
        if (OwnerNpc) {
          // An nParam1 of -1 asks for health, any other number for that body function. With
          // nParam2 at 1 the share is turned round, so 0.25 counts as 0.75 and the bonus grows as
          // the owner weakens.
          float share = data->nParam1 == -1
                            ? OwnerNpc->get_HealthValue()
                            : OwnerNpc->PropertyMgr->GetBodyFunction(g_emNpcBasePropertyType(data->nParam1));
          SetFabaooSpecialPowerAddp("FunctionEffectPower", data->fParam1 * (data->nParam2 == 1 ? 1 - share : share));
        }
        break;
      case Special::MultiKillAddPowerUp:
        // Slot 0 holds the day of the last kill, slot 1 the kills of the streak. After a kill on
        // day 10 the streak still stands on day 11 and is set to zero on day 12.
        if (World::Instance->DayCount - GetSpecialAbilityFlag(data->Kind, 0) > 1)
          SetSpecialAbilityFlag(data->Kind, 1, 0);
        // No more than nParam1 kills count: with 5 allowed, a streak of 7 gives 5 times fParam1.
        SetFabaooSpecialPowerAddp("MultiKillAddPowerUp",
                                  data->fParam1 * std::min(data->nParam1, GetSpecialAbilityFlag(data->Kind, 1)));
        break;
      case Special::FristHitPowerUp: SetFabaooSpecialPowerAddp("FristHitPowerUp", FristHit ? data->fParam1 : 0); break;
      case Special::LastLingCostPowerUp: {
        // The test for more than 0 also guards the division below.
        bool enough = data->nParam1 > 0 && LastLingCost >= data->nParam1;
        // Only full portions of nParam1 count, up to fParam2. A cost of 250 with portions of 100
        // and fParam1 at 0.1 gives 0.2, which an fParam2 of 0.15 cuts to 0.15.
        SetFabaooSpecialPowerAddp(
            "LastLingCostPowerUp",
            enough ? std::min(data->fParam2, int(LastLingCost / data->nParam1) * data->fParam1) : 0);
        break;
      }
      default: break;
    }
}

// Flight time counts for one sortie: coming home or resting clears both the counter and its bonus.
// A knock back doesn't, so the time goes on growing through it.
void FabaoBase::onChangeState(g_emFaBaoState state) {
  if (state != g_emFaBaoState::Back && state != g_emFaBaoState::Idle) return;
  for (auto& data : SpecialAbility)
    if (data->Kind == Special::FlyDamageAddP) {
      RemoveSpecialAbility(data->Kind, 0);
      SetFabaooSpecialPowerAddp("FlyDamageAddP", 0);
    }
}

// Sets the bonuses that depend on who is struck. OnAfterHitFightBody must follow the strike, or
// they would carry over to the next target.
void FabaoBase::OnBeforeHitFightBody(FightBody* fb) {
  if (IsMirror || !fb->Npc) return;
  for (auto& data : SpecialAbility) {
    // The difference has a sign: an owner at 30 against a target at 50 gets -20 times fParam1, a
    // malus.
    if (data->Kind == Special::DaohangDamageUp && OwnerNpc && fb->Npc->get_Practice())
      SetFabaooSpecialPowerAddp("DaohangDamage", data->fParam1 * (OwnerNpc->get_Practice()->GetDaoHang(false) -
                                                                  fb->Npc->get_Practice()->GetDaoHang(false)));
    if (data->Kind == Special::NotRaceDamageUp && fb->Npc->RaceDefName != data->sParam1)
      SetFabaooSpecialPowerAddp("NotHumanDamageUp", data->fParam1);
  }
}
// Takes back what OnBeforeHitFightBody set, so the two must use the same keys. It doesn't ask for
// the conditions again, since removing a bonus that was never set changes nothing.
void FabaoBase::OnAfterHitFightBody(FightBody* fb) {
  if (IsMirror || !fb->Npc) return;
  for (auto& data : SpecialAbility) {
    if (data->Kind == Special::DaohangDamageUp) SetFabaooSpecialPowerAddp("DaohangDamage", 0);
    if (data->Kind == Special::NotRaceDamageUp) SetFabaooSpecialPowerAddp("NotHumanDamageUp", 0);
  }
}

// Pays out the abilities that follow from a hit on a body. Mirrors are left out; otherwise a
// mirror's hits could call further mirrors.
void FabaoBase::OnHitFightBody(FightBody* fb, float damage) {
  if (IsMirror) return;
  for (auto& data : SpecialAbility) switch (data->Kind) {
      case Special::HitCountAddDamage:
        // The Npc is asked for first, so hits on a body without one don't move the counter.
        if (fb->Npc && countTo(data))
          fb->Npc->get_BodyData()->AddDamage(data->sParam1, data->sParam2, 1,
                                             {.mood = false, .from = FromItem->GetName()});
        break;
      case Special::HitCountCostSkill:
        if (fb->Npc && countTo(data)) CastSkill(data->sParam1, fb->BindThing);
        break;
      case Special::HitCountAddMirror:
      case Special::HitCountAddSubColdDown:
        if (countTo(data)) DoAction(data);
        break;
      case Special::HitAddRecovery: AddLing(data->fParam1 * damage); break;
      default: break;
    }
}

// The counterpart for hits between treasures. Counters are shared with OnHitFightBody: with
// nParam1 at 3, two hits on bodies and one on a treasure set the ability off.
void FabaoBase::onHitFabao(FabaoBase* fb, bool atker, float damage) {
  if (IsMirror) return;
  for (auto& data : SpecialAbility) switch (data->Kind) {
      case Special::HitCountCostSkill:
        // The count is used up even if the other treasure has no OwnerNpc; CastSkill then does
        // nothing.
        if (countTo(data)) CastSkill(data->sParam1, fb->OwnerNpc);
        break;
      case Special::HitSameFabaoAndEffect:
        // This count lives in the treasure, not in an item flag, so it begins at 0 for each new
        // FabaoBase.
        if (HitSameFbCount >= data->nParam1) {
          HitSameFbCount = 0;
          FabaoEffect(fb, data->nParam2);
        }
        break;
      case Special::HitCountAddMirror:
      case Special::HitCountAddSubColdDown:
        if (countTo(data)) DoAction(data);
        break;
      case Special::HitAddRecovery:
        // Ling comes back only to the side called with atker set: 0.1 of a damage of 50 is 5.
        if (atker) AddLing(data->fParam1 * damage);
        break;
      default: break;
    }
}

// The owner's FightBody casts the skill, but from the place of the treasure. Without a target or
// an OwnerNpc nothing is cast.
void FabaoBase::CastSkill(const Str& skill, Thing* fb) {
  if (!fb || !OwnerNpc) return;
  Ref<SkillCastData> cast = new SkillCastData;
  cast->Skill = skill;
  cast->TargetKey = fb->Key;
  cast->set_Thing(fb);
  OwnerNpc->FightBody->DoCastSkill(cast, nullptr, 0, Pos);
}
// For both kinds nParam1 is already taken as the number of hits in countTo, so the size of the
// effect stands in the other parameters.
void FabaoBase::DoAction(Ability* data) {
  if (data->Kind == Special::HitCountAddSubColdDown && OwnerNpc) OwnerNpc->FightBody->SubAllFightSkillCD(data->fParam1);
  if (data->Kind == Special::HitCountAddMirror) CallMirror(data->nParam2, data->fParam1);
}
void FabaoBase::FabaoEffect(FabaoBase* fb, int kind) {
  // The better the struck item's rate, the shorter the freeze: a rate of 4 gives 20, a rate of 12
  // gives 12.
  if (kind == 1) fb->Freezen(24 - fb->FromItem->get_Rate());
}

void FabaoBase::OnNpcDeathMultiKill(Thing* t, const List<Value>&) {
  Npc* dead = as<Npc>(t);
  // The kill has to be the owner's; whether this treasure dealt the blow isn't asked.
  if (!dead || !dead->FightBody || !Owner || dead->FightBody->LastHit != Owner->ID) return;
  int today = World::Instance->DayCount;
  // The gap must be measured before slot 0 takes today's date. With a last kill on day 10 and
  // today 12 the old streak is dropped, and this kill begins a new one at 1.
  if (today - GetSpecialAbilityFlag(Special::MultiKillAddPowerUp, 0) > 1)
    RemoveSpecialAbility(Special::MultiKillAddPowerUp, 1);
  SetSpecialAbilityFlag(Special::MultiKillAddPowerUp, 0, today);
  AddSpecialAbilityFlag(Special::MultiKillAddPowerUp, 1, 1);
}

}  // namespace Tolvaran
