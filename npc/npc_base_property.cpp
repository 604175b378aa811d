/*
 * Works out a person's properties from a base, flat and proportional additions and an optional
 * overwrite. Edits pass through change(), which stores the new sum and drops the cached results;
 * reads pass through GetValue() and workOut(), which add the limits and the effects of face, pain
 * and Consciousness. Four properties are cached, and strain() is compared on each such read
 * because tolerance of pain can change without any edit here.
 */
#include "npc/npc_base_property.h"

#include "core/text/format.h"
#include "core/text/name_hash.h"
#include "defs/enums/npc_base_property_type.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/property_mgr.h"

namespace Tolvaran {

using BaseKind = g_emNpcBasePropertyType;

namespace {

bool isFiveBase(BaseKind t) { return int(t) >= int(BaseKind::Perception) && int(t) <= int(BaseKind::Luck); }

}  // namespace

// An overwrite beats even a base passed in. Base 5, addv 1, addp 0.2 and addv2 0.5 give 0.5 + 1 +
// 5 * 1.2 = 7.5. For the five, base and factor stop at zero, so two negatives can't multiply into
// a gain.
float NpcBaseProperty::NpcBasePropertyData::GetValue(BaseKind t, std::optional<float> bvalue, bool make) const {
  if (!bvalue && !value.isNull() && !make) return float(value.toDouble());
  if (!overwrite.isNull()) return float(overwrite.toDouble());
  float base = bvalue.value_or(basevalue);
  if (isFiveBase(t)) return addv2 + addv + std::max(base, 0.f) * std::max(1 + addp, 0.f);
  return addv2 + addv + base * (1 + addp);
}

Str NpcBaseProperty::NpcBasePropertyData::ToString() const {
  auto text = [](const Value& v) { return v.isNull() ? Str("x") : v.toText(); };
  return formatText("basev:{0} addv:{1} addp:{2} overwrite:{3} value:{4} addv2:{5}", basevalue, addv, addp,
                    text(overwrite), text(value), addv2);
}

constexpr float Bearable = 0.2f;  // pain for each tolerance of it that takes no strength

// A little pain is bearable however low the tolerance is, which then need not be worked out in each step.
static bool isTrifle(float pain) {
  PropertyDef* tolerance = PropertyMgr::Instance->GetDef(u"PainTolerance"_hash);
  return tolerance && pain <= Bearable * tolerance->MinValue;
}

// Pain divided by the tolerance of it; most feel none.
float NpcBaseProperty::strain() {
  // Kept until change() resets it; a trifle is stored as 0, which skips the lookup of the
  // tolerance below.
  if (!pain_) {
    auto data = m_mapData.find(int(BaseKind::Pain));
    float pain = data && *data ? (*data)->GetValue(BaseKind::Pain) : 0;
    pain_ = isTrifle(pain) ? 0 : pain;
  }
  if (*pain_ == 0 || !me || me->get_IsPuppet() || me->get_IsZombie()) return 0;
  return *pain_ / me->GetProperty(u"PainTolerance"_hash);
}

float NpcBaseProperty::GetValue(BaseKind t, std::optional<float> basevalue) {
  bool strained =
      t == BaseKind::Consciousness || t == BaseKind::Movement || t == BaseKind::Operation || t == BaseKind::Feeling;
  // A trial base must not reach the cache, so it is worked out directly.
  if (basevalue || !strained) return workOut(t, basevalue);
  if (float now = strain(); now != strain_) {
    strain_ = now;
    known_ = {};
  }
  if (auto& known = known_[size_t(t)]) return *known;
  float v = workOut(t, {});
  known_[size_t(t)] = v;
  return v;
}

float NpcBaseProperty::workOut(BaseKind t, std::optional<float> basevalue) {
  auto found = m_mapData.find(int(t));
  NpcBasePropertyData* data = found ? found->get() : nullptr;
  if (!data) return 0;
  float v = data->GetValue(t, basevalue);
  // A face at Integrity 0.4 leaves 1 - 0.5 * 0.6 = 0.7 of the charisma; a lost one leaves half.
  if (t == BaseKind::Charisma && me && me->get_BodyData()) {
    if (NpcBodyPart* face = me->get_BodyData()->GetPart(GameDefine::BODYPART_FACE))
      v *= 1 - 0.5f * (1 - face->Integrity);
  }
  if (isFiveBase(t)) return std::clamp(v, 0.f, 10.f);
  if (t == BaseKind::Pain) return me && (me->get_IsPuppet() || me->get_IsZombie()) ? 0 : v;
  if (t == BaseKind::Consciousness && me) {
    // Only the strain above Bearable counts: 0.5 takes 0.3 off Consciousness.
    if (float pain = strain(); pain > Bearable) v -= pain - Bearable;
  }
  // Uses the current Consciousness even when a trial base was given. Consciousness itself is not
  // in this list, or the call would never end.
  if (t == BaseKind::Movement || t == BaseKind::Operation || t == BaseKind::Feeling)
    v *= GetValue(BaseKind::Consciousness);
  return std::clamp(v, 0.f, 1.f);
}

template <class F>
void NpcBaseProperty::change(BaseKind t, F how) {
  auto& data = m_mapData[int(t)];
  if (!data) data = new NpcBasePropertyData;
  how(*data);
  // Without make set to true, GetValue would hand back the old stored value.
  data->value = data->GetValue(t, {}, true);
  known_ = {};
  pain_.reset();
}

// Only the two addition methods call this; setting, scaling or overwriting raises no event here.
void NpcBaseProperty::tell(BaseKind t) {
  if (me) me->raise(g_emEvent::NpcPropertyChange, {Str(enumOf<BaseKind>()->nameOf(int(t)))});
}

void NpcBaseProperty::SetBaseValue(BaseKind t, float v) {
  change(t, [&](auto& data) { data.basevalue = v; });
}
void NpcBaseProperty::AddBaseAddion(BaseKind t, float v) {
  if (std::isfinite(v)) change(t, [&](auto& data) { data.basevalue += v; });
}
void NpcBaseProperty::ScaleBaseValue(float scale) {
  for (int t = int(BaseKind::Perception); t <= int(BaseKind::Luck); ++t) {
    if (m_mapData.ContainsKey(t)) change(BaseKind(t), [&](auto& data) { data.basevalue *= scale; });
  }
}

// For the five, a flat addition becomes a proportional one unless keepfiveV is set. Take it back
// with the same flag, or it comes off the other sum.
void NpcBaseProperty::AddAddion(BaseKind t, float addv, float addp, bool keepfiveV) {
  if (!std::isfinite(addv + addp)) return;  // it would never leave the sum again
  if (isFiveBase(t) && !keepfiveV) {
    addp += Addv2Addp(addv);
    addv = 0;
  }
  change(t, [&](auto& data) {
    data.addv += addv;
    data.addp += addp;
  });
  tell(t);
}

void NpcBaseProperty::Addv2Addion(BaseKind t, float addv2) {
  if (addv2 == 0 || !std::isfinite(addv2)) return;
  change(t, [&](auto& data) { data.addv2 += addv2; });
  tell(t);
}

void NpcBaseProperty::OverWrite(BaseKind t, float v) {
  change(t, [&](auto& data) { data.overwrite = v; });
}
// Additions made during the overwrite were still summed, so they show once it is gone. The key
// check avoids creating an empty entry.
void NpcBaseProperty::CleanOverwrite(BaseKind t) {
  if (m_mapData.ContainsKey(int(t))) change(t, [](auto& data) { data.overwrite = {}; });
}

void NpcBaseProperty::BeReborn(NpcBaseProperty* fromP) {
  if (!fromP || !fromP->m_mapData) return;
  bool wasAnimal = fromP->me && fromP->me->get_HumanFromAnimal();
  for (int t = int(BaseKind::Perception); t <= int(BaseKind::Luck); ++t) {
    NpcBasePropertyData* data = m_mapData.get(t);
    if (!data) continue;
    data->addv2 = 0;
    if (wasAnimal) SetBaseValue(BaseKind(t), data->basevalue);
  }
}

}  // namespace Tolvaran

#include "npc/npc_base_property.inc"
