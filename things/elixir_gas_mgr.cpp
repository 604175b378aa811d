/*
 * Keeps an amount of gas for each element, lets it decay, and derives from it the shares, the ling
 * bonus and at most one effect with its weather. Changes only set Dirty; the next enabled Step
 * recomputes once, however many changes came before. Decay runs after that and goes through
 * AddGas, so its result shows one step later. A save holds just the amounts and the current
 * effect, and the rest is recomputed after loading.
 */
#include "things/elixir_gas_mgr.h"

#include "core/log/log.h"
#include "defs/defs_loader.h"
#include "defs/enums/element_kind.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "map/weather_map_data.h"
#include "mods/mod_files.h"
#include "save/records/sl_elixir_gas.h"
#include "save/records/sl_game.h"
#include "save/save_load_helper.h"

namespace Tolvaran {

using Element = g_emElementKind;

// Code 0 goes out alone after a recomputation; code 1 also carries the name of the effect that was
// replaced.
static void tell(int what, const Str& old = {}) {
  EventMgr::Instance->EventTrigger(g_emEvent::ElixirGasChange, nullptr,
                                   what ? List<Value>{what, old} : List<Value>{what});
}

// The methods that read Config rely on this check, since it is false while Config is null.
bool ElixirGasMgr::get_Enable() const {
  return Config && GameWatch::Instance()->Mode != g_emGameMode::Fight &&
         (AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::ElixirGas) > 0 ||
          RuntimeVar::get_Var()->OpenElixirGas > 0);
}

// All files found are joined into one text before parsing. Null, if none could be read, leaves the
// manager disabled.
static Ref<ElixirGsaConfig> readConfig() {
  std::string text;  // what stands below counts
  for (auto& place : ModFiles::placesOfGameAndPlayer("Settings/ElixirGas/Config.txt"))
    if (auto read = ModFiles::read(place.path, false)) text += *read + "\n";
  if (!text.empty()) return SyncLoaderText<ElixirGsaConfig>::Load(text);
  KLog::Err("未找到丹气常量配置");
  return nullptr;
}

void ElixirGasMgr::InitConfig() {
  // Config is static and outlives a manager, so it is read again only while settings are being
  // reloaded.
  if (Config && !GameWatch::Instance()->ReloadSettings) return;
  Config = readConfig();
  DefsLoader::LoadXmlInheritDefs<ElixirGasEffectDefs>("Settings/ElixirGas", m_Defs);
}

void ElixirGasMgr::AddGas(g_emElementKind element, float v) {
  if (v == 0 || !get_Enable()) return;
  float& gas = m_ElixirGas[element];
  // The amount stops at zero: 3 with v = -5 becomes 0, not -2.
  gas = std::max(gas + v, 0.f);
  Dirty = true;
}

void ElixirGasMgr::ChangeGasByElixir(ThingDef* elixirDef, int count) {
  auto element = elixirDef->ElementKind;
  if (!get_Enable() || element == Element::None || element == Element::Chaos) return;
  int rate = elixirDef->Rate;
  // Quality counts squared: rate 3 with 2 per rate and 1 per pill gives 19 for each pill, so 10
  // pills add 190.
  float amount = (rate * rate * Config->ElixirGasPerRate + Config->ElixirGasPerPill) * count;
  KLog::Dbg("Tolvaran.ElixirGasMgr->丹药品质:{0} 丹气品阶系数:{1} 每颗丹药额外丹气:{2} 丹药数量:{3} 理论增加丹气:{4}",
            rate, Config->ElixirGasPerRate, Config->ElixirGasPerPill, count, amount);
  AddGas(element, amount);
}

void ElixirGasMgr::ClearGas() {
  if (!get_Enable()) return;
  for (auto& [element, gas] : m_ElixirGas) gas = 0;
  Dirty = true;
}

void ElixirGasMgr::Step(float dt) {
  IManagerModule::Step(dt);
  if (!get_Enable()) return;
  if (Dirty) UpdateGasView();
  if ((Timer += dt) < 60) return;
  // Any time beyond the minute is dropped, so even a very long step leads to a single decay.
  Timer = 0;
  decay();
}

// Quicker beside the gas that feeds it, and beside the one that overcomes it.
void ElixirGasMgr::decay() {
  // Speeds are gathered first, since AddGas writes to the map being walked, and a gas reduced to
  // zero early would change the speed of those after it.
  std::vector<std::pair<Element, float>> lost;
  auto there = [this](Element e) { return m_ElixirGas.get(e) > 0; };
  for (auto& [element, gas] : m_ElixirGas) {
    float speed = Config->AttenuationSpeed;
    if (there(GameDefine::get_ReverseElementBornMap().get(element))) speed += Config->BornAttenuationSpeedAddition;
    if (there(GameDefine::get_ReverseElementContraryMap().get(element)))
      speed += Config->ContraryAttenuationSpeedAddition;
    lost.emplace_back(element, speed);
  }
  for (auto& [element, speed] : lost)
    if (element >= Element::Jin && element <= Element::Tu) AddGas(element, -speed);
}

void ElixirGasMgr::UpdateGasView() {
  bool restart = std::exchange(MustUpdate, false);
  Dirty = false;
  float total = 0, most = 0;
  for (auto& [element, gas] : m_ElixirGas) {
    total += gas;
    most = std::max(most, gas);
  }
  m_ElixirGasRate = Dict<Element, float>::make();
  for (auto& [element, gas] : m_ElixirGas) m_ElixirGasRate[element] = total > 0 ? gas / total : 0;
  // With a parameter of 200 and a maximum of 0.5, a total of 60 gives 0.3 and a total of 150 gives
  // 0.5.
  m_LingAddition = Config->ElixirGasAddition2LingParam > 0
                       ? std::min(total / Config->ElixirGasAddition2LingParam, Config->ElixirGasAddition2Ling_Max)
                       : 0;
  tell(0);
  // The largest single amount must reach the threshold, not the total. Below it an empty name is
  // passed, which ends the running effect.
  changeEffect(most >= Config->ElixirGasThreshold ? chooseEffect() : Str(), restart);
}

Str ElixirGasMgr::chooseEffect() const {
  // The first definition that fits wins, so where several fit their order in m_Defs decides.
  for (auto& [name, def] : m_Defs) {
    auto holds = [this](auto& condition) { return m_ElixirGasRate.get(condition->Element) > condition->Threshold; };
    if (def->Conditions && std::all_of(def->Conditions.begin(), def->Conditions.end(), holds)) return name;
  }
  return nullptr;
}

void ElixirGasMgr::changeEffect(const Str& effect, bool restart) {
  auto weather = World::Instance->Weather;
  ElixirGasEffectDef *old = GetDef(CurEffect), *now = GetDef(effect);
  // The same effect simply goes on, unless a restart is due after loading or its weather has
  // stopped in the meantime.
  if (old == now && (!now || (!restart && weather->CheckWeatherExist(now->Weather)))) return;
  if (old) weather->StopWeatherImmediate(old->Weather);
  if (now) weather->BeginWeather(now->Weather, true);
  // The new name is already stored when the event goes out, and listeners get the old one.
  tell(1, std::exchange(CurEffect, effect));
}

void ElixirGasMgr::Save(SL_GAME* game) {
  game->ElixirGas = make<SaveLoad::SL_ElixirGas>();
  game->ElixirGas->ElixirGas = m_ElixirGas;
  game->ElixirGas->CurEffect = CurEffect;
}

void ElixirGasMgr::Load(SL_GAME* game) {
  auto saved = game->ElixirGas;
  // A save without this record starts with no gas.
  m_ElixirGas = saved && saved->ElixirGas ? saved->ElixirGas : Dict<Element, float>::make();
  CurEffect = saved ? saved->CurEffect : Str();
}

// Dirty brings back the unsaved shares and bonus; MustUpdate starts the weather again although the
// effect has not changed.
void ElixirGasMgr::AfterLoad2(SL_GAME*) { Dirty = MustUpdate = true; }

}  // namespace Tolvaran

#include "things/elixir_gas_mgr.inc"
