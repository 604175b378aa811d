// Wounds, illnesses and poisons: how they come, change and go, and the elixirs against them.
#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "fight/damage_info.h"
#include "game/enums/burying_point_type.h"
#include "game/enums/event.h"
#include "game/game_main.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "npc/enums/damage_lable.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "practice/enums/body_part_kind.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "things/player_news.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

namespace {

// The bar for both wound progress and wound value in UpdateDamageP. Steps below it aren't lost,
// because the last applied figure stays put until the difference has grown past it.
constexpr float Noticeable = 0.01f;  // smaller changes are gathered

// Goes on from "somebody is hurt".
Str tellCause(const NpcDamage& wound, const Npc* hurt) {
  // A wound without Info, or one that the hurt NPC dealt to itself, names no attacker and is told
  // by its kind and body part instead.
  Npc* by = wound.Info ? wound.Info->get_From() : nullptr;
  if (by && by != hurt) {
    const bool nameless = by->GetName() == by->get_Race()->DisplayName;  // "by a wolf", but "by Lin Qing"
    return formatText(TFMgr::Get(nameless ? "（被{0}所伤）" : "（为{0}所伤）"), by->GetName());
  }
  const Str &what = wound.def->DisplayName, &where = wound.Part->def->DisplayName;
  // From names a source other than an attacker. Without it the text holds just the wound and the
  // part.
  if (!wound.From.empty()) return formatText(TFMgr::Get("（{0}：{1}，{2}）"), wound.From, what, where);
  return formatText(TFMgr::Get("（{0}，{1}）"), what, where);
}

}  // namespace

// Both bounds are markers and don't count as magic themselves, so a new magic label has to stand
// between them in the enum.
bool NpcDamage::isMagic() const {
  return def->Lable > g_emDamageLable::_MagicDamageBegin && def->Lable < g_emDamageLable::_MagicDamageEnd;
}

// Runs in a straight line from least to most along the progress. A bound of 0 or less on the wound
// means "take the one of the definition". With bounds 0.2 and 0.6, progress 0.5 gives 0.2 + 0.4 *
// 0.5 = 0.4. The clamp keeps a progress outside 0 to 1 from leaving the range.
float NpcDamage::GetValue() const {
  float least = ValueMin > 0 ? ValueMin : def->ValueMin;
  float most = ValueMax > 0 ? ValueMax : def->ValueMax;
  return least + (most - least) * std::clamp(GetProgress(), 0.f, 1.f);
}

// The braces fill Blow by position, so its members must keep the order mood, fight, least, most,
// by. An unknown part name needs no check here if GetPart answers null, as the main overload
// refuses a null part.
NpcDamage* NpcBodyData::AddDamage(const Str& partname, const Str& name, float p, bool makemood, bool fight,
                                  float damagefixmin, float damagefixmix, DamageInfo* info) {
  return AddDamage(GetPart(partname), name, p, {makemood, fight, damagefixmin, damagefixmix, info});
}

NpcDamage* NpcBodyData::AddDamage(NpcBodyPart* part, const Str& name, float p, bool makemood, bool fight,
                                  float damagefixmin, float damagefixmix, DamageInfo* info) {
  return AddDamage(part, name, p, {makemood, fight, damagefixmin, damagefixmix, info});
}

// The overloads above and RandomDamage end here. Refusals come first and change nothing. Then the
// wound is built, put on its part and its effects applied, and only after that does it get an ID
// and become known to the searches. Callers must expect null, both for a refusal and for a wound
// that ended while it was being dealt.
NpcDamage* NpcBodyData::AddDamage(NpcBodyPart* part, const Str& name, float p, const Blow& blow) {
  Npc* npc = owner();
  if (!part || part->Integrity == 0 || RemovedParts.Contains(part) || untouchable(part)) return nullptr;
  if (npc->IsGod || npc->get_IsLingShou() || npc->HasSpecialFlag(Flag::FLAG_GODMODE) ||
      npc->HasSpecialFlag(Flag::FLAG_NODAMAGE)) {
    return nullptr;
  }
  NpcDamageDef* def = NpcMgr::Instance->GetDamageDef(name);
  GException::G_Assert(def, name);
  // Limits wounds of the same definition on this one part. With a PartMaxCount of 2 the third is
  // refused; 0 means no limit.
  if (def->PartMaxCount > 0) {
    int same = 0;
    for (auto& other : part->Damages) same += other->def == def;
    if (same >= def->PartMaxCount) return nullptr;
  }
  // AllGod doesn't refuse the wound, it only starts it at progress 0. A ValueMin above 0 still
  // gives it a value.
  p = GameMain::Instance->AllGod ? 0 : std::clamp(p, 0.f, 1.f);
  float most = blow.most;
  // Neither progress nor top value may reach 1 here. A most of 0 is replaced as well, since
  // GetValue would otherwise fall back to the definition's ValueMax, which may be higher.
  if (isBodyCultivator()) {
    p = std::min(p, 0.99f);
    if (most > 0.99f || most == 0) most = 0.99f;
  }
  if (npc->get_IsRealPlayerThing() && (name == "Toothache" || name == "Hemorrhoids" || name == "ForgLick")) {
    GameWatch::Instance()->BuryingPoint(BuryingPointType::Damge, name);
  }

  auto damage = make<NpcDamage>();
  damage->IsVaild = true;
  damage->def = def;
  damage->Part = part;
  damage->Progress = p;
  damage->PartName = part->def->Name;
  damage->ValueMax = most;
  damage->ValueMin = blow.least;
  // These two hold what has been applied to the body so far. UpdateDamageP applies only the
  // difference from them, and RemoveDamage takes back exactly that much, so they have to change
  // together with the effects. GetValue reads def, Progress and both bounds, which is why those
  // are set before.
  damage->lastuvalue = damage->GetValue();
  damage->lastpvalue = damage->GetProgress();
  damage->Info = blow.by;
  damage->From = blow.from;
  part->Damages.Add(damage);
  if (def->Pain != 0) Mgr->BaseData->AddAddion(g_emNpcBasePropertyType::Pain, def->Pain * damage->lastpvalue);
  if (damage->isMagic()) npc->AddSpecialFlag(Flag::FLAG_MAGICDAMAGE);  // a part that is cut off takes it back
  if (damage->lastuvalue != 0) BrokenPart(part, damage->lastuvalue, blow.mood, damage);
  if (!damage->IsVaild) return nullptr;  // it killed, and went with the revival
  // BrokenPart may have changed the Integrity, so it is read again. A part that is down to 0 isn't
  // listed, and one with several wounds is listed once.
  if (part->Integrity != 0 && !DamageParts.Contains(part)) DamageParts.Add(part);
  if (blow.mood && npc->AtG) {
    if (npc->get_IsPlayerThing() && !npc->get_IsDeath())
      PlayerNews::message(MessageId::Hurt, npc, tellCause(*damage, npc));
    npc->AddMood("Health1");
  }
  // Equipment is assigned to the root part, so that one tells which piece suffers. The wear is
  // progress times the weight of the part that was hit: 0.5 on a part of weight 0.2 costs 0.1.
  if (blow.fight && npc->get_IsSmartRace() && part->Root && part->Root->def->EquipType != g_emEquipType::None) {
    npc->Equip->DamageBroken(part->Root->def->EquipType, p * part->GetWeight());
  }
  // From here on the wound can be found by ID and by the searches below. The listeners of
  // NpcHealthChanged are told afterwards, so they already see it.
  damage->ID = sDamageID++;
  m_DamageID[damage->ID] = damage;
  npc->raise(g_emEvent::NpcHealthChanged);
  // The event is triggered only if the explorer could really be called back.
  if (npc->HasSpecialFlag(Flag::FLAG_EXPLORESTAY) && PlacesMgr::Instance->CallBackNpc(npc)) {
    GameEventMgr::Instance->TriggerEvent(EventId::HomeWithAWound, npc);
  }
  if (blow.by) blow.by->RecordBossDamage(npc, damage->lastuvalue, true);
  if (MutationMgr::Instance) MutationMgr::Instance->TryCheckMutationDamage(npc, damage);
  return damage;
}

// Only the attacker is given; mood, fight and the bounds keep the defaults of Blow.
NpcDamage* NpcBodyData::RandomDamage(float damage, const Str& damagename, g_emBodyPartKind kind, DamageInfo* info) {
  return AddDamage(RandomPart(kind), damagename, damage, {.by = info});
}

// --- Looking for wounds; those on lost parts count, too ---

List<Ref<NpcDamage>> NpcBodyData::FindDamage(const Str& dmg) const {
  List<Ref<NpcDamage>> found;
  for (auto& [id, damage] : m_DamageID) {
    if (damage->def->Name == dmg) found.Add(damage);
  }
  return found;
}
// Gathers all matches just to learn whether there are some, while the overload for labels stops at
// the first.
bool NpcBodyData::HasDamage(const Str& dmg) const { return bool(FindDamage(dmg)); }
bool NpcBodyData::HasDamage(g_emDamageLable damageLable) const {
  for (auto& [id, damage] : m_DamageID) {
    if (damage->def->Lable == damageLable) return true;
  }
  return false;
}
List<Ref<NpcDamage>> NpcBodyData::FindMagicDamage() const {
  List<Ref<NpcDamage>> found;
  for (auto& [id, damage] : m_DamageID) {
    if (damage->isMagic()) found.Add(damage);
  }
  return found;
}
NpcDamage* NpcBodyData::GetRandomDamage() const {
  if (m_DamageID.empty()) return nullptr;
  return m_DamageID.Values()[World::RandomRange(0, m_DamageID.Count())];
}
// Picks the wound with the smallest TreatDuration on the wanted kinds of parts, or null if there
// is none. The comparison is strict, so of several equal ones the first in the map wins: 30, 10,
// 10 gives the first 10. Any among the kinds lifts the restriction.
NpcDamage* NpcBodyData::GetTreatDamage(const List<g_emBodyPartKind>& kinds) const {
  NpcDamage* best = nullptr;
  bool any = kinds.Contains(g_emBodyPartKind::Any);
  for (auto& [id, damage] : m_DamageID) {
    if (!any && !kinds.Contains(damage->Part->def->Kind)) continue;
    if (!best || damage->TreatDuration < best->TreatDuration) best = damage;
  }
  return best;
}

// --- Change and end ---

void NpcBodyData::UpdateDamageP(NpcDamage* damage, float p) {
  damage->Progress = p;
  // Pain follows the progress in steps. Taking GetProgress as equal to p, going from 0.500 to
  // 0.506 changes nothing yet, and going on to 0.512 adds pain for the whole 0.012.
  if (std::abs(p - damage->lastpvalue) > Noticeable) {
    if (damage->def->Pain != 0) {
      Mgr->BaseData->AddAddion(g_emNpcBasePropertyType::Pain,
                               damage->def->Pain * (damage->GetProgress() - damage->lastpvalue));
    }
    damage->lastpvalue = damage->GetProgress();
  }
  // The value has a bar of its own, since the same progress can move it less. With bounds 0.1 and
  // 0.3, a progress of 0.04 more shifts the value by only 0.008, so the pain changes while the
  // part waits.
  float v = damage->GetValue(), before = damage->lastuvalue;
  if (std::abs(before - v) <= Noticeable) return;
  damage->lastuvalue = v;
  // Passes on the change and not the new value: above 0 the wound got worse, below 0 it healed.
  // Only a wound that got worse goes into lastdamages.
  BrokenPart(damage->Part, v - before, true, damage);
  if (v > before) lastdamages.Add(damage);
}

void NpcBodyData::RemoveDamage(NpcDamage* damage) {
  // The part's list and the map both let go of the wound below. This reference keeps it alive
  // until the end of the method.
  Ref<NpcDamage> kept = damage;
  NpcBodyPart* part = damage->Part;
  GException::G_Assert(part && part->Damages.Contains(damage), "the damage is on no part");
  const bool lost = RemovedParts.Contains(part);  // it took what its wounds did along
  // Takes back the pain by lastpvalue and not by the present progress, which may have moved by
  // less than the bar without being applied.
  if (!lost && damage->def->Pain != 0) {
    Mgr->BaseData->AddAddion(g_emNpcBasePropertyType::Pain, -damage->def->Pain * damage->lastpvalue);
  }
  part->Damages.Remove(damage);
  if (part->Damages.empty()) DamageParts.Remove(part);
  // Cleared before BrokenPart runs, so whoever looks at the wound from then on, such as AddDamage
  // after its own BrokenPart, can tell that it has ended.
  damage->IsVaild = false;
  m_DamageID.Remove(damage->ID);
  // The negative value gives the part back what the wound had cost it. The wound is off the part
  // and out of the map by then.
  if (!lost && damage->lastuvalue != 0) BrokenPart(part, -damage->lastuvalue, true, damage);
  if (!lost && damage->isMagic()) owner()->SubSpecialFlag(Flag::FLAG_MAGICDAMAGE);
  owner()->raise(g_emEvent::NpcHealthChanged);
}
// An unknown ID or a wound that has already ended is passed over, so asking twice does no harm.
void NpcBodyData::RemoveDamage(int id) {
  NpcDamage* damage = GetDamage(id);
  if (damage && damage->IsVaild) RemoveDamage(damage);
}
void NpcBodyData::RemoveAllDamange() {
  for (auto& damage : m_DamageID.Values()) {
    // Ending one wound has effects on the body, so each is asked again whether it still counts
    // before it is removed.
    if (damage->IsVaild) RemoveDamage(damage);
  }
}

// --- Elixirs ---

void NpcBodyData::AddElixir(ThingDef* def, float elixir) {
  // A thing without Item data and one without Elixir data are treated alike: both throw.
  ElixirData* data = def->Item ? def->Item->Elixir.get() : nullptr;
  if (!data) throw std::invalid_argument(def->Name.str() + " is no elixir");
  // The amount scales the strength only; the duration stays that of the definition.
  addElixir(def->Name, def->get_ThingName(), data->RecoveryLable, data->RecoveryValue * elixir, data->RecoveryDuration);
}
void NpcBodyData::AddElixir(const Str& thingName, const Str& RecoveryLable, float RecoveryValue, float RecoveryDuration,
                            float elixir) {
  List<Str> names;
  for (std::string_view label : splitText(RecoveryLable, ",")) names.Add(label);
  // The suffix makes a key of its own, apart from the plain definition name that the other
  // overload uses.
  addElixir(thingName + "_Elixir", thingName, ArrayToList(names), RecoveryValue * elixir, RecoveryDuration);
}
List<g_emDamageLable> NpcBodyData::ArrayToList(const List<Str>& strarray) {
  auto labels = List<g_emDamageLable>::make();
  for (auto& name : strarray) labels.Add(GameUlt::String2Enum<g_emDamageLable>(name));
  return labels;
}

// One entry per key. The first dose settles labels and strength, and a later one only sets the
// duration anew without adding to it: a dose of 2 days taken with 1 day left gives 2 days, not 3.
// A stronger second dose under the same key doesn't raise the Value.
void NpcBodyData::addElixir(const Str& key, const Str& name, const List<g_emDamageLable>& labels, float value,
                            float days) {
  auto& treatment = m_mapElixirs[key];
  if (!treatment) {
    treatment = new ElixirTreatTreatData;
    treatment->Lables = labels;
    treatment->Value = value;
  }
  treatment->Duration = days * DaySeconds;
  // If no sign could be added, the treatment still works and its Modifier stays as it was.
  if (ModifierBase* sign = showMedicine(name, treatment->Duration)) treatment->Modifier = sign->ID;
}

// All medicines share one modifier definition and are told apart by Name. A repeated dose
// therefore finds its own sign and renews it, while another medicine gets a second one. The name
// must be the same from dose to dose.
ModifierBase* NpcBodyData::showMedicine(const Str& name, float seconds) {
  constexpr const char* Sign = "Sys_DrugTime";
  ModifierBase* sign = Mgr->FindModifier(Sign, [&](ModifierBase* m) { return m->IsVaild && m->Name == name; });
  if (sign)
    sign->UpdateTime();
  else
    sign = Mgr->AddModifier(Sign);
  if (!sign) return nullptr;
  sign->Name = name;
  sign->Desc = formatText(TFMgr::Get("{0}正在发挥药效"), name);
  sign->Duration = seconds;
  return sign;
}

}  // namespace Tolvaran
