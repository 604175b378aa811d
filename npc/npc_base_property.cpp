#include "npc/npc_base_property.h"

#include "core/text/format.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/game_define.h"
#include "game/enums/event.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"

namespace Tolvaran {

using BaseKind = g_emNpcBasePropertyType;

namespace {

bool isFiveBase(BaseKind t) { return int(t) >= int(BaseKind::Perception) && int(t) <= int(BaseKind::Luck); }

}  // namespace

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

bool NpcBaseProperty::hurts() const {
  auto pain = m_mapData.find(int(BaseKind::Pain));
  return pain && *pain && (*pain)->GetValue(BaseKind::Pain) != 0;
}

float NpcBaseProperty::GetValue(BaseKind t, std::optional<float> basevalue) {
  // What else counts than these values: a face, and how well pain is borne.
  bool alone = !basevalue && t > BaseKind::Pain && size_t(t) < known_.size();
  if (alone && known_[size_t(t)]) return *known_[size_t(t)];
  float v = workOut(t, basevalue);
  if (alone && !hurts()) known_[size_t(t)] = v;
  return v;
}

float NpcBaseProperty::workOut(BaseKind t, std::optional<float> basevalue) {
  auto found = m_mapData.find(int(t));
  NpcBasePropertyData* data = found ? found->get() : nullptr;
  if (!data) return 0;
  float v = data->GetValue(t, basevalue);
  if (t == BaseKind::Charisma && me && me->get_BodyData()) {
    if (NpcBodyPart* face = me->get_BodyData()->GetPart(GameDefine::BODYPART_FACE))
      v *= 1 - 0.5f * (1 - face->Integrity);
  }
  if (isFiveBase(t)) return std::clamp(v, 0.f, 10.f);
  if (t == BaseKind::Pain) return me && (me->get_IsPuppet() || me->get_IsZombie()) ? 0 : v;
  if (t == BaseKind::Consciousness && me) {
    float pain = GetValue(BaseKind::Pain);
    if (pain != 0) pain /= me->GetProperty("PainTolerance");  // most feel none, and this is asked in every step
    if (pain > 0.2f) v -= pain - 0.2f;
  }
  if (t == BaseKind::Movement || t == BaseKind::Operation || t == BaseKind::Feeling)
    v *= GetValue(BaseKind::Consciousness);
  return std::clamp(v, 0.f, 1.f);
}

template <class F>
void NpcBaseProperty::change(BaseKind t, F how) {
  auto& data = m_mapData[int(t)];
  if (!data) data = new NpcBasePropertyData;
  how(*data);
  data->value = data->GetValue(t, {}, true);
  known_ = {};
}

void NpcBaseProperty::tell(BaseKind t) {
  if (me) me->raise(g_emEvent::NpcPropertyChange, {Str(enumOf<BaseKind>()->nameOf(int(t)))});
}

void NpcBaseProperty::SetBaseValue(BaseKind t, float v) {
  change(t, [&](auto& data) { data.basevalue = v; });
}
void NpcBaseProperty::AddBaseAddion(BaseKind t, float v) {
  change(t, [&](auto& data) { data.basevalue += v; });
}
void NpcBaseProperty::ScaleBaseValue(float scale) {
  for (int t = int(BaseKind::Perception); t <= int(BaseKind::Luck); ++t) {
    if (m_mapData.ContainsKey(t)) change(BaseKind(t), [&](auto& data) { data.basevalue *= scale; });
  }
}

void NpcBaseProperty::AddAddion(BaseKind t, float addv, float addp, bool keepfiveV) {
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
  if (addv2 == 0) return;
  change(t, [&](auto& data) { data.addv2 += addv2; });
  tell(t);
}

void NpcBaseProperty::OverWrite(BaseKind t, float v) {
  change(t, [&](auto& data) { data.overwrite = v; });
}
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
