// Growing and withering.
#include "things/plants/plant_thing.h"

#include "core/text/format.h"
#include "defs/biome_def.h"
#include "defs/enums/plant_kind.h"
#include "defs/gone_for_now.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "game/world_debug_value.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_plant.h"
#include "map/enums/season.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/weather_map_data.h"
#include "save/records/sl_plant.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "things/plants/spirit_stage.h"
#include "things/player_news.h"
#include "things/steps/day_check.h"
#include "things/thing_mgr.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

PlantData* PlantThing::plant() const { return def ? def->Plant.get() : nullptr; }

void PlantThing::set_PlantState(g_emPlantState state) {
  if (state != m_cPlantState) needUpdateTex = true;
  m_cPlantState = state;
}

// Until it has seeds again
static float seedTime(const PlantData& plant) { return std::max(plant.GrowDays, 0.f) * DaySeconds * 0.5f; }
// Progress runs to 100: four days make 25 a day. Zero days give a rate of 0, which for HarvestDays
// means a plant without a crop.
static float perSecond(float days) { return days > 0 ? 100 / (days * DaySeconds) : 0; }

// The rates are taken from the def each time, while progress, state and lifespan are set only for
// a new plant; for a loaded one OnLoadSaveData brings them. What can't grow is complete at once,
// the others begin at 5.
void PlantThing::OnInit(ThingDef* d, bool load) {
  LockSelf = GameWatch::Instance()->Mode == g_emGameMode::EditorRPG || isGoneForNow(d);
  GrowDisable = !d->Plant || d->GrowAble < 1;
  if (!GrowDisable) {
    m_fHarvestValue = perSecond(d->Plant->HarvestDays);
    m_fGrowValue = perSecond(d->Plant->GrowDays);
  }
  if (load) return;
  HarvestProgress = GrowDisable ? 100 : 0;
  GrowProgress = GrowDisable ? 100 : 5;
  IsRest = !GrowDisable;
  m_bGrowUp = GrowDisable;
  set_PlantState(GrowDisable ? g_emPlantState::Riped : g_emPlantState::Growing);
  if (!GrowDisable && d->Plant->LifespanFraction > 0) m_fLifespan = d->Plant->LifespanFraction * DaySeconds;
}

// With check, each value keeps its greater one by itself: 0.5 for 10 seconds and then 0.2 for 60
// make 0.5 for 60. Without it both are replaced. OnStep ends them together.
void PlantThing::SetGrowEffectAddP(float v, float t, bool check) {
  GrowAddP = check ? std::max(GrowAddP, v) : v;
  GrowAddKeep = check ? std::max(GrowAddKeep, t) : t;
}

// --- How well the cell suits it ---

static float share(float value, float min, float max) {
  // From 10 to 30, the value 15 gives 0.25. An empty range serves as a threshold, 0 or 1, which
  // avoids a division by zero.
  return max > min ? std::clamp((value - min) / (max - min), 0.f, 1.f) : value >= min;
}

// Measures the cell once for a step; efficiencyFor, setWitherReason and wither() all read the
// result. A negative offset is a lack that can make the plant wither, except for tempoffset: it
// counts the degrees outside the range and is worse the higher it is.
PlantThing::GrowOffset PlantThing::measure() const {
  PlantData& p = *plant();
  Map& map = *get_map();
  GrowOffset g;
  if (RuntimeVar::get_Var()->PlantIgnoreTemp < 1) {
    float t = map.GetTemperature(Key);
    g.tempoffset = t < p.TempMin ? p.TempMin - t : t > p.TempMax ? t - p.TempMax : 0;
  }
  float ling = map.GetLing(Key), fertility = map.GetFertility(Key);
  g.lingoffset = ling < p.LingMin ? -50 : 80 * share(ling, p.LingMin, p.LingMax);
  TerrainDef* terrain = map.Terrain->GetTerrain(Key);
  // Wrong ground weighs six times as much as poor ground, so with the temperature right, wither()
  // works six times as fast there.
  g.fertilityoffset = fertility < p.FertilityMin                         ? -50
                      : !terrain || !terrain->CheckVaild(p.SowPlaceKind) ? -300
                                                                         : fertility;
  g.lightoffset = 20 * share(map.GetLight(Key), p.GrowGlowMin, p.GrowGlowMax);
  if (p.DeciduousLeafInAutumn > 0 && get_world()->Weather) {
    float autumn = get_world()->Weather->GetAutumnWitherValue();
    // Falls below 0 once the autumn value passes about 0.27; at 0.5 it is -25.
    g.sessonoffset = autumn < 0 ? 30 : 30 - 110 * std::min(autumn, 1.f);
  }
  for (auto& need : p.ElementRange) {
    float power = map.GetElementPower(Key, need->ElementKind);
    if (power < need->Min || power > need->Max) {
      g.elementoffset = -50;
      break;
    }
    g.elementoffset += share(power, need->Min, need->Max) / p.ElementRange.Count();
  }
  g.linglack = bLingPlant && get_LingV() <= 0 && LzLingCostSpeed > 0;
  return g;
}

bool PlantThing::inRestHours() const {
  float hour = get_world()->get_DayHour();
  // A begin of 20 and an end of 6 mean rest at 22 and at 5, but not at 12. A bound of 0 is not
  // set.
  return (plant()->RestBegin > 0 && hour >= plant()->RestBegin) || (plant()->RestEnd > 0 && hour <= plant()->RestEnd);
}

// Fertility is the base and the others scale it: 1, with a lingoffset of 40 and a lightoffset of
// 10, makes 1.54. Three degrees outside the range leave a hundredth of that, which the lower bound
// lifts to 0.1.
float PlantThing::GrowOffset::pace() const {
  return std::max(fertilityoffset * (1 - 0.33f * tempoffset) * (1 + 0.01f * lingoffset) * (1 + 0.01f * lightoffset) *
                      (1 + 2 * elementoffset),
                  0.1f);
}

// Decides whether the plant withers or rests, and how fast it grows. A boost (GrowAddP above 0)
// holds withering off in a bad cell, but at a low pace: 0.5 gives 0.45 before the later factors.
// Rest doesn't lower the result; OnStep stops before growing instead.
float PlantThing::efficiencyFor(const GrowOffset& g, Out<bool> wither, Out<bool> isRest) const {
  bool bad = g.tempoffset > 3 || g.lingoffset < 0 || g.fertilityoffset < 0 || g.elementoffset < 0 ||
             (plant()->WitherAble >= 1 && g.sessonoffset < 0) || g.linglack;
  wither = bad && GrowAddP <= 0;
  if (WorldDebugValue::WitherV != 0) wither = WorldDebugValue::WitherV > 0;
  isRest = !wither && GrowAddKeep <= 0 && inRestHours();
  if (wither) return 0;
  float efficiency = std::max((1 + GrowAddP) * (bad ? 0.3f : g.pace()), 0.f);
  auto driver = GameEventMgr::Instance ? GameEventMgr::Instance->GetCurDriver() : nullptr;
  efficiency *= 1 + (driver ? driver->GrowAddp : 0) + RuntimeVar::get_Var()->PlantGrowthAddP;
  if (bLingPlant) efficiency *= (2 - 0.01f * LingShaValue) * 0.2f * (1 - GrowSpeedDownByYunYang);
  return efficiency;
}

// --- The step ---

void PlantThing::OnStep(float dt) {
  if (View && AtG && !get_IsHide()) View->Render(dt);
  if (!AtG || GrowDisable || LockSelf || m_cPlantState == g_emPlantState::HarvestedDie) return;
  if (m_cPlantState == g_emPlantState::FireDie) {
    if (get_world()->Weather->GetSeason() == g_emSeason::Spring && World::RandomRate(0.001f)) regrow();
    return;
  }
  if (GrowAddKeep > 0 && (GrowAddKeep -= dt) <= 0) GrowAddP = GrowAddKeep = 0;
  // Age doesn't kill by itself: the mark lets wither() take the plant away once its growth has
  // reached 0.
  if (m_fLifespan > 0 && (m_fLifespan -= dt) <= 0) m_bGoingDie = true;
  stepLingPlant(dt);
  GrowOffset g = measure();
  bool wither, rest;
  float efficiency = efficiencyFor(g, wither, rest);
  if (std::exchange(justLoaded_, false)) GrowEfficiency = efficiency;  // it has not begun to grow again
  IsRest = rest;
  noteWithering(wither, dt);
  if (wither) {
    stalled_ = true;
    // A hidden plant has nothing left to lose; it waits until the cell is good again and grow()
    // gives it a visible state.
    if (m_cPlantState == g_emPlantState::Hide) return;
    setWitherReason(g);
    if (plant()->WitherAble >= 1) {
      set_PlantState(g_emPlantState::Wither);
      // True means that wither() has removed or hidden the plant or is otherwise done with it, so
      // it must not be touched again. The local wither hides the method, hence this->.
      if (!this->wither(g, dt) && needUpdateTex) UpdateTex();
      return;
    }
  } else {
    if (rest) return;
    growOrHeal(efficiency, dt);
  }
  UpdateSize();
  if (needUpdateTex) UpdateTex();
  stepReproduction(dt);
}

void PlantThing::regrow() {
  int key = Key;
  Str name = def->Name;
  ThingMgr::Instance->RemoveThing(this);
  ThingMgr::Instance->AddPlantThing(key, name, get_map());
}

// Runs before the state changes and compares with lastWither from the step before, so that is set
// near the end. witherlasttime counts the seconds of withering; past 10 the message comes, and -1
// stops the count until the plant has recovered.
void PlantThing::noteWithering(bool wither, float dt) {
  if (bLingPlant) {
    if (!lastWither)
      witherlasttime = 0;
    else if (witherlasttime >= 0)
      witherlasttime += dt;
    if (wither && witherlasttime > 10) {
      PlayerNews::message(MessageId::Withers, this);
      witherlasttime = -1;  // said once for each withering
    }
  }
  if (wither != lastWither && areaLingPlant) {
    // Set only for the refresh in the next line and cleared afterwards; for a withering plant
    // setWitherReason then puts in the full reasons.
    WitherReason = wither ? g_emPlantWitherReason::LingLack : g_emPlantWitherReason::None;
    areaLingPlant->RefreshNpcPrativeModifier();
  }
  WitherReason = g_emPlantWitherReason::None;
  lastWither = wither;
  if (bLingPlant && DayC && DayC->Check(1) && !wither) TriggerLingStory("Story_LingZhi_Chance", false, 0.05f);
}

// Several reasons can hold at once, as bits of one value. The tests are those of bad in
// efficiencyFor and must change along with them.
void PlantThing::setWitherReason(const GrowOffset& g) {
  int reasons = 0;
  auto note = [&](bool holds, g_emPlantWitherReason reason) { reasons |= holds ? int(reason) : 0; };
  note(g.tempoffset > 3, g_emPlantWitherReason::Temp);
  note(g.lingoffset < 0, g_emPlantWitherReason::Ling);
  note(g.fertilityoffset < 0, g_emPlantWitherReason::Fertility);
  note(g.sessonoffset < 0 && plant()->WitherAble >= 1, g_emPlantWitherReason::Sesson);
  note(g.elementoffset < 0, g_emPlantWitherReason::Element);
  note(g.linglack, g_emPlantWitherReason::LingLack);
  WitherReason = g_emPlantWitherReason(reasons);
}

void PlantThing::growOrHeal(float efficiency, float dt) {
  const bool stalled = std::exchange(stalled_, false) || GrowEfficiency <= 0;
  if (bLingPlant && stalled && efficiency > 0 && GameWatch::Instance()->Mode != g_emGameMode::Fight)
    PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"MakeLingZhiGrow"});
  GrowEfficiency = efficiency;
  float whole = get_MaxHp();
  // Plants up to LowPlant heal before they grow, at 0.1 a second: 10 lost Hp hold growth up for
  // 100 seconds. Taller ones grow on, damaged or not.
  if (plant()->Kind > g_emPlantKind::LowPlant || Hp >= whole) return grow(dt);
  Hp += 0.1f * dt;
  if (Hp < whole) return;
  Hp = whole;
  FireRest();
}

// First GrowProgress fills up, then HarvestProgress, one of them in a step; without a crop the
// plant just becomes Riped. PlantRiped is sent on the step that makes it ripe, as from then on the
// last branch runs.
void PlantThing::grow(float dt) {
  using enum g_emPlantState;
  if (!m_bGrowUp) {
    int level = get_GrowProgresLevel();
    GrowProgress = std::min(GrowProgress + m_fGrowValue * GrowEfficiency * dt, 100.f);
    m_bGrowUp = GrowProgress >= 100;
    set_PlantState(m_bGrowUp ? Riping : Growing);
    followLevel(level);
  } else if (m_fHarvestValue > 0 && (m_cPlantState != Riped || HarvestProgress < 100)) {
    HarvestProgress = std::min(HarvestProgress + m_fHarvestValue * GrowEfficiency * dt, 100.f);
    set_PlantState(HarvestProgress >= 100 ? Riped : Riping);
    if (HarvestProgress >= 100) {
      if (m_fReproduceTime == 0) m_fReproduceTime = seedTime(*plant());
      EventMgr::Instance->EventTrigger(g_emEvent::PlantRiped, this, {m_cPlantState});
    }
  } else {
    set_PlantState(Riped);
  }
  CheckGrowAndHarvest();
}

bool PlantThing::wither(const GrowOffset& g, float dt) {
  needUpdateTex = false;
  int level = get_GrowProgresLevel();
  float worst = std::min({g.lingoffset, g.fertilityoffset, g.sessonoffset, g.elementoffset});
  // Five degrees outside the range and a worst offset of -50 take 11 times what growth adds at an
  // efficiency of 1. If only ling is lacking, the product can be negative, and LzLingCostSpeed
  // sets the loss.
  float loss = std::max(LzLingCostSpeed / 1000, m_fGrowValue * (g.tempoffset - worst) / 5 * dt);
  if (m_fHarvestValue > 0) {  // a crop plant loses its crop, never its life
    bool hadCrop = GetHarvestValue() > 0;
    HarvestProgress = std::clamp(HarvestProgress - 2 * loss, 0.f, 100.f);
    needUpdateTex = hadCrop && GetHarvestValue() <= 0;
    CheckGrowAndHarvest();
    return false;
  }
  if (GrowProgress <= 0) {
    ThingMgr::Instance->RemoveThing(this);
    return true;
  }
  m_bGrowUp = false;
  GrowProgress = std::max(GrowProgress - loss, 0.f);
  if (GrowProgress == 0) {
    if (plant()->NoDisappear >= 1) {
      // Just above 0, so the test for 0 at the next step doesn't remove it.
      GrowProgress = 0.01f;
      CheckGrowAndHarvest();
      return true;
    }
    if (m_bGoingDie || g.lingoffset < 0 || plant()->WitherDestroy >= 1) {
      if (get_seasonWither())
        WitherHide();
      else
        ThingMgr::Instance->RemoveThing(this);
      return true;
    }
  }
  followLevel(level);
  UpdateSize();
  CheckGrowAndHarvest();
  return false;
}

void PlantThing::WitherHide() {
  set_PlantState(g_emPlantState::Hide);
  m_bGrowUp = false;
  CommandMgr::Instance->RemoveCommandByThing(this);
  UpdateTex();
}

// The aura of its element grows with it.
void PlantThing::followLevel(int oldLevel) {
  if (get_GrowProgresLevel() == oldLevel) return;
  // The old strength has to be taken away as it was added: from level 3 to 4, 0.3 goes and 0.4
  // comes.
  SetElement(true, oldLevel * 0.1f);
  SetElement(false, get_GrowProgresLevel() * 0.1f);
}

void PlantThing::stepReproduction(float dt) {
  if (m_fReproduceTime <= 0 || m_cPlantState != g_emPlantState::Riped || plant()->ReproduceRadius < 1) return;
  bool spring = get_world()->Weather && get_world()->Weather->GetSeason() == g_emSeason::Spring;
  m_fReproduceTime -= spring ? 2 * dt : dt;
  if (m_fReproduceTime > 0) return;
  m_fReproduceTime = seedTime(*plant());
  if (get_map()->get_Biomedef()->PlantReproduce * 100 > World::RandomRange(0, 100)) DoReproduce();
}

// --- Saving ---

void PlantThing::OnGetSaveData(SL_Thing* data) {
  data->Plant = new SL_Plant;
  // The positions are those that OnLoadSaveData reads; moving one would misread games saved
  // before.
  data->Plant->P = {HarvestProgress,  GrowProgress,       float(IsRest),
                    m_fLifespan,      m_fReproduceTime,   float(m_cPlantState),
                    float(m_bGrowUp), float(m_bGoingDie), 0};
}

void PlantThing::OnLoadSaveData(SL_Thing* data) {
  if (!data->Plant) return;
  auto& p = data->Plant->P;
  HarvestProgress = p[0];
  GrowProgress = p[1];
  IsRest = p[2] == 1;
  m_fLifespan = p[3];
  m_fReproduceTime = p[4];
  m_cPlantState = g_emPlantState(int(p[5]));
  m_bGrowUp = p[6] == 1;
  m_bGoingDie = p[7] == 1;
}

void PlantThing::OnAfterLoad(SL_Thing*) {
  if (get_IsAlive() && def->GrowAble < 1 && GrowProgress <= 0) GrowProgress = 100;  // older lairs had empty boxes
  // A mod that is gone may have let it take far longer.
  if (!LockSelf && plant() && plant()->GrowDays > 0) m_fReproduceTime = std::min(m_fReproduceTime, seedTime(*plant()));
  GrowEfficiency = 1;
  justLoaded_ = true;
  // Must come before UpdateTex and UpdateSize, which go by it.
  LingTexIdx = spiritStageOf(*this);
  UpdateTex(true);
  UpdateSize(true);
  // Runs the endings again, as they also set up layers, obstacles and colours that OnLoadSaveData
  // doesn't bring back.
  if (m_cPlantState == g_emPlantState::HarvestedDie) CutRemove();
  if (m_cPlantState == g_emPlantState::FireDie) FireRemove();
  ShowRoof();
  areaLingPlant = LingPlantAreaID > 0 ? as<AreaLingPlant>(AreaMgr::Instance->FindAreaByID(LingPlantAreaID)) : nullptr;
}

Str PlantThing::GetDebugLog() {
  return Thing::GetDebugLog() + formatText("\nState:{0} Rest:{4} HarvestProgress:{1} GrowProgress:{2} GrowFx:{3}",
                                           m_cPlantState, HarvestProgress, GrowProgress, GrowEfficiency, IsRest);
}

}  // namespace Tolvaran

#include "things/plants/plant_thing.inc"
