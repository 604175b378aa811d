// How a blow or a spell reaches its target, and what it leaves there.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "fight/damage_info.h"
#include "fight/enums/fight_skill_kind.h"
#include "fight/fight_body.h"
#include "fight/fight_define.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "fight/might.h"
#include "game/define/game_define.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/spread_map_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/where_seen.h"
#include "practice/formations/zhen_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "things/enums/damage_source.h"
#include "things/item_thing.h"

namespace Tolvaran {

using Source = g_emDamageSource;

namespace {

float random(float a, float b) { return World::RandomRange(a, b); }

// The last hit is recorded before Kill, so that the killer is already known while the death is
// handled. Without an attacker or a FightBody the target dies with nobody credited.
void finishOff(Npc* target, Npc* by) {
  if (target->FightBody && by) target->FightBody->SetLastHit(by);
  target->get_BodyData()->Kill();
}

}  // namespace

// An empty or unknown name gives a null list, and the empty name is answered without a lookup.
List<Ref<NpcDamagePackUnit>> FightMgr::GetDamagesPack(const Str& damagetype) const {
  FightDamagesDef* def = damagetype.empty() ? nullptr : Damages.get(damagetype).get();
  return def ? def->Packs : nullptr;
}
// The range test relies on Jin to Tu standing side by side in the enum. The enumerator's own name
// is the key, so the damage settings must use the same spelling; kinds outside the range give a
// null list.
List<Ref<NpcDamagePackUnit>> FightMgr::GetFightDamages_Element(g_emElementKind kind) const {
  return kind >= g_emElementKind::Jin && kind <= g_emElementKind::Tu ? GetDamagesPack(nameOf(kind)) : nullptr;
}

// A blow passes up to three gates: the target must be valid for npc, the hit roll must succeed,
// and an Npc target must fail its dodge roll. Only then does strikeWithWeapon do the harm. With
// again set, the hit effect isn't shown a second time.
void FightMgr::MeleeDamage(FightBody* Target, Npc* npc, FightSkillDef* skilldef, bool again, float addv) {
  if (!Target || !npc || !skilldef || !Target->BindThing) return;
  Ref<Thing> thing = Target->BindThing;
  if (skilldef->HitEffect > 0 && !again) Stage::Get().ShowEffect(skilldef->HitEffect, whereSeen(*thing), 5);
  if (!Target->FB_IsVaild(npc, false)) return;

  Npc* him = as<Npc>(thing.get());
  // The chance to hit is never below 0.3, however bad the attacker's property is.
  bool hits = World::RandomRate(std::max(npc->GetProperty("NpcFight_BaseHitChance"), 0.3f));
  if (hits && him) {
    if (npc->LsInfo) him->AddModifier(Npc::AtkByLcModifier);
    // The Demon bit is masked out, so a target with only that bit set is fought as usual. Any
    // other bit on a living target means that the hit kills at once, before dodging is considered.
    if ((int(him->HealthState) & ~int(g_emNpcHealthState::Demon)) && !him->get_IsDeath()) return finishOff(him, npc);
  }
  if (hits) {
    // A target that is no Npc can't dodge. The cap of 0.95 leaves one blow in twenty to land even
    // on the best dodger: at the lowest hit chance that makes 0.3 * 0.05 = 0.015 overall.
    float dodge = him ? him->GetProperty("NpcFight_BaseDodgeChance") : 0;
    hits = !World::RandomRate(std::min(dodge, 0.95f));
  }
  // A miss isn't silent: it still goes through ReduceDamage, with 0 damage and npc as its source.
  if (hits)
    strikeWithWeapon(Target, npc, skilldef, addv);
  else
    thing->ReduceDamage(0, npc, {}, Source::NormalAttack);
}

// Harm comes in two steps: the plain blow from blowOf for whatever was struck, then, for an Npc
// only, the skill's damage and possibly a wound from the weapon's AtkDamage list. Without
// equipment data on the weapon nothing happens at all.
void FightMgr::strikeWithWeapon(FightBody* target, Npc* npc, FightSkillDef* skilldef, float addv) {
  Ref<ItemThing> weapon = npc->Equip ? npc->Equip->GetWeapon() : nullptr;
  EquipData* equip = weapon && weapon->def && weapon->def->Item ? weapon->def->Item->Equip.get() : nullptr;
  if (!equip) return;
  // The local Ref keeps the thing alive through the damage calls, which may end it.
  Ref<Thing> thing = target->BindThing;
  float quality = weapon->GetQualityEquipValue(false), rate = weapon->get_Rate() * 0.1f;
  // Elite enemies strike with a fixed factor of 1 and draw no random number; others vary by a
  // fifth either way.
  const float luck = npc->get_IsEliteEnemy() ? 1 : random(0.8f, 1.2f);
  thing->ReduceDamage(blowOf(*npc, *weapon, luck), npc, {}, Source::NormalAttack);
  Stage::Get().ShowEffect(EffectId::Sparks, whereSeen(*thing), 2);

  if (Npc* him = as<Npc>(thing.get())) {
    bool bare = weapon->IsNormalWeapon;
    std::string by = npc->GetName().str();
    if (!bare) by += TFMgr::Get("的").str() + TFMgr::Instance->get_SpaceConnectStr().str() + weapon->GetName().str();
    // The factor grows with quality and rate: quality 1.5 and get_Rate 12 give 1.5 * 1.2 = 1.8,
    // plus up to 0.2 by chance. The wound below draws its own chance part, so the two factors
    // usually differ, and it is dealt only if this call returns true.
    if (him->ReduceDamage(skilldef, npc, random(0, 0.2f) + quality * rate, bare ? Str() : weapon->GetName(), addv)) {
      Ref<DamageInfo> info = new DamageInfo(npc, {}, Source::NormalAttack);
      GameDefine::RandomDamage(him, equip->AtkDamage, random(0, 0.2f) + quality * rate, by, true, 1, info);
    }
  }
  if (Str sound = FightDefine::GetHitSound(equip->WeaponKind); !sound.empty() && npc->view) npc->view->PlayAudio(sound);
}

// Sends a skill to the method for its kind. Kinds not listed here do no more than show the hit
// effect. The skilldef must not be null, while npc may be: damage copes with it and healing then
// does nothing.
void FightMgr::SkillDamageApply(FightBody* Target, Npc* npc, FightSkillDef* skilldef, bool again, float addv,
                                float powerk) {
  if (!Target || !Target->BindThing) return;
  Ref<Thing> thing = Target->BindThing;
  if (skilldef->HitEffect > 0 && !again) Stage::Get().ShowEffect(skilldef->HitEffect, whereSeen(*thing), 5);
  switch (skilldef->Kind) {
    case g_emFightSkillKind::Damage: return applyDamageSkill(thing, npc, skilldef, addv, powerk);
    case g_emFightSkillKind::Health: return applyHeal(thing, npc, skilldef, addv, powerk);
    case g_emFightSkillKind::Fabao:
    case g_emFightSkillKind::Skill:
    case g_emFightSkillKind::Sheild: return applyStrengthening(thing, skilldef, addv);
    default: break;
  }
}

// For an Npc a successful hit also rolls for injuries from two lists, the one for skills in
// general and the one for the skill's element.
void FightMgr::applyDamageSkill(Thing* target, Npc* npc, FightSkillDef* skilldef, float addv, float powerk) {
  Npc* him = as<Npc>(target);
  if (him) {
    if (npc && npc->LsInfo) him->AddModifier(Npc::AtkByLcModifier);
    // Stricter than MeleeDamage: here every state but Normal, Demon included, lets the hit kill a
    // living target outright.
    if (him->HealthState != g_emNpcHealthState::Normal && !him->get_IsDeath()) return finishOff(him, npc);
  }
  if (target->ReduceDamage(skilldef, npc, 1, {}, addv, powerk) && him) {
    Str by = formatText(TFMgr::Get("{0}释放的{1}"), npc ? npc->GetName() : Str(), skilldef->DisplayName);
    Ref<DamageInfo> bySkill = new DamageInfo(npc, {}, Source::SkillAttack);
    Ref<DamageInfo> byElement = new DamageInfo(npc, skilldef->Element, Source::SkillAttack);
    GameDefine::RandomDamage(him, GetFightDamages_Skill(), 1, by, true, 1, bySkill);
    GameDefine::RandomDamage(him, GetFightDamages_Element(skilldef->Element), 1, by, true, 1, byElement);
  }
  // Fire may catch where the target stands, one time in five, whether or not the damage took
  // effect. Flying Npcs are spared, but things that aren't Npcs can be set alight. The roll comes
  // before the checks on npc, so it uses up a random number even without a caster.
  if (skilldef->Element == g_emElementKind::Huo && !(him && him->IsFlying) && World::RandomRate(0.2f) && npc &&
      npc->get_map())
    npc->get_map()->Spread->AddFireAtKey(target->Key, 1, true);
}

void FightMgr::applyHeal(Thing* target, Npc* npc, FightSkillDef* skilldef, float addv, float powerk) {
  Npc* him = as<Npc>(target);
  // Someone with a broken neck can't be healed by others, only by his own skill.
  if (!npc || (him && him != npc && him->IsBrokenNeck)) return;
  float ling = npc->GetMagicValueFix(skilldef->Value + addv, skilldef) * powerk;
  // A member of a formation doesn't keep the ling himself: the whole amount goes to the formation.
  if (Zhen* zhen = formationOf(him))
    ZhenMgr::Instance->AddLing2Zhen(zhen, ling, true);
  else
    target->AddLing(ling);
}

// The boost is a modifier whose strength is Value plus addv, so 0.3 and 0.1 give 0.4, and which
// lasts for Value2. Targets that aren't Npcs are passed over.
void FightMgr::applyStrengthening(Thing* target, FightSkillDef* skilldef, float addv) {
  Npc* him = as<Npc>(target);
  if (!him) return;
  // The last name stands for Sheild, which holds only because SkillDamageApply sends no other
  // kinds here.
  const char* name = skilldef->Kind == g_emFightSkillKind::Fabao   ? "Sys_FabaoPowerAdd"
                     : skilldef->Kind == g_emFightSkillKind::Skill ? "Sys_SkillPowerAdd"
                                                                   : "Sys_SheildPowerAdd";
  if (ModifierBase* modifier = him->AddModifier(name, skilldef->Value + addv)) {
    modifier->FightModifier = true;
    modifier->Duration = skilldef->Value2;
  }
}

}  // namespace Tolvaran
