// What a thing spreads over the map around it: heat, light, elements, ling, fertility.
#include "defs/enums/element_kind.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/enums/plant_kind.h"
#include "defs/thing_def.h"
#include "map/effect_map_data.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "things/plants/plant_thing.h"
#include "things/thing.h"

namespace Tolvaran {

// Keeps what a thing adds to the map's effects and ling in step with its definition, its stuff and
// its quality. AddThingMapEffect sets everything up; the setters take a remove flag and keep what
// they registered in members of the thing, so that a later call can take back exactly that. Effect
// sources go through AddEffectSource and removeSource to the map's Effect, while the ling source
// is known to the map's Ling by a number. ResetMapEffectAura takes chosen kinds off and puts them
// on again.
class ExtraEffectData;

Ref<MapEffectSourceData> Thing::AddEffectSource(int key, g_emMapEffectKind kind, float value, float failing, int failr,
                                                int maxR, float createtime, bool skipKey) {
  return get_map()->Effect->AddEffectSource(key, kind, GetEffectSourceValue(kind, value), failing, failr, maxR,
                                            createtime, skipKey);
}

// The map is asked for only when there is a source, so a setter can call this without checking
// first. Clearing the caller's member keeps the same source from being removed twice.
void Thing::removeSource(Ref<MapEffectSourceData>& source) {
  if (source) get_map()->Effect->RemoveEffectSource(source);
  source = nullptr;
}

void Thing::SetHeat(bool remove) {
  removeSource(m_cHeatSource);
  if (remove) return;
  HeatData* own = def->Heat;
  HeatData* ofStuff = StuffDef ? StuffDef->Heat.get() : nullptr;
  HeatData* heat = own ? own : ofStuff;
  if (!heat) return;
  float value = heat->Value;
  // Stuff counts by its amount, a quarter for each piece, and a count below 1 is taken as 1. With
  // 20 of its own, stuff of 30 and 6 pieces, the value is 30 * 6 * 0.25 = 45; failing and radius
  // still come from the thing's own data.
  if (ofStuff) value = std::max(value, ofStuff->Value) * std::max(StuffCount, 1) * 0.25f;
  if (value == 0) return;
  m_cHeatSource = AddEffectSource(Key, g_emMapEffectKind::Tempture, value * std::abs(GetQuality()), heat->Failing,
                                  heat->FailRadius, heat->Radius - 1, 0, heat->SkipSelf > 0);
}

void Thing::SetLight(bool remove, LightData* given) {
  if (remove) return removeSource(LightSource);
  LightData* own = def->Light;
  LightData* ofStuff = StuffDef ? StuffDef->Light.get() : nullptr;
  // The given light is the last resort: it counts only when neither the definition nor the stuff
  // has one.
  LightData* light = own ? own : ofStuff ? ofStuff : given;
  if (!light) return;
  float value = ofStuff ? std::max(light->Value, ofStuff->Value) : light->Value;
  if (value == 0) return;
  removeSource(LightSource);
  LightSource = AddEffectSource(Key, g_emMapEffectKind::Light, value * std::abs(GetQuality()), light->Failing,
                                light->FailRadius, light->Radius, 0, light->SkipSelf > 0);
  LightColor = light->Color;
}

void Thing::SetElement(bool remove, float scale) {
  ElementData* data = def->Element;
  if (scale <= 0 || !data) return;
  removeSource(ElementSource);
  if (remove) return;
  g_emElementKind kind = data->Kind != g_emElementKind::None ? data->Kind : get_ElementKind();
  float power = get_ElementPower();
  if (kind == g_emElementKind::None || power * GetQuality() == 0) return;
  // The map effects of the elements have to follow MoveLock in the order of g_emElementKind: an
  // element numbered 1 becomes the effect right after MoveLock. Reordering either enum changes
  // what is spread.
  auto effect = g_emMapEffectKind(int(kind) + int(g_emMapEffectKind::MoveLock));
  ElementSource =
      AddEffectSource(Key, effect, power * scale, data->Failing, data->FailRadius, data->Radius - 1, 0, false);
}

void Thing::SetLing(bool remove) {
  LingData* ling = def->Ling;
  if (!ling) return;
  if (ling->AddionLing != 0) {
    removeSource(m_cLingAddSource);
    if (!remove)
      m_cLingAddSource = AddEffectSource(Key, g_emMapEffectKind::LingAddion, ling->AddionLing * std::abs(GetQuality()),
                                         ling->AddionFailing, ling->AddionFailRadius, ling->AddionRadius - 1,
                                         CreateTime, ling->SkipSelf > 0);
  }
  if (ling->LingSource > 0) {
    if (m_nLingSourceID) get_map()->Ling->RemoveLingSource(m_nLingSourceID);
    // 0 stands for no ling source, which is what the check before the removal relies on.
    m_nLingSourceID = remove ? 0 : get_map()->Ling->addSourceOfThing(Key, ling->LingSource);
  }
}

void Thing::SetFertility(bool remove) {
  AuraData* own = def->Fertility;
  AuraData* ofStuff = StuffDef ? StuffDef->Fertility.get() : nullptr;
  AuraData* aura = own ? own : ofStuff;
  float value = std::max(own ? own->Value : 0, ofStuff ? ofStuff->Value : 0);
  // Past this line aura is null only when removing, so the adding below can use it unchecked.
  if (!remove && (!aura || value == 0)) return;
  removeSource(m_cFertilityAddSource);
  if (!remove)
    m_cFertilityAddSource = AddEffectSource(Key, g_emMapEffectKind::Fertility, value, aura->Failing, aura->FailRadius,
                                            aura->Radius, 0, aura->SkipSelf > 0);
}

void Thing::SetExtraEffect(bool remove) {
  for (auto& source : lstExtraMapEffect) get_map()->Effect->RemoveEffectSource(source);
  lstExtraMapEffect.Clear();
  if (remove) return;
  for (auto& e : lstExtraMapEffectData)
    if (auto source = AddEffectSource(Key, e->kind, e->value, e->failing, e->failr, e->maxR, e->createtime, e->skipKey))
      lstExtraMapEffect.Add(source);
}

void Thing::AddExtraEffectSource(g_emMapEffectKind kind, float value, float failing, int failr, int maxR,
                                 float createtime, bool skipKey) {
  if (auto source = AddEffectSource(Key, kind, value, failing, failr, maxR, createtime, skipKey))
    lstExtraMapEffect.Add(source);
  // The data is recorded even when no source came back, and it outlives the sources:
  // SetExtraEffect(true) clears only those, so that SetExtraEffect(false) can make them again from
  // here.
  auto data = make<ExtraEffectData>();
  data->kind = kind;
  data->value = value;
  data->failing = failing;
  data->failr = failr;
  data->maxR = maxR;
  data->createtime = createtime;
  data->skipKey = skipKey;
  lstExtraMapEffectData.Add(data);
}

void Thing::SetMapEffectAura_NoElement(bool remove) {
  SetFertility(remove);
  SetHeat(remove);
  SetLight(remove);
  SetLing(remove);
  SetExtraEffect(remove);
}

void Thing::AddThingMapEffect() {
  if (!CanAddThingMapEffect()) return;
  auto plant = as<PlantThing>(this);
  // Tall plants spread their element by growth: level 5 gives a scale of 0.5, and level 0 gives 0,
  // at which SetElement returns before it adds anything.
  bool grows = plant && def->GrowAble > 0 && def->Plant && def->Plant->Kind == g_emPlantKind::HighPlant;
  SetElement(false, grows ? plant->get_GrowProgresLevel() * 0.1f : 1);
  SetMapEffectAura_NoElement(false);
  if (!plant || !plant->GlowPlant || def->Light) return;
  auto glow = make<LightData>();
  glow->Value = 40;
  glow->Radius = 3;
  glow->Failing = 0.6f;
  glow->FailRadius = glow->SkipSelf = 0;
  glow->Color = "#1EE1F2A7";
  SetLight(false, glow);
}

void Thing::ResetMapEffectAura(const List<g_emMapEffectKind>& kinds) {
  int flag = 0;
  // One bit for each kind: kinds numbered 3 and 5 make 8 | 32 = 40. A repeated kind changes
  // nothing.
  for (auto kind : kinds) flag |= 1 << int(kind);
  ResetMapEffectAura(flag);
}

void Thing::ResetMapEffectAura(int flag) {
  auto wanted = [flag](g_emMapEffectKind kind) { return flag & (1 << int(kind)); };
  // Everything wanted is taken off before anything is put back. The first round is needed because
  // SetLight and SetFertility return early when the value has become 0, and would leave the old
  // source standing.
  for (bool remove : {true, false}) {
    if (wanted(g_emMapEffectKind::Fertility)) SetFertility(remove);
    if (wanted(g_emMapEffectKind::Tempture)) SetHeat(remove);
    if (wanted(g_emMapEffectKind::LingAddion)) SetLing(remove);
    if (wanted(g_emMapEffectKind::Light)) SetLight(remove);
  }
}

}  // namespace Tolvaran
