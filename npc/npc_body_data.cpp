/*
 * Builds an NPC's body as a tree of parts from its definition and keeps integrity, base properties
 * and special flags in step as parts weaken, go, come back or are loaded. Damage enters at
 * BrokenPart, which lowers integrity or hands over to CutPart; that one removes the whole branch
 * and deals with death, linked parts and messages. EffectPartFunction turns changes of integrity
 * into additions to the property table, so its calls must be ordered around each change of
 * Integrity. A part with integrity 0 counts as gone and is listed in RemovedParts. Saves record
 * what wounds and losses had changed, and loading applies only the difference.
 */
#include "npc/npc_body_data.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/random/weight_random.h"
#include "core/text/format.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/damage_info.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/once_begun.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_mgr.h"
#include "practice/body_practice.h"
#include "practice/enums/body_part_kind.h"
#include "practice/npc_practice.h"
#include "save/records/sl_npc_body_data.h"
#include "story/enums/achievement_count_kind.h"
#include "story/messages/message_ids.h"
#include "things/player_news.h"

namespace Tolvaran {

using PartKind = g_emBodyPartKind;
using Flag = g_emNpcSpecailFlag;

namespace {

constexpr float Last = 0.01f;  // what remains of parts that can't be lost

// A function's place in the table of base properties.
g_emNpcBasePropertyType propertyOf(g_emHealthFunction function) {
  // The functions must follow _FUNCTIONBEGIN in the same order as in g_emHealthFunction: the
  // function with value 2 lands two places after it.
  return g_emNpcBasePropertyType(int(g_emNpcBasePropertyType::_FUNCTIONBEGIN) + int(function));
}

// What wounds and lost parts have changed: pain, and what the body can do. Groups of parts keep their own account.
using Burden = Dict<int, float>;
// A share of 0.4 of a function worth 0.5 counts as -0.2. Grouped functions are skipped because
// their capped accounts are saved apart, as Groups.
void addLoss(Burden& sums, NpcBodyPart* part, float share) {
  for (auto& function : part->def->Function)
    if (function->Group.empty()) sums[int(propertyOf(function->Kind))] -= share * function->Value;
}
void addWound(Burden& sums, const NpcBodyData& body, NpcDamage* wound) {
  if (body.RemovedParts.Contains(wound->Part)) return;  // it went with the part
  sums[int(g_emNpcBasePropertyType::Pain)] += wound->def->Pain * wound->lastpvalue;
  addLoss(sums, wound->Part, wound->lastuvalue);
}
Burden burdenOf(const NpcBodyData& body) {
  auto sums = Burden::make();
  sums[int(g_emNpcBasePropertyType::Pain)] = 0;
  for (auto& [id, wound] : body.m_DamageID) addWound(sums, body, wound);
  for (auto& part : body.RemovedParts) addLoss(sums, part, 1);
  return sums;
}

Burden burdenOf(const NpcBodyData& body, NpcDamage* wound) {
  auto sums = Burden::make();
  addWound(sums, body, wound);
  return sums;
}

// Counts by the same rule as the flag: RemovePart takes back one for each valid magic wound on a
// part that goes.
int magicWoundsOf(const NpcBodyData& body) {
  int count = 0;
  for (auto& [id, wound] : body.m_DamageID) count += wound->isMagic() && !body.RemovedParts.Contains(wound->Part);
  return count;
}

// Wounds and bodies may be defined otherwise since the game was saved, or their mod be gone. What they take back when
// they heal is what they have changed from now on.
void changeBurden(const NpcBodyData& body, const Burden& former, const Burden& now) {
  // Differences this small are float rounding and would otherwise pile up as additions with each
  // load.
  constexpr float Least = 1e-4f;
  // Walks the enum as a range, so the kinds that wounds can change must lie between Pain and
  // Feeling. With a former pain of 0.3 and 0.5 now, 0.2 is added.
  for (int kind = int(g_emNpcBasePropertyType::Pain); kind <= int(g_emNpcBasePropertyType::Feeling); ++kind) {
    const float more = now.get(kind) - former.get(kind);
    if (std::abs(more) > Least) body.Mgr->BaseData->AddAddion(g_emNpcBasePropertyType(kind), more);
  }
}
void changeBurden(const NpcBodyData& body, const SL_NpcBodyData& former) {
  changeBurden(body, former.Burden, burdenOf(body));
  // The difference may be negative, which lowers the flag's count.
  if (const int more = magicWoundsOf(body) - former.MagicWounds)
    body.Mgr->me->AddSpecialFlag(Flag::FLAG_MAGICDAMAGE, more);
}

// The same for what scripts change when the game begins
void followScripts(NpcBodyData* data) {
  // Each wound is measured now, before the scripts act, so that the later measure shows just what
  // they changed.
  std::vector<std::pair<Ref<NpcDamage>, Burden>> wounds;
  for (auto& [id, wound] : data->m_DamageID)
    if (!data->RemovedParts.Contains(wound->Part)) wounds.emplace_back(wound, burdenOf(*data, wound));
  if (wounds.empty()) return;
  // Captures by value, since it may run after this function has returned.
  OnceBegun::act([wounds, body = Ref(data)] {
    if (body->Mgr->BodyData != body) return;  // he has come back from a journey with another
    for (auto& [wound, former] : wounds)
      if (body->GetDamage(wound->ID) == wound && !body->RemovedParts.Contains(wound->Part))
        changeBurden(*body, former, burdenOf(*body, wound));
  });
}

// Asked on both loss and return, so that the view is told of the same parts each time.
bool changesLooks(const Str& part) {
  constexpr std::string_view Seen[] = {GameDefine::BODYPART_LEFTTHAND,    GameDefine::BODYPART_RIGHTHAND,
                                       GameDefine::BODYPART_RIGHTHANDARM, GameDefine::BODYPART_LEFTTHANDARM,
                                       GameDefine::BODYPART_LEFTFOOT,     GameDefine::BODYPART_RIGHTFOOT};
  return std::find(std::begin(Seen), std::end(Seen), part.sv()) != std::end(Seen);
}

}  // namespace

// Worked out once and kept; a negative Weight means not yet. Rates multiply down the tree: a Rate
// of 0.5 under a parent weighing 0.4 gives 0.2. The root has no def, so the topmost parts start
// from 1.
float NpcBodyPart::GetWeight() {
  if (!def) return 0;
  if (Weight < 0) Weight = def->Rate * (Parent && Parent->def ? Parent->GetWeight() : 1);
  return Weight;
}

// The manager must already know its NPC, because build stores the owner in each part. An unknown
// body name leaves an empty root and no parts.
NpcBodyData::NpcBodyData(NpcPropertyMgr* mgr, const Str& bodyname) : Mgr(mgr) {
  BodyDef* body = NpcMgr::Instance->GetBodyDef(bodyname);
  BodyRoot = new NpcBodyPart;
  if (!body) return;
  for (auto& group : body->Groups) {
    GException::G_Assert(!m_mapGroups.ContainsKey(group->Name), "a body names a group twice: " + group->Name.str());
    auto data = make<PartGroupData>();
    data->MaxValue = group->MaxValue;
    m_mapGroups[group->Name] = data;
  }
  if (body->Part) {
    // The definition's top entry gets no part of its own; its children hang directly from
    // BodyRoot.
    for (auto& def : body->Part->Parts) build(BodyRoot, def);
  }
  for (auto& [name, part] : m_mapName2Part) m_mapKindWeight[int(part->def->Kind)] += part->GetWeight();
}

void NpcBodyData::build(NpcBodyPart* parent, BodyPartDef* def) {
  auto part = make<NpcBodyPart>();
  part->def = def;
  part->Owner = owner();
  part->Parent = parent;
  // A Virtual part is the Root of itself and of what lies below it, down to the next Virtual part.
  part->Root = def->Kind == PartKind::Virtual ? part : parent->Root;
  part->Integrity = 1;
  m_mapName2Part[def->Name] = part;
  m_mapKind2Part[int(def->Kind)].Add(part);
  for (auto& child : def->Parts) build(part, child);
  parent->Child.Add(part);
}

Npc* NpcBodyData::owner() const { return Mgr->me; }
bool NpcBodyData::isBodyCultivator() const { return owner()->get_GongKind() == g_emGongKind::Body; }
// BrokenPart and CutPart return at once for such a part.
bool NpcBodyData::untouchable(NpcBodyPart* part) const {
  return part->def->Name == GameDefine::BODYPART_GENITALS && owner()->get_Sex() == g_emNpcSex::Female;
}

// A name this body does not have counts as not broken.
bool NpcBodyData::PartIsBroken(const Str& name) const {
  NpcBodyPart* part = GetPart(name);
  return part && part->Integrity <= 0;
}
bool NpcBodyData::PartCantLost(NpcBodyPart* part) const {
  if (!part->def) return false;
  if (part->def->Kind == PartKind::Flesh || part->def->Kind == PartKind::Meridian) return true;
  return part->def->Deadly > 0 && isBodyCultivator();
}

// Draws by weight among parts that are still there. Any leaves out Virtual parts, which can be
// drawn only by asking for that kind.
NpcBodyPart* NpcBodyData::RandomPart(PartKind kind) {
  auto there = [](auto& part) { return part->Integrity != 0; };
  auto weight = [](auto& part) { return part->GetWeight(); };
  if (kind == PartKind::Any) {
    auto real = [&](auto& part) { return part->def->Kind != PartKind::Virtual && there(part); };
    return WeightRander::Random(m_mapName2Part, real, 0, weight);
  }
  if (!m_mapKindWeight.ContainsKey(int(kind))) return nullptr;
  return WeightRander::Random(m_mapKind2Part.get(int(kind)), there, 0, weight);
}

// --- Losing and healing ---

void NpcBodyData::BrokenPart(const Str& name, float v) { BrokenPart(GetPart(name), v); }

// A positive v weakens the part and a negative one heals it, up to 1. A loss that would reach 0
// cuts the part off, unless it is of a kind that stays.
void NpcBodyData::BrokenPart(NpcBodyPart* part, float v, bool makemood, NpcDamage* damage) {
  // A v of 0 must stop here, because EffectPartFunction takes 0 to mean everything the part still
  // has.
  if (!part || v == 0 || untouchable(part)) return;
  PartIntegrityChange(part->def->Name);
  float left = part->Integrity - v;
  bool stays = isBodyCultivator() || part->def->Kind == PartKind::Flesh || part->def->Kind == PartKind::Meridian;
  // Flesh at 0.3 that loses 0.5 would be at -0.2 and is held at 0.01 instead.
  if (left <= 0 && stays) left = Last;
  // Integrity is deliberately still the old value here: RemovePart takes away the functions that
  // the part still has, and would do nothing if it found 0.
  if (left <= 0) return CutPart(part, makemood, damage);
  part->Integrity = std::min(left, 1.f);
  EffectPartFunction(part, v);
}

void NpcBodyData::PartIntegrityChange(const Str& name) {
  if (Mgr->Practice && Mgr->Practice->BodyPracticeData) Mgr->Practice->BodyPracticeData->PartIntegrityChange(name);
}

// A positive v is a loss, a negative one a gain, and 0 stands for all the integrity left. A part
// at 0 is ignored, so callers must act before setting it to 0 and after raising it from 0.
void NpcBodyData::EffectPartFunction(NpcBodyPart* part, float v) {
  if (part->Integrity == 0) return;
  for (auto& function : part->def->Function) {
    float lost = (v != 0 ? v : part->Integrity) * function->Value;
    float change = -lost;
    if (!function->Group.empty()) {
      PartGroupData* group = m_mapGroups.get(function->Group);
      GException::G_Assert(group, function->Group);
      float& mine = group->PartValue[part->def->Name];
      // The group's Value is the loss counted so far and stops at MaxValue. With a MaxValue of 0.5
      // and 0.4 counted, a further loss of 0.3 changes the property by only -0.1.
      if (lost > 0) {
        change = -std::min(lost, group->MaxValue - group->Value);
      } else {
        // Starts at minus its own share because the loop adds that share back in, which leaves the
        // sum of the other parts.
        float others = -mine;
        for (auto& [name, value] : group->PartValue) others += value;
        // Nothing returns while the other parts alone account for the counted loss. With 0.5
        // counted and another part at 0.6, healing this one gives 0; otherwise at most the counted
        // loss comes back.
        change = others >= group->Value ? 0 : std::min(-lost, group->Value);
      }
      // The part's own entry keeps the full loss, even beyond the cap, so that healing can tell
      // how much the others still account for.
      mine += lost;
      group->Value -= change;
    }
    Mgr->BaseData->AddAddion(propertyOf(function->Kind), change);
  }
}

void NpcBodyData::CutPart(const Str& name, bool mood, NpcDamage* damage) { CutPart(GetPart(name), mood, damage); }

void NpcBodyData::CutPart(NpcBodyPart* part, bool makemood, NpcDamage* damage) {
  // The test for removed parts also ends the recursion when two parts link to each other, as
  // RemovePart lists a part before its links are followed.
  if (!part || untouchable(part) || RemovedParts.Contains(part)) return;
  Npc* npc = owner();
  BodyPartDef* def = part->def;
  if (npc->get_IsPlayerThing()) PlayerNews::check(g_emAchievementCountKind::PartBroken, 1, def->Name);
  RemovePart(part);
  PartIntegrityChange(def->Name);
  if (makemood && npc->AtG) {
    if (npc->get_IsPlayerThing() && !npc->get_IsDeath()) PlayerNews::message(MessageId::BodyPartLost, npc);
    npc->AddMood("Health3", def->DisplayName);
  }
  // Without a damage the cause is empty and nobody is named. A body that is already Dead is not
  // killed again when a linked deadly part follows.
  if (def->Deadly > 0 && !Dead) Kill(causeOf(damage), {.by = damage ? damage->Info.get() : nullptr});
  if (part->Integrity > 0) return;  // given back by what its owner wore
  for (auto& linked : def->Links) CutPart(linked, makemood, damage);
  npc->raise(g_emEvent::BodyPartBeCut, {def->Name});
  // A silent cut ends here, so it brings neither the wound to the whole body nor the change of
  // looks.
  if (!makemood) return;

  float most = def->Kind == PartKind::Bone    ? 0.3f
               : def->Kind == PartKind::Flesh ? 0.2f
               : def->Kind == PartKind::Organ ? 0.5f
                                              : 0;
  // Passes mood as false, since the loss has its own mood above.
  AddDamage("TheWholeBody", "Wound", 1,
            {.mood = false, .most = most, .from = formatText(TFMgr::Get("失去{0}"), def->DisplayName)});
  if (changesLooks(def->Name)) npc->raise(g_emEvent::UpdateNpcView, {def->Name, -1});
}

// The texts are translation keys with two places, or three when the damage names its source;
// translations must keep the same places.
Str NpcBodyData::causeOf(NpcDamage* damage) const {
  if (!damage) return {};
  Str part = damage->Part ? damage->Part->def->DisplayName : Str("");
  if (damage->From.empty()) return formatText(TFMgr::Get("{0}导致{1}被破坏"), damage->def->DisplayName, part);
  return formatText(TFMgr::Get("{0}带来的{1}导致{2}被破坏"), damage->From, damage->def->DisplayName, part);
}

// The wounds stay in the part's list and in m_DamageID after this, which is why code that sums
// wounds must first ask whether their part is removed.
void NpcBodyData::RemovePart(NpcBodyPart* part) {
  // Keeps a part that went earlier from being charged a second time when its parent goes.
  if (part->Integrity == 0) return;
  for (auto& damage : part->Damages) {
    if (damage->def->Pain != 0) {
      Mgr->BaseData->AddAddion(g_emNpcBasePropertyType::Pain, -damage->def->Pain * damage->lastpvalue);
    }
    if (damage->IsVaild && damage->isMagic()) owner()->SubSpecialFlag(Flag::FLAG_MAGICDAMAGE);
  }
  // Must come before Integrity is set to 0, as it takes away what is left: a part at 0.3 loses 0.3
  // of each function, the rest having gone with earlier damage.
  EffectPartFunction(part, 0);
  part->Integrity = 0;
  PartIntegrityChange(part->def->Name);
  RemovedParts.Add(part);
  DamageParts.Remove(part);
  // The branch goes with the part, but links, mood and death are handled by CutPart only for the
  // part it was called on.
  for (auto& child : part->Child) RemovePart(child);
  markLoss(part, true);
}

// Hands, legs and eyes that are gone show in how the NPC moves and works.
void NpcBodyData::markLoss(NpcBodyPart* part, bool lost) {
  Npc* npc = owner();
  const Str& name = part->def->Name;
  // Hands and eyes are counted: losing both hands adds 1 twice, and getting one back adds -1.
  int count = lost ? 1 : -1;
  if (name == GameDefine::BODYPART_RIGHTHAND) {
    if (lost) {
      npc->SetSpecialFlag(Flag::FLAG_LEFTHANDED, 1);
    } else {
      npc->SubSpecialFlag(Flag::FLAG_LEFTHANDED);
    }
  }
  if (name == GameDefine::BODYPART_RIGHTHAND || name == GameDefine::BODYPART_LEFTTHAND)
    npc->AddSpecialFlag(Flag::LostHand, count);
  if (name == GameDefine::BODYPART_LEFTFOOT || name == GameDefine::BODYPART_RIGHTFOOT) {
    if (lost) {
      npc->SetSpecialFlag(Flag::FLAG_LAME, 1);
    } else {
      npc->SubSpecialFlag(Flag::FLAG_LAME);
    }
  }
  if (name == GameDefine::BODYPART_LEFTEYE || name == GameDefine::BODYPART_RIGHTEYE)
    npc->AddSpecialFlag(Flag::LostEye, count);
  if (name == GameDefine::BODYPART_GENITALS && npc->get_Sex() == g_emNpcSex::Male) {
    npc->AddSpecialFlag(Flag::FLAG_OPPOSITESEXANI_M, count);
  }
}

void NpcBodyData::RevivePart(NpcBodyPart* part) {
  GException::G_Assert(part && part->def, "no part to revive");
  // Ends the recursion through links and children, since a revived part is set to 1 before they
  // are followed.
  if (part->Integrity == 1) return;
  part->Integrity = 1;
  PartIntegrityChange(part->def->Name);
  // Gives back each function in full, and has to follow the line that sets Integrity because a
  // part at 0 is ignored.
  EffectPartFunction(part, -1);
  RemovedParts.Remove(part);
  DamageParts.Remove(part);
  for (auto& damage : part->Damages) {
    // For a removed part, RemovePart has already taken back the pain and the magic flag, so the
    // wounds are just dropped.
    m_DamageID.Remove(damage->ID);
    damage->IsVaild = false;
  }
  part->Damages.Clear();
  for (auto& linked : part->def->Links) RevivePart(linked);
  for (auto& child : part->Child) RevivePart(child);
  markLoss(part, false);
  if (changesLooks(part->def->Name)) owner()->raise(g_emEvent::UpdateNpcView, {part->def->Name, 1});
}

// Searches only the removed parts, so a part that is merely wounded gives null and stays as it is.
NpcBodyPart* NpcBodyData::RevivePart(const Str& name) {
  NpcBodyPart* part = RemovedParts.Find([&](auto& removed) { return removed->def->Name == name; });
  if (!part) return nullptr;
  RevivePart(part);
  owner()->raise(g_emEvent::NpcHealthChanged);
  return part;
}

void NpcBodyData::BuildBody() {
  // Gathered first because RevivePart takes entries out of RemovedParts. Only the top of each lost
  // branch is kept: with a hand and its fingers gone, reviving the hand brings back the fingers. A
  // Meridian does not count as a top but returns with its parent.
  std::vector<NpcBodyPart*> tops;
  for (auto& part : RemovedParts) {
    if (part->def->Kind != PartKind::Meridian && !RemovedParts.Contains(part->Parent)) tops.push_back(part);
  }
  for (NpcBodyPart* part : tops) RevivePart(part);
  if (!tops.empty()) owner()->AddMood("BuildBody");
}

void NpcBodyData::Revive2PuppetBody() {
  // Works on a copy, since reviving changes the list being walked.
  for (auto& part : RemovedParts.copy()) {
    if (part->def->Deadly >= 1) RevivePart(part);
  }
  Dead = false;
}

void NpcBodyData::Resurrection() {
  BuildBody();
  HealthValue = 0.8f;
  Dead = false;
}

void NpcBodyData::BeOverride(NpcPropertyMgr* mgr) {
  Mgr = mgr;
  // Each part holds its own pointer to the NPC, which would otherwise still name the former one.
  for (auto& [name, part] : m_mapName2Part) part->Owner = mgr->me;
}

// --- Saving ---

void NpcBodyData::GetSaveData(SL_NpcPropertyMgr* data) {
  Ref<SL_NpcBodyData> record = new SL_NpcBodyData;
  record->DID = sDamageID;
  record->Groups = m_mapGroups;
  record->HealthValue = HealthValue;
  record->Dying = Dying;
  record->Dead = Dead;
  record->WaitDead = WaitDead;
  record->Elixirs = m_mapElixirs;
  for (auto& part : RemovedParts)
    if (part && part->def) record->RemoveParts.Add(part->def->Name);
  // Losses and wounds whose part the present body lacks are written back unchanged, so they take
  // hold again if the part returns.
  record->RemoveParts.AddRange(restingLosses_);
  record->Damages = m_DamageID.Values();
  record->Damages.AddRange(restingWounds_);
  if (!record->Damages.empty() || !record->RemoveParts.empty()) {
    // Resting wounds are not counted here, as they change nothing while their part is missing.
    record->Burden = burdenOf(*this);
    record->MagicWounds = magicWoundsOf(*this);
  }
  data->BodyData = record;
}

void NpcBodyData::AfterLoad(SL_NpcPropertyMgr* data) {
  SL_NpcBodyData* record = data ? data->BodyData.get() : nullptr;
  // Without a record the NPC is loaded as dead.
  if (!record) {
    Dying = Dead = true;
    return;
  }
  sDamageID = record->DID;
  for (auto& [name, group] : record->Groups) m_mapGroups[name] = group;  // the body may have got more since
  Dead = record->Dead;
  WaitDead = record->WaitDead;
  Dying = record->Dying;
  HealthValue = record->HealthValue;
  m_mapElixirs = record->Elixirs ? record->Elixirs : Dict<Str, Ref<ElixirTreatTreatData>>::make();
  for (auto& damage : record->Damages) {
    NpcBodyPart* part = GetPart(damage->PartName);
    if (!part) {
      restingWounds_.Add(damage);
      continue;
    }
    damage->Part = part;
    m_DamageID[damage->ID] = damage;
    part->Damages.Add(damage);
    if (!DamageParts.Contains(part)) DamageParts.Add(part);
    // Integrity is not saved but worked out from the wounds: two of 0.4 and 0.3 leave 0.3. The
    // properties are not touched here, because they are corrected as a whole below.
    part->Integrity -= damage->lastuvalue;
    if (part->Integrity <= 0 && (PartCantLost(part) || isBodyCultivator())) part->Integrity = Last;
  }
  // Comes after the wounds, so that a lost part ends at 0 and leaves DamageParts whatever wounds
  // it had.
  for (auto& name : record->RemoveParts) {
    NpcBodyPart* part = GetPart(name);
    if (!part) {
      restingLosses_.Add(name);
      continue;
    }
    part->Integrity = 0;
    RemovedParts.Add(part);
    DamageParts.Remove(part);
  }
  // Needs the wounds and losses in place to compare. What a now resting wound had changed is
  // missing from the new sum and so is taken back.
  if (record->Burden) changeBurden(*this, *record);
  // Comes last, so that its measures start from the corrected state and hold only what scripts
  // change later.
  followScripts(this);
}

}  // namespace Tolvaran

#include "npc/npc_body_data.inc"
