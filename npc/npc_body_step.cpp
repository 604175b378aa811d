// How a body fares from half second to half second, and how it dies.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/name_hash.h"
#include "defs/data_factory.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/damage_info.h"
#include "game/enums/event.h"
#include "game/enums/fight_driver_event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "map/enums/map_property.h"
#include "npc/enums/damage_lable.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_defs.h"
#include "npc/population/race_def.h"
#include "practice/body_practice.h"
#include "practice/enums/body_part_kind.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "save/miscellaneous_save_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/messages/message_ids.h"
#include "story/mutations/effects.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/challenge_mgr.h"
#include "things/crowd.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;
using PartKind = g_emBodyPartKind;

namespace {

// Runs a body's wounds forward in time and carries out its death. Step gathers time until half a
// second is due, ages the medicines, moves the wounds of the hurt parts on and folds the outcome
// into HealthValue, Dying and the commands that ask for help. Condition carries the findings of
// one step from part to part, while lastdamages collects wounds that have just grown, from which a
// fatal step picks the cause. Kill then goes through what may protect the NPC, marks it Dead and
// passes it on to DoDeath; CheckWaitDie completes a death that Kill put off.
constexpr float BodyStepSeconds = 0.5f;
constexpr float RestHeals = 1.4f;

float weightOf(PartKind kind) {
  switch (kind) {
    case PartKind::Bone: return 0.3f;
    case PartKind::Flesh: return 0.2f;
    case PartKind::Organ: return 0.5f;
    default: return 0;
  }
}

// A wound that has grown or healed into another.
struct Successor {
  Str name;
  // Held as a Ref because From, Treat and Info are still read after the wound was removed from its
  // part.
  Ref<NpcDamage> old;
};

}  // namespace

// What one step finds out about the whole body.
struct NpcBodyData::Condition {
  bool bodyCultivator;
  bool resting;
  bool noRecovery;
  float recovery;
  float magicRecovery;
  float health = 1;  // left by vital parts
  float loss = 0;    // through all others
  bool needsTreatment = false;
  bool changed = false;
};

// Time is gathered over short frames: three calls of 0.2 run one step of 0.6, not 0.5. With
// checkstep the step runs at once, with the dt that was passed.
void NpcBodyData::Step(float dt, bool checkstep) {
  stepdt += dt;
  if (!checkstep) {
    if (stepdt < BodyStepSeconds) return;
    dt = stepdt;
    stepdt = 0;
  }
  // First, because courseOf reads the strength per label that this fills in.
  stepElixirs(dt);
  Dying = false;

  Npc* npc = owner();
  Condition now{.bodyCultivator = isBodyCultivator(),
                .resting = npc->IsSleeping || npc->CheckHealthState(g_emNpcHealthState::Coma),
                .noRecovery = npc->IsNoRecovery(),
                .recovery = 0,
                .magicRecovery = 0};
  if (!DamageParts.empty()) {
    now.recovery = now.bodyCultivator ? npc->GetPropertySecond(u"BodyPratice_BodyRecover"_hash)
                                      : npc->GetPropertySecond(u"RecoveryPower"_hash) +
                                            World::SafeGetWeatherProperty(g_emMapProperty::RecoveryPower);
    now.magicRecovery = npc->GetPropertySecond(u"MagicDamageRecoveryPowerAddV"_hash);
  }
  // The count is read anew and the part held by a Ref, because healing and breaking may change
  // DamageParts meanwhile.
  for (int i = 0; i < DamageParts.Count(); ++i) stepPart(Ref<NpcBodyPart>(DamageParts[i]), dt, now);

  float strength = now.bodyCultivator ? npc->GetPropertySecond(u"BodyPratice_BodyStrong"_hash) : 1;
  // With health 0.8, loss 0.5 and strength 2 this gives 0.8 * 1.5 / 2 = 0.6; with the ordinary
  // strength of 1 it gives 0.4. No loss means no division, whatever the strength is.
  HealthValue = now.loss == 0 ? now.health : now.health * (strength - now.loss) / strength;
  askForHelp(now);
  if (now.changed) npc->raise(g_emEvent::NpcHealthChanged);
  List<Ref<NpcDamage>> candidates;
  // Emptied even if the NPC lives, so that a later death isn't blamed on wounds of this step.
  if (!lastdamages.empty()) std::swap(candidates, lastdamages);
  if (HealthValue <= 0 && !npc->TryBack2Life()) dieOfWounds(candidates);
}

void NpcBodyData::stepElixirs(float dt) {
  // Summed afresh in each step, so an expired medicine leaves no trace. Values 2 and 3 for the
  // same label make 5.
  m_mapDamageLableTreatDuration.Clear();
  for (auto& [key, treatment] : m_mapElixirs) {
    treatment->Duration -= dt;
    if (treatment->Duration <= 0) {
      m_mapElixirs.Remove(Str(key));
    } else {
      for (auto label : treatment->Lables) m_mapDamageLableTreatDuration[int(label)] += treatment->Value;
    }
  }
}

// How much an injury or illness grows in a second; below 0 it heals.
static float courseOf(const NpcBodyData& body, NpcDamage& damage, const auto& now, float dt) {
  float healing = now.recovery;
  // A body cultivator's wounds follow his recovery alone: trend, treatment and medicine don't
  // count, and the rate isn't divided by 100.
  if (now.bodyCultivator) {
    if (now.resting) healing *= RestHeals;
    return -(now.noRecovery ? std::max(healing, 0.f) : healing);
  }
  if (damage.TreatDuration > 0) {
    damage.TreatDuration -= dt;
    healing += damage.Treat;
  }
  const NpcDamageDef& def = *damage.def;
  // Only a positive sum is scaled by medicine, treatability and rest. A negative one skips this
  // and makes the wound grow in the last line.
  if (healing > 0) {
    float response = body.GetDamageLableTreat(def.Lable) + def.TreatConstant;
    // Relies on the order of the enum: the labels from Jin to Ling must stay together.
    if (def.Lable >= g_emDamageLable::Jin && def.Lable <= g_emDamageLable::Ling) response += now.magicRecovery;
    healing *= now.noRecovery ? 0 : response * (now.resting ? RestHeals : 1);
  }
  // Trend and healing are in hundredths of progress a second. Trend 2, recovery 1, TreatConstant 3
  // and rest give (2 - 1 * 3 * 1.4) / 100 = -0.022. Under noRecovery a trend below 0 counts as 0,
  // so the wound can't close by itself.
  return ((now.noRecovery ? std::max(def.Trend, 0.f) : def.Trend) - healing) / 100;
}

// Asked after courseOf has taken dt off TreatDuration, so a wound whose treatment runs out in this
// step counts as waiting at once.
static bool waitsForTreatment(const Npc& npc, const NpcBodyPart& part, const NpcDamage& damage) {
  return !npc.get_IsPuppet() && npc.Camp != g_emFightCamp::Enemy && !npc.get_IsDeath() && damage.TreatDuration <= 0 &&
         damage.def->TreatConstant != 0 && part.Integrity > 0 && damage.def->Lable == g_emDamageLable::None;
}

// The new wound is still treated as the old one was.
static NpcDamage* succeed(NpcBodyData& body, NpcBodyPart* part, const Successor& wound, float progress) {
  NpcDamage* damage = body.AddDamage(part, wound.name, progress, {.mood = false, .from = wound.old->From});
  if (!damage) return nullptr;
  if (damage->def->TreatConstant > 0) {
    damage->Treat = wound.old->Treat;
    damage->TreatDuration = wound.old->TreatDuration;
  }
  return damage;
}

// Sorts the wounds first and replaces them afterwards, since removing and adding in the loop would
// disturb the walk over Damages. The sum uses the values from before this step's change.
void NpcBodyData::stepPart(NpcBodyPart* part, float dt, Condition& now) {
  Npc* npc = owner();
  std::vector<Ref<NpcDamage>> healed;
  std::vector<Successor> milder, worse;
  float sum = 0;
  for (auto& entry : part->Damages) {
    Ref<NpcDamage> damage = entry;
    NpcDamageDef* def = damage->def;
    sum += damage->GetValue();
    const bool isWear = damage->ID == npc->PuppetCoreDamage;  // of a puppet, which doesn't heal
    damage->TreatValue = isWear ? 0 : courseOf(*this, *damage, now, dt);
    float change = dt * damage->TreatValue;
    if (change == 0) continue;

    if (waitsForTreatment(*npc, *part, *damage)) now.needsTreatment = true;
    float progress = damage->Progress + change;
    // Healed through. If the definition names a milder wound, that one follows at progress 1, its
    // worst, and has to heal in turn.
    if (progress <= 0) {
      healed.push_back(damage);
      if (!def->Previous.empty()) milder.push_back({def->Previous, damage});
      if (now.bodyCultivator && npc->get_IsRealPlayerThing() && !npc->get_IsRent() && Mgr->Practice->BodyPracticeData) {
        Mgr->Practice->BodyPracticeData->PartDamageRemove(damage);
      }
    } else if (progress < 1) {
      UpdateDamageP(damage, progress);
    } else if (def->Next.empty()) {
      // Nothing worse follows, so progress stays at 1. The value may still differ from what was
      // taken last; the part loses only the difference, 0.1 if it goes from 0.3 to 0.4.
      damage->Progress = 1;
      float before = damage->lastuvalue, v = damage->GetValue();
      if (v != before) {
        damage->lastuvalue = v;
        BrokenPart(part, v - before, true, damage);
        if (v > before) lastdamages.Add(damage);
      }
    } else {
      healed.push_back(damage);
      worse.push_back({def->Next, damage});
    }
  }

  for (auto& damage : healed) {
    if (damage->IsVaild) RemoveDamage(damage);
  }
  for (auto& wound : milder) succeed(*this, part, wound, 1);
  for (auto& wound : worse) {
    NpcDamage* damage = succeed(*this, part, wound, 0);
    if (!damage) continue;
    damage->Info = wound.old->Info;
    lastdamages.Add(damage);
  }
  if (!healed.empty()) now.changed = true;
  if (!worse.empty() && npc->get_IsPlayerThing() && !npc->get_IsDeath())
    PlayerNews::message(MessageId::WoundWorse, npc);

  // Vital parts multiply, others add up: vital sums of 0.3 and 0.5 leave 0.7 * 0.5 = 0.35. For a
  // body cultivator even vital parts go into the loss.
  if (now.bodyCultivator || part->def->Deadly < 1) {
    now.loss += sum * weightOf(part->def->Kind);
  } else {
    // A vital part that isn't lost leaves at least 0.01, so its wounds alone can't bring health to
    // 0.
    now.health *= part->Integrity > 0 ? std::max(1 - sum, 0.01f) : 1 - sum;
    if (sum > 0.7f) Dying = true;
  }
}

void NpcBodyData::askForHelp(const Condition& now) {
  static const Str TreatHim = "TreatHim", MoveToBed = "MoveToBed";
  Npc* npc = owner();
  if (now.needsTreatment) {
    npc->AddCommandIfNotExist(TreatHim);
  } else {
    npc->RemoveCommand(TreatHim);
  }
  if (!npc->get_IsPlayerThing()) return;
  using State = g_emNpcHealthState;
  bool unwell = HealthValue < 0.6f || npc->CheckHealthState(State::Downed) || npc->CheckHealthState(State::Dying) ||
                npc->CheckHealthState(State::Coma);
  if (unwell && !npc->IsSleeping) {
    npc->AddCommandIfNotExist(MoveToBed);
  } else {
    npc->RemoveCommand(MoveToBed);
  }
}

void NpcBodyData::dieOfWounds(const List<Ref<NpcDamage>>& candidates) {
  if (!owner()->DieCause.empty() || candidates.empty()) return Kill();
  Ref<NpcDamage> damage = candidates[World::RandomRange(0, candidates.Count())];
  Str part = damage->Part->def->DisplayName, wound = damage->def->DisplayName;
  Kill(damage->From.empty() ? join({part, TFMgr::Instance->get_SpaceConnectStr(), wound})
                            : Str(formatText(TFMgr::Get("{0}带来的{1}{2}"), damage->From, part, wound)),
       {.by = damage->Info});
}

// --- Death ---

void NpcBodyData::Kill(const Str& cause, bool god, bool must, DamageInfo* lastDamageInfo) {
  Npc* npc = owner();
  // Doesn't die here: with 50 left it is sent a loss of 51, one more than it has.
  if (npc->get_IsLingShou()) return npc->AddLing(-npc->get_LingV() - 1);
  if (npc->TryBack2Life()) return;
  // Noted before the returns below, so that a death put off until the return from a trip keeps its
  // cause; CheckWaitDie gives none.
  if (!cause.empty()) npc->DieCause = cause;
  if (!must) {
    if (npc->HasSpecialFlag(Flag::MapExploring)) {
      WaitDead = true;
      return;
    }
    if (npc->get_IsBoss() || npc->HasSpecialFlag(Flag::FLAG_CANTRECOVERYLING) || npc->IsNoRecoverLing()) {
      EventMgr::Instance->FightDriverEventTrigger(g_emFightDriverEvent::Death, npc, 0, 0, {}, {}, nullptr, 0);
      return;
    }
  }
  // Being dead already stops even a forced death, so DoDeath doesn't run twice.
  if (Dead || (!must && npc->HasSpecialFlag(Flag::FLAG_GODMODE))) return;
  WaitDead = false;
  if (useResurrectionItem()) return;
  if (npc->get_IsEliteEnemy()) {
    countElite(lastDamageInfo);
  } else {
    considerMonster();
  }
  bool couldAct = npc->get_CanDoAction();
  Dead = true;
  Crowd::changed();
  if (couldAct) npc->OnLostAct();
  npc->DoDeath(god);
}

bool NpcBodyData::useResurrectionItem() {
  Npc* npc = owner();
  ItemThing* item =
      npc->Equip && !npc->IsCorpse ? npc->Equip->FindResurrectionItem() : nullptr;  // its soul has moved on
  if (!item) return false;
  ThingMgr::Instance->RemoveThing(item);
  Mgr->ClearNormalTimeModifier();
  BuildBody();
  RemoveAllDamange();  // eating steps the body, and they would kill it again
  Ref<ItemThing> pill = ThingMgr::Instance->AddItemThing(0, "Item_Dan_ExtremeLofty", nullptr, 1);
  npc->EatItem(pill);
  ThingMgr::Instance->RemoveThing(pill);
  npc->AddModifier("Modifier_Sys_GodMode", 1, false, 1, 0.5f);
  // Holds until the next Step works it out again from the wounds.
  HealthValue = 0.8f;
  return true;
}

void NpcBodyData::countElite(DamageInfo* info) {
  if (GameWatch::Instance()->Mode == g_emGameMode::HardCore) {
    PlayerNews::count(g_emAchievementCountKind::KillEliteEnemyInHardCore);
  }
  Npc* killer = info ? info->get_From() : nullptr;
  if (killer && killer->get_IsRealPlayerThing() && killer->get_IsDisciple() && killer->get_Practice()->get_Gong()) {
    ChallengeMgr::Instance->RecordeEliteKill(killer->get_Practice()->get_Gong()->Name);
  }
  if (!MiscellaneousSaveMgr::Instance) return;
  DataFactory& saved = *MiscellaneousSaveMgr::Instance->DataFactory;
  saved.SetInt("KillElite", saved.GetInt("KillElite") + 1);
}

// In some seasons and worlds an animal's death is the beginning of a monster.
void NpcBodyData::considerMonster() {
  Npc* npc = owner();
  RaceDef* race = npc->get_Race();
  if (race->RaceType != g_emNpcRaceType::Animal || race->Special != 0 || race->AnimalType != 0) return;
  AffixMgr& affixes = *AffixMgr::Instance;
  auto draw = [&](float base, int interval, float add, int startDay, int& level) {
    float rate = 0;
    int reached = 0;
    affixes.GetAnimalToMonsterRateAndLevel(base, interval, add, startDay, rate, reached);
    if (!World::RandomRate(rate)) return false;
    level = std::max(level, reached);
    return true;
  };
  using Affix = g_emEffectAffixType;
  int level = -1;
  draw(affixes.GetEffectValue(Affix::AnimalToMonster),
       int(affixes.GetEffectValue(Affix::AnimalToMonsterAdditionIntervalDay)),
       affixes.GetEffectValue(Affix::AnimalToMonsterAdditionParam), 0, level);
  int card = 0;
  // The effects are drawn for even after a hit; if several come up, the last one's id gets the
  // credit.
  for (auto& [id, effect] : RuntimeVar::get_Var()->AnimalToMonster) {
    if (draw(effect->BaseRate, effect->Interval, effect->LevelAddRate, effect->StartDay, level)) card = id;
  }
  if (level < 0) return;
  npc->MakeEliteEnemyFromSelf(level);
  if (card) MutationMgr::Instance->AddCardWorkCount(g_emMutationEffectKind::AnimalToMonster, card);
}

bool NpcBodyData::CheckWaitDie() {
  // True means that Kill was called, not that the NPC is dead: a resurrection item may still save
  // it.
  if (!WaitDead || Dead) return false;
  Kill({}, {.must = true});
  return true;
}

}  // namespace Tolvaran
