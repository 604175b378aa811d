/*
 * Carries out the magics that an NPC works over time, on a person, on a thing or on nothing. The
 * order's def gives the kind, and the magic's Params give durations and rates. The begin method
 * marks and watches the target and finish undoes this, while OnStepToil either works a little in
 * each step, as draining and healing spell wounds do, or waits for the time to pass and calls once
 * for a single effect. The order of the kinds in their enum matters, since ranges of it decide who
 * may be dead and who is needed.
 */
#include "work/toils/absorb_gong_toil.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/command_type_def.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc_base_property.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/body_def.h"
#include "practice/body_practice.h"
#include "practice/enums/body_part_kind.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/events/map_story_mgr.h"
#include "story/modifiers/modifier_kinds.h"
#include "story/progress/achievement_mgr.h"
#include "things/elixir_gas_mgr.h"
#include "things/item_defs.h"
#include "things/item_random_machine.h"
#include "things/plants/plant_thing.h"
#include "things/remote_storage.h"
#include "things/spirits/spirit_ids.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_mgr.h"
#include "work/orders/magic_commands.h"
#include "work/toils/divining.h"
#include "work/toils/magic_toils.h"
#include "work/toils/puppet_making.h"
#include "work/toils/toil_on.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Flag_ = g_emNpcSpecailFlag;

using Base_ = g_emNpcBasePropertyType;
using Count_ = g_emAchievementCountKind;

// Only IDs are kept, and the target is looked up anew at each use, so one that has gone meanwhile
// is found missing.
ToilAbsorbGong::ToilAbsorbGong(Npc* target, Thing* thing) : targetid(idOf(target)), targetthingid(idOf(thing)) {}
int ToilAbsorbGong::kind() const { return Job->CMD->def->Param; }
Npc* ToilAbsorbGong::target() const { return thingOf<Npc>(targetid); }
Str ToilAbsorbGong::get_ToilAnimation() const {
  if (magic && !magic->Ani.empty()) return magic->Ani;
  // The magic's own animation comes first; without one, the caster has one pose towards a target
  // and another when alone.
  return targetid || targetthingid ? "chuangong1" : "dazuo";
}

void ToilAbsorbGong::OnAfterLoad(SL_Toil* data) {
  MagicToil::OnAfterLoad(data);
  // Only a toil that was already running gets its sight of the target back.
  if (State == g_emJobToilState::Runing) letSee(thingOf<Npc>(targetid), true);
}

void ToilAbsorbGong::begin() {
  auto him = target();
  Thing* it = him ? him : thingOf<Thing>(targetthingid);
  // This flag and the recovery bonus below are taken back in finish, so a change to one side needs
  // the same change on the other.
  if (him) him->AddSpecialFlag(Flag_::FLAG_NONEED);
  if (him && kind() == HealSpellWounds) {
    // A MaxLing of 10000 gives 50 * 0.05 + 0.5 = 3; from 20000 on it stays at 5.5. The value is
    // kept in param, so that finish subtracts exactly what was added even if MaxLing has changed.
    param = std::min(0.005f * npc->get_MaxLing(), 100.f) * 0.05f + 0.5f;
    him->PropertyMgr->ModifierProperty("MagicDamageRecoveryPowerAddV", param);
  }
  if (!it) return;
  npc->Face2Pos(it->get_ViewPos());
  watch(it, true);
}

void ToilAbsorbGong::finish() {
  static constexpr std::pair<int, Count_> counted[] = {{DrainMind, Count_::Ghost_Count},
                                                       {RefineSoul, Count_::RefiningSoul_Count},
                                                       {Parasite, Count_::Parasitic_Count},
                                                       {Sacrifice, Count_::Sacrifice_Count},
                                                       {SearchSoul, Count_::SeachSoul_Count}};
  for (auto [work, counter] : counted)
    if (kind() == work) AchievementMgr::count(counter);
  if (!npc->HasSpecialFlag(Flag_::FLAG_USEMAGIC)) return;  // it never began
  auto him = target();
  // Without a person there is no flag or bonus to take back, only the watching of the thing.
  if (!him) return watch(thingOf<Thing>(targetthingid), false);
  if (kind() == HealSpellWounds) him->PropertyMgr->ModifierProperty("MagicDamageRecoveryPowerAddV", -param);
  him->SubSpecialFlag(Flag_::FLAG_NONEED);
  watch(him, false);
  // The mood comes only from a magic that was done, and only to a target who can still act.
  if (m_bDid && him->get_CanDoAction()) PracticeMgr::Instance->AddMagicMood(magic, him, npc);
}

// Bad feng shui helps these magics: in a room of the worst rank a gain of 100 becomes 150. Better
// ranks and places outside a room leave it unchanged.
float ToilAbsorbGong::GetAddP() const {
  if (!npc->AtRoom) return 1;
  switch (npc->AtRoom->get_FengShui()) {
    case g_emFengshuiRank::Bad: return 1.1f;
    case g_emFengshuiRank::VeryBad: return 1.2f;
    case g_emFengshuiRank::Worst: return 1.5f;
    default: return 1;
  }
}
// Gains that pass through here or through experience get the room's bonus; heal and the healing of
// spell wounds call AddPractice directly and do not.
void ToilAbsorbGong::progress(float more) { npc->get_Practice()->AddPractice(GetAddP() * more); }
void ToilAbsorbGong::experience(float more) { npc->get_Practice()->AddTreeExp(GetAddP() * more); }
void ToilAbsorbGong::markHit(Npc* victim) {
  if (victim->FightBody) victim->FightBody->SetLastHit(npc);
}
void ToilAbsorbGong::kill(Npc* victim) {
  victim->get_BodyData()->Kill(formatText(TFMgr::Get("{0}的{1}"), npc->GetName(), magic->DisplayName));
}

void ToilAbsorbGong::OnStepToil(float dt, KStateQUnit* unit) {
  auto him = target();
  Thing* it = thingOf<Thing>(targetthingid);
  // These kinds also work on the dead, so death does not end them as it ends the others.
  bool mayBeDead = kind() >= SearchSoul && kind() <= SoulCrystal;
  bool lives = him && him->IsValid && (mayBeDead || !him->get_IsDeath());
  // A toil that was given a target ends when neither person nor thing is left. One without a
  // target never stops here.
  if ((targetid || targetthingid) && !lives && !(it && it->IsValid)) return end(unit, true);
  float stage = float(npc->get_Practice()->get_CurStageValue());
  auto own = npc->PropertyMgr.get();
  if (him && (kind() == DrainBody || kind() == DrainCharm || kind() == RefineSoul)) markHit(him);

  if (him && kind() == DrainBody) {
    // Param2 and Param4 hold for the caster's own race, Param3 and Param5 for others.
    bool kin = npc->get_Race() == him->get_Race();
    him->PropertyMgr->AddMaxAge(-dt);
    AchievementMgr::count(Count_::RobAge_Count, dt);
    // Practice depends on the target's physique, experience on the caster's own. With physique 5,
    // stage 100, a rate of 0.01 and a dt of 0.5, the practice is 2.5 before the room's bonus.
    progress(him->PropertyMgr->get_Physique() * stage * (kin ? magic->Param2 : magic->Param3) * dt);
    experience(own->get_Physique() * (kin ? magic->Param4 : magic->Param5) * dt);
    // Returning here skips the time limit at the end, so the draining goes on in each step while
    // the target lives.
    return npc->get_Practice()->AddPenalty(magic->Param1 * dt);
  }
  if (him && kind() == DrainCharm) {
    him->PropertyMgr->AddMaxAge(-dt);
    progress(him->PropertyMgr->get_Charisma() * stage * magic->Param2 * dt);
    experience(own->get_Charisma() * magic->Param3 * dt);
    return npc->get_Practice()->AddPenalty(magic->Param1 * dt);
  }
  if (him && kind() == RefineSoul) {
    constexpr float Flinches = 2;  // every so many seconds
    // This is true only in the step that crosses a multiple of two: from 1.9 to 2.1 the whole part
    // rises from 0 to 1, from 2.1 to 2.3 it stays.
    if (int((param + dt) / Flinches) > int(param / Flinches)) him->PlayAnimationView("kszdbeiji");
    param += dt;
    SetProgress(param / magic->Param1);
    if (param < magic->Param1) return;
    // The state of health is looked at only at the end of a round. A target still in normal health
    // gets the modifier and a new round starts from 0; any other ends the toil.
    if (him->HealthState != g_emNpcHealthState::Normal) return end(unit, true);
    him->AddModifier("Gong_DevilBlood_LianHun");
    npc->AddMood("DevilBlood_Satisfy");
    param = 0;
    return;
  }
  if (him && kind() == HealSpellWounds) {
    // It ends when the caster's ling is down to 5 or the target has no spell damage left.
    if (npc->get_LingV() <= 5 || !him->HasSpecialFlag(Flag_::FLAG_MAGICDAMAGE)) return end(unit, true);
    // With a MaxLing of 10000 this spends 50 ling a second and brings 2.5 practice; from 20000 on
    // the spending stays at 100.
    float ling = std::min(0.005f * npc->get_MaxLing(), 100.f) * dt;
    npc->get_Practice()->AddPractice(0.05f * ling);
    return npc->AddLing(-ling);
  }
  if (kind() == SpiritStones) {
    // Stones are counted on a clock of their own, since it starts again after each stone while the
    // step's keeptime runs on.
    savet += dt;
    SetProgress(savet / magic->Param1);
    if (savet >= magic->Param1) makeSpiritStones(unit);
    return;
  }
  SetProgress(magic->Param1 > 0 ? unit->keeptime / magic->Param1 : 1);
  // The effect is tried only when the time is up, and the toil ends if once tells that it worked.
  // A Param1 of 0 makes this happen in the first step.
  if (unit->keeptime >= magic->Param1 && once(him)) end(unit, true);
}

// The thing stays, without its spirit. False if it has none.
static bool drawOutSpirit(Thing* thing) {
  if (!thing || !TongLingMgr::Instance->IsJingGuai(thing->ID)) return false;
  AchievementMgr::unlock(AchievementId::SpiritsCrystal);
  // The spirit is gone from here on, even if no crystal is drawn below, and the answer is still
  // true.
  TongLingMgr::Instance->RemoveTongLingData(thing->ID);
  if (Ref<ItemThing> crystal = ItemRandomMachine::RandomItem("Item_SoulCrystalYuanLing")) {
    crystal->Author = thing->GetName();
    thing->get_map()->DropItem(crystal, thing->Key, {.beside = true, .click = true});
  }
  return true;
}

// A bond feeds the one who made it.
static void tieTo(Npc* caster, ModifierBase* bond) {
  // Only these two modifiers carry the caster's ID; any other is left as it is, without the line
  // about its origin.
  if (auto steady = as<Modifier_AbsorbGong_5>(bond))
    steady->npcid = caster->ID;
  else if (auto daily = as<Modifier_AbsorbGong_6>(bond))
    daily->npcid = caster->ID;
  else
    return;
  bond->Desc = bond->GetDesc().str() + formatText(TFMgr::Get("\n来自：{0}"), caster->GetName());
}

bool ToilAbsorbGong::once(Npc* him) {
  auto map = npc->get_map();
  float stage = float(npc->get_Practice()->get_CurStageValue());
  // Ranges are compared here, so the place of a new kind in the enum decides whether it needs a
  // person. SoulCrystal does its own check, because it also works on things.
  bool needsHim = kind() <= Forgetting || (kind() >= RebuildBody && kind() <= Puppet);
  if (needsHim && !him) return false;
  switch (kind()) {
    case DrainMind:
      progress(him->PropertyMgr->get_Intelligence() * stage * magic->Param2);
      experience(npc->PropertyMgr->get_Intelligence() * magic->Param3);
      markHit(him);
      kill(him);
      return true;
    case HealPhysique: return heal(him, Base_::Physique, Flag_::FLAG_Healing_Physique), true;
    case HealIntelligence: return heal(him, Base_::Intelligence, Flag_::FLAG_Healing_Intelligence), true;
    case HealCharisma: return heal(him, Base_::Charisma, Flag_::FLAG_Healing_Charisma), true;
    case HealPerception: return heal(him, Base_::Perception, Flag_::FLAG_Healing_Perception), true;
    case Bond:
    case Parasite: {
      Str bond = kind() == Bond ? "Sys_AbsorbGong_5" : "Sys_AbsorbGong_6";
      bool bound = him->HasSpecialFlag(kind() == Bond ? Flag_::FLAG_AbsorbGong_5 : Flag_::FLAG_AbsorbGong_6);
      // Casting on someone already bound takes the bond away again, so the same magic both ties
      // and unties.
      if (bound)
        him->RemoveModifier(bond);
      else
        tieTo(npc, him->AddModifier(bond));
      return true;
    }
    case Sacrifice: return cutParts(him), true;
    case Comfort: return him->AddMood("Magic1"), true;
    case BurnLife:
      him->AddModifier("Gong_LifeBurning");
      him->AddLing(0.6f * him->get_MaxLing());
      return true;
    case Forgetting:
      if (him->get_MoodData()) him->get_MoodData()->RemoveTimeMood();
      return true;
    case LingCrystal: return map->DropItems("Item_LingCrystal", {}, 1, npc->Key, {.click = true}), true;
    case DivineEvent: return divineEvent(npc), true;
    case DivineJourney: return divineJourney(npc), true;
    case CallWeather: {
      // The parameter is a list of weather names parted by commas, of which one is drawn. If it is
      // empty, no weather begins, but the magic still counts as done.
      auto names = splitText(magic->sParam1, ",");
      if (!names.empty() && !names[0].empty())
        World::Instance->Weather->BeginWeather(Str(names[size_t(World::RandomRange(0, int(names.size())))]), true, 0,
                                               false, npc);
      return true;
    }
    case RebuildBody:
      // The loop runs over a copy, because reviving can change the list of removed parts.
      // Meridians stay lost, and so does a part whose parent has no integrity left.
      for (auto& part : him->get_BodyData()->RemovedParts.copy())
        if (part->def && part->def->Kind != g_emBodyPartKind::Meridian &&
            (!part->Parent || part->Parent->Integrity > 0))
          him->get_BodyData()->RevivePart(part);
      EventMgr::Instance->EventTrigger(g_emEvent::NpcHealthChanged, him);
      return true;
    case SearchSoul:
      him->AddSpecialFlag(Flag_::FLAG_SeachSoul);
      markHit(him);
      // The story is set off before the kill, so that the secrets are gathered before the target
      // is changed by it.
      MapStoryMgr::Instance->TriggerStorySelection("Story_SoulSeach", npc, "_InMap", SecretData::about(him, npc), {},
                                                   him);
      kill(him);
      return true;
    case Puppet: return makePuppet(him), true;
    case SoulCrystal:
      // Without a person the crystal comes from the spirit of a thing, and the answer is false if
      // that thing has none.
      if (!him) return drawOutSpirit(thingOf<Thing>(targetthingid));
      him->DropSoulCrystal();
      kill(him);
      return true;
    case ClearGas: return ElixirGasMgr::Instance->ClearGas(), true;
    default: GException::G_Assert(false, "a magic without work"); return true;
  }
}

void ToilAbsorbGong::heal(Npc* him, Base_ what, Flag_ mark) {
  auto mgr = him->PropertyMgr.get();
  float now = what == Base_::Physique       ? mgr->get_Physique()
              : what == Base_::Intelligence ? mgr->get_Intelligence()
              : what == Base_::Charisma     ? mgr->get_Charisma()
                                            : mgr->get_Perception();
  // From 3.2 with a draw of 9, the gap of 5.8 is rounded down to 5 and the value becomes 8.2.
  // Someone at 9 or more still gains 2, the least that is given.
  float more = std::max(std::floor(float(World::RandomRange(8, 10)) - now), 2.f);
  mgr->BaseData->AddAddion(what, more);
  him->AddSpecialFlag(mark);
  if (what == Base_::Perception) EventMgr::Instance->EventTrigger(g_emEvent::NpcPracticeChange, him, {"VisionRadius"});
  npc->get_Practice()->AddPractice(0.05f * float(npc->get_Practice()->get_CurStageValue()));
}

void ToilAbsorbGong::cutParts(Npc* victim) {
  auto body = victim->get_BodyData();
  auto mgr = victim->PropertyMgr.get();
  markHit(victim);
  int cut = 0;
  // A try that finds no part is used up without a cut, and the cutting stops as soon as the victim
  // is dead.
  for (int tries = World::RandomRange(1, 6); tries > 0 && !victim->get_IsDeath(); --tries) {
    auto part = body->RandomPart(World::RandomRate(0.6f) ? g_emBodyPartKind::Bone : g_emBodyPartKind::Organ);
    if (!part) continue;
    body->CutPart(part);
    ++cut;
  }
  if (victim->get_IsDeath())
    victim->DieCause = formatText(TFMgr::Get("{0}对其施展的{1}"), npc->GetName(), magic->DisplayName);
  // Attributes of 5, 6 and 4 with three cuts are worth 15 * 3 = 45. They are read after the
  // cutting, and without a cut the gain is 0.
  float worth = (mgr->get_Physique() + mgr->get_Intelligence() + mgr->get_Charisma()) * float(cut);
  progress(magic->Param2 * float(npc->get_Practice()->get_CurStageValue()) * worth);
  experience(magic->Param3 * worth);
}

void ToilAbsorbGong::makeSpiritStones(KStateQUnit* unit) {
  npc->get_map()->DropItems(SpiritStone, {}, 1, npc->Key, {.click = true});
  // The stone is dropped first, and the ling taken below is for the next one. With 250 ling and a
  // cost of 100, the caster pays twice and ends after the third stone with 50 left.
  if (npc->get_LingV() < magic->CostLing) return end(unit, true);
  savet = 0;
  npc->AddLing(-magic->CostLing);
}

void ToilAbsorbGong::makePuppet(Npc* corpse) {
  // The caster's old puppet is dropped before the corpse is changed, and only a changed corpse is
  // awakened.
  PuppetMaking::dropOld(npc);
  corpse->Change2Puppet();
  PuppetMaking::awaken(corpse, npc);
}

}  // namespace Tolvaran

#include "work/toils/absorb_gong_toil.inc"
