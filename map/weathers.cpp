// Weathers: how they begin, what they do while they last, how they end.
#include "core/script/given_names.h"
#include "defs/biome_def.h"
#include "defs/enums/thing_type.h"
#include "engine/app/random.h"
#include "game/enums/event.h"
#include "game/enums/fight_driver_event.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "game/runtime_var.h"
#include "game/world_mgr.h"
#include "map/affix_mgr.h"
#include "map/areas/area_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "map/enums/season.h"
#include "map/enums/weather_kind.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/mutations/mutation_mgr.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/place_def.h"

namespace Tolvaran {

// The end time of a weather that things hold: no clock reaches it, so `held` alone decides when
// such a weather is over.
constexpr float Forever = 1e8f;

// An unknown name is reported and gives null. `end` and `ClearAllWeather` use the result
// unchecked, which works because a weather enters `Weathers` only after its definition was found.
static WeatherDef* defOf(const Str& name) {
  const auto& known = GameEventMgr::m_mapWeathers;
  if (name.empty() || known.ContainsKey(name)) return GameEventMgr::Instance->GeWeatherDef(name);
  GivenNames::deny(name, known);  // definitions that name it have been told of
  return nullptr;
}
static Str variantOf(const Str& name) { return "Affix_" + name; }
static bool isKindOf(WeatherData* weather, const Str& name) {
  return weather->Name == name || weather->Name == variantOf(name);
}

// A rule of the game may bring the harsher variant.
static Str harsher(const Str& name) {
  // `AffixMgr` may not exist yet, hence the first test. With the rule on, "Rain" becomes
  // "Affix_Rain", provided that this variant is defined.
  bool asked =
      AffixMgr::Instance && AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::WeatherNegativeEffectAdd) > 0;
  return asked && GameEventMgr::Instance->HasAffixWeather(name) ? variantOf(name) : name;
}

static bool fitsSeason(WeatherDef* def, g_emSeason now) { return def->Season.empty() || def->Season.Contains(now); }

static void tellFight(g_emFightDriverEvent event, const Str& text, Npc* caster) {
  EventMgr::Instance->FightDriverEventTrigger(event, nullptr, 0, 0, text, {}, caster, 0);
}

// --- Beginning ---

bool WeatherMapData::CheckWeatherHappen(const Str& name, bool needCheckAffix) {
  // The temperature limits themselves still count as fitting. One weather of the same kind is
  // enough to refuse. With `needCheckAffix` the harsher variant has to pass the same tests; the
  // inner call passes false, so this goes one level deep.
  WeatherDef* def = defOf(name);
  if (!def || !fitsSeason(def, GetSeason())) return false;
  float temperature = map->GetGlobleTemperature();
  if (temperature < def->TempMin || temperature > def->TempMax) return false;
  for (auto& weather : Weathers)
    if (weather->Kind == def->get_Group()) return false;
  return !needCheckAffix || !GameEventMgr::Instance->HasAffixWeather(name) ||
         CheckWeatherHappen(variantOf(name), false);
}

// The surge comes second and can't undo the first weather's success, since its result is ignored.
// It comes in any season (`didnow`), but without `over` it doesn't push out a different weather of
// its kind. The event follows both, so that listeners hear of them once.
bool WeatherMapData::BeginWeather(const Str& name, bool over, int bind, bool didnow, Npc* caster, float tongling) {
  Str chosen = harsher(name);
  if (!_BeginWeather(chosen, over, bind, didnow, caster, tongling)) return false;
  RuntimeVar& rules = *RuntimeVar::get_Var();
  if (rules.OpenLingQiSurge > 0) {
    const Str surge = MutationMgr::Instance->LingUpWave_Mutation;
    // Both names are compared, so a surge that was asked for, or chosen as the variant, isn't
    // begun a second time.
    if (name != surge && chosen != surge) _BeginWeather(surge, false, 0, true, caster, -1);
  }
  EventMgr::Instance->EventTrigger(g_emEvent::WeatherUpdate);
  if (caster && rules.KillIfChangeWeather > 0 && caster->get_IsPlayerThing()) {
    caster->get_BodyData()->Kill(MutationMgr::Instance->DieReasonIfChangeWeather);
    MutationMgr::Instance->AddCardWorkCount(g_emMutationEffectKind::LinQiSurge, 0);
  }
  return true;
}

bool WeatherMapData::_BeginWeather(Str name, bool over, int bind, bool didnow, Npc* caster, float tongling) {
  // `BeginWeather` has chosen already, but the surge comes here directly and needs the choice,
  // too.
  name = harsher(name);
  WeatherDef* def = defOf(name);
  if (!def || (!didnow && !fitsSeason(def, GetSeason()))) return false;
  // `ApplyWeather` triggers the definition's event, which may ask for the same weather again
  // before it stands in `Weathers`. Without this stack of names that would never end. `begun`
  // takes the name off on every return, also the early ones.
  if (std::ranges::find(beginning_, name) != beginning_.end()) return false;  // its own event calls for it
  beginning_.push_back(name);
  const AtEnd begun([this] { beginning_.pop_back(); });
  auto active = [&](auto&& test) {
    for (auto& weather : Weathers)
      if (test(weather.get())) return weather;
    return Ref<WeatherData>();
  };
  Str kind = def->get_Group();
  Ref<WeatherData> old = active([&](WeatherData* weather) { return weather->Kind == kind; });
  // A definition without a kind also gives way to a weather whose kind is its variant's name. The
  // new one then takes over that kind: "Rain" that replaces a weather of kind "Affix_Rain" gets
  // the kind "Affix_Rain", so the two can't stand side by side later.
  if (!old && def->Kind.empty()) old = active([&](WeatherData* weather) { return weather->Kind == variantOf(name); });
  if (old) kind = old->Kind;
  if (CurWeather != def->ShowKind && !active([&](WeatherData* weather) { return isKindOf(weather, name); }))
    tellFight(g_emFightDriverEvent::WeatherShowAdd, findEnum("g_emWeatherKind")->nameOf(int(def->ShowKind)), caster);

  World& world = *World::Instance;
  float until = world.get_TolSecond() + World::RandomRange(def->DurationMin, def->DurationMax) * DaySeconds;
  if (old) {
    // From here the old weather of this kind decides. `CantOver` refuses everything, even more
    // time for itself, until it is stopped. A different weather needs `over` or a holder to push
    // it out.
    WeatherDef* oldDef = defOf(old->Name);
    bool same = old->Name == name;
    if (oldDef->CantOver > 0 && !old->Stoped) return false;
    if (!same && bind == 0 && !over) return false;
    // The longer end wins: with 500 left standing and 800 drawn it becomes 800, with 300 drawn it
    // stays 500. A stopped weather has the end time 1, so it gets the new one and lives on. If a
    // thing now holds a weather that had no holder, this branch doesn't apply and the old one is
    // replaced.
    if (same && (bind == 0 || (bind > 0 && old->Bind > 0))) {  // goes on for longer
      if (bind > 0) old->ExBind.Add(bind);
      old->Stoped = false;
      old->EndTime = std::max(old->EndTime, until);
      return true;
    }
    // An equal level is enough to dispel; only a lower one fails.
    if (def->DispelLevel < oldDef->DispelLevel || oldDef->IgnoreDispel.Contains(name)) return false;
    end(old, caster);
  }

  // The event in here runs while the new weather isn't in `Weathers` yet, and the old one is gone
  // already.
  ApplyWeather(def, caster);
  auto weather = make<WeatherData>();
  weather->Name = name;
  weather->Kind = kind;
  weather->Bind = bind;
  weather->EndTime = bind < 1 ? until : Forever;
  if (tongling > 0 && World::RandomRate(tongling)) {  // it wakes something
    ThingMgr& things = *ThingMgr::Instance;
    const int candidates[] = {things.itemid, things.plantid, things.buildid};
    // Drawn from `until` and not from `EndTime`, which for a held weather would be far beyond any
    // game.
    float delay = World::RandomRange(0.f, until - World::now());  // while it lasts
    TongLingMgr::Instance->SetItemTongLing(candidates[World::RandomRange(0, 3)], delay, TongLingType::Weather, 1, 0,
                                           name);
  }
  PlayerNews::light(IllHandType::Environmental, IllHandLabel::Weather, name);
  // Kept with the weather, so that `end` takes back the modifier that was given, whatever the
  // definition says by then.
  weather->Modifier = def->Modifier;
  CreateMapPropertySpeed(weather, def);
  Weathers.Add(weather);
  UpdateShow();
  return true;
}

// --- Ending ---

bool WeatherMapData::CheckWeatherExist(const Str& name) const {
  return std::any_of(Weathers.begin(), Weathers.end(), [&](auto& weather) { return isKindOf(weather, name); });
}

// Nothing is removed here. The end time 1 makes `isOver` true, and the next `Step` ends the
// weather. Until then `Stoped` keeps it from being stopped twice and lets another one replace it
// in spite of `CantOver`.
bool WeatherMapData::StopWeather(const Str& name) {
  bool found = false;
  for (auto& weather : Weathers) {
    if (!isKindOf(weather, name) || weather->Stoped) continue;
    weather->EndTime = 1;
    found = weather->Stoped = true;
  }
  return found;
}

bool WeatherMapData::StopWeatherImmediate(const Str& name) {
  bool found = false;
  // Backwards, because `end` removes the entry from the list that is being walked. Those that are
  // stopped already are left to `Step`.
  for (int i = Weathers.Count() - 1; i >= 0; --i) {
    Ref<WeatherData> weather = Weathers[i];
    if (!isKindOf(weather, name) || weather->Stoped) continue;
    end(weather);
    found = true;
  }
  if (!found) return false;
  UpdateShow();
  EventMgr::Instance->EventTrigger(g_emEvent::WeatherUpdate);
  return true;
}

// Only the end time changes and `Step` does the rest. `Stoped` isn't set, so `CantOver` still
// protects these weathers until then.
void WeatherMapData::ClearAllWeather(bool checkDispel) {
  for (auto& weather : Weathers)
    if (!checkDispel || defOf(weather->Name)->CantDispel <= 0) weather->EndTime = 1;
}

// Callers must call `UpdateShow` and trigger `WeatherUpdate` themselves, which lets them do it
// once for several weathers.
void WeatherMapData::end(WeatherData* weather, Npc* caster) {
  // The list may hold the last reference, and the weather is still needed while it is being
  // removed.
  Ref<WeatherData> kept = weather;
  RemoveIncreateMapProperty(weather);
  changeModifier(weather->Modifier, false);
  UnApplyWeather(defOf(weather->Name), caster);
  Weathers.Remove(kept);
}

// --- What it does to the map ---

void WeatherMapData::changeModifier(const Str& name, bool add) {
  if (name.empty()) return;
  if (add) {
    // The copies keep both loops valid if a modifier's effect changes the list of npcs.
    for (auto& npc : map->Things->GetPlayerActiveNpcs().copy()) npc->AddModifier(name);
  } else {  // also from those who left meanwhile: they would have it for good
    for (auto& npc : ThingMgr::Instance->NpcList.copy()) npc->RemoveModifier(name);
  }
}

// The `UpdateShow` here can't see the new weather, which isn't in the list yet; `_BeginWeather`
// calls it again after adding it.
void WeatherMapData::ApplyWeather(WeatherDef* def, Npc* caster) {
  changeModifier(def->Modifier, true);
  if (def->Event > 0) GameEventMgr::Instance->TriggerEvent(def->Event);
  if (!def->Mod.empty()) Stage::Get().ShowEffect(def->Mod, Stage::Get().InSight());
  UpdateShow();
  tellFight(g_emFightDriverEvent::WeatherAdd, def->Name, caster);
}

void WeatherMapData::UnApplyWeather(WeatherDef* def, Npc* caster) {
  tellFight(g_emFightDriverEvent::WeatherRemove, def->Name, caster);
  PlayerNews::check(g_emAchievementCountKind::WeatherEnd, 1, def->Name);
}

// A property may be named more than once; its values add up, so 2 and 3 give 5.
Dict<g_emMapProperty, float> WeatherMapData::effectsOf(WeatherDef* def) {
  auto effects = Dict<g_emMapProperty, float>::make();
  for (auto& effect : def->MapEffect) effects[effect->Name] += effect->Value;
  return effects;
}

// Puts only the difference to `added` on the map, so it serves for beginning, changing and taking
// back. With 5 of one property added and `now` holding just 3 of another, the map gets -5 and +3.
// An empty `now` takes everything back.
void WeatherMapData::changeEffects(WeatherData* data, Dict<g_emMapProperty, float> now) {
  for (auto& [property, value] : data->added)
    if (!now.ContainsKey(property)) now[property] = 0;
  for (auto& [property, value] : now)
    if (float more = value - data->added.get(property); more != 0) map->AddMapProperty(property, more);
  data->added = now;
}

// To be called once for each weather: the speeds are summed with +=, and a second call would
// double them. Two entries of 6 and 4 a day make 10 / `DaySeconds` a second.
void WeatherMapData::CreateMapPropertySpeed(WeatherData* data, WeatherDef* def) {
  changeEffects(data, effectsOf(def));
  for (auto& effect : def->MapEffect) {
    if (effect->SpeedPerDay == 0) continue;
    data->mapPSpeed[effect->Name] += effect->SpeedPerDay / DaySeconds;
    data->mapProperty[effect->Name] = 0;
  }
}

// The growth is also summed in `mapProperty`, because the map doesn't tell whose share is whose
// when the weather ends.
void WeatherMapData::IncreateMapProperty(WeatherData* data, float dt) {
  for (auto& [property, speed] : data->mapPSpeed) {
    data->mapProperty[property] += speed * dt;
    map->AddMapProperty(property, speed * dt);
  }
}

void WeatherMapData::RemoveIncreateMapProperty(WeatherData* data) {
  for (auto& [property, grown] : data->mapProperty) {
    map->AddMapProperty(property, -grown);
    // Zeroed so that a second call takes nothing away again.
    grown = 0;
  }
  changeEffects(data, Dict<g_emMapProperty, float>::make());
}

// Makes the weather's end leave this property alone, as if it had given nothing so far. With 5
// added and 2 grown, `mapProperty` becomes -5; at the end the map gets +5 for the growth and -5
// for the effect, which is 0. Growth after this call still counts: 1 more makes -4, and the end
// takes away exactly that 1.
void WeatherMapData::forgetShare(g_emMapProperty name) {
  for (auto& weather : Weathers)
    if (weather->added.ContainsKey(name) || weather->mapProperty.ContainsKey(name))
      weather->mapProperty[name] = -weather->added.get(name);
}

// --- While it lasts ---

// A weather that things hold lasts as long as one of them is on the map.
bool WeatherMapData::held(WeatherData* weather) const {
  auto holds = [](int id) {
    Thing* thing = ThingMgr::Instance->FindThingByID(id);
    return thing && thing->AtG && !(thing->ThingType == g_emThingType::Npc && thing->get_IsDeath());
  };
  // A holder that is gone is replaced by the last of `ExBind` for good. With `Bind` 7 and `ExBind`
  // 8, 9, the loss of 7 brings 9 and then 8; if 7 returns to the map later, it holds nothing any
  // more. A dead npc doesn't hold either.
  while (!holds(weather->Bind)) {
    if (weather->ExBind.empty()) return false;
    weather->Bind = weather->ExBind.last();
    weather->ExBind.RemoveAt(weather->ExBind.Count() - 1);
  }
  return true;
}

bool WeatherMapData::isOver(WeatherData* weather) const {
  return world->get_TolSecond() >= weather->EndTime || (weather->Bind > 0 && !held(weather));
}

// It goes on once its mod is back, and no other of its kind has come meanwhile.
bool WeatherMapData::leavesRest(WeatherData* weather) {
  if (isOver(weather)) return true;
  if (!GameEventMgr::m_mapWeathers.ContainsKey(weather->Name)) return false;
  const auto isLike = [&](auto& other) { return other->Kind == weather->Kind; };
  const auto other = std::ranges::find_if(Weathers, isLike);
  if (other != Weathers.end() && (*other)->Name == weather->Name) return true;
  if (other != Weathers.end()) return false;
  WeatherDef* def = defOf(weather->Name);
  // The definition is read anew, since the mod may have come back with other values.
  // `ApplyWeather` isn't used, so the definition's event doesn't happen a second time.
  changeEffects(weather, effectsOf(def));
  for (auto& [property, grown] : weather->mapProperty) map->AddMapProperty(property, grown);
  weather->Modifier = def->Modifier;
  changeModifier(weather->Modifier, true);
  Weathers.Add(weather);
  UpdateShow();
  EventMgr::Instance->EventTrigger(g_emEvent::WeatherUpdate);
  return true;
}

void WeatherMapData::Step(float dt) {
  // The list is emptied before the loop, so each modifier is taken away once.
  for (auto& modifier : std::exchange(LeftModifiers, {})) changeModifier(modifier, false);
  Resting.RemoveAll([this](auto& weather) { return leavesRest(weather); });
  // `UpdateShow` sets the kind from the definition again and again, so the swap is made on each
  // step. At 1 degree rain shows as snow, at 1.5 snow shows as rain; the weathers themselves stay
  // as they are.
  bool frost = map->GetGlobleTemperature() <= 1;
  if (CurWeather == (frost ? g_emWeatherKind::Rain : g_emWeatherKind::Snow))
    CurWeather = frost ? g_emWeatherKind::Snow : g_emWeatherKind::Rain;

  // Gathered first, because `end` would change `Weathers` under the loop. Weathers that things
  // hold don't grow their effects.
  std::vector<Ref<WeatherData>> over;
  for (auto& weather : Weathers) {
    if (isOver(weather))
      over.push_back(weather);
    else if (weather->Bind < 1)
      IncreateMapProperty(weather, dt);
  }
  for (auto& weather : over) end(weather);
  if (!over.empty()) {
    UpdateShow();
    EventMgr::Instance->EventTrigger(g_emEvent::WeatherUpdate);
  }
  strikeByThunder();
  UpdateSound();
  constexpr float HoursPerSecond = 5;
  moveShownHour(dt * HoursPerSecond);
}

// The sky follows the hour, or stops where a weather wants it; it never turns back.
void WeatherMapData::moveShownHour(float hours) {
  float target = LockHour >= 0 ? LockHour : world->get_DayHour();
  float way = target - temphour;
  // Forward across midnight: from 22 to 3 the way is -19 + 24 = 5 hours. A target just behind the
  // shown hour therefore takes nearly a whole round.
  if (way < 0) way += 24;
  temphour = way <= hours ? target : std::fmod(temphour + hours, 24.f);
}

void WeatherMapData::strikeByThunder() {
  constexpr int Safe = 10;  // days
  if (world->DayCount <= Safe || ThunderValue <= 0) return;
  // The chance for one step: `ThunderValue` 1 or more gives 0.0001, and 0.5 gives 0.000055, before
  // the scale.
  float chance = std::min(ThunderValue, 1.f) * 0.00009f + 0.00001f;
  if (!World::RandomRate(chance * RuntimeVar::get_Var()->ThunderStrikeScale)) return;
  int key = map->GetRandomWalkAbleKeyinLifeArea();
  // A point inside a room is spared, and no other one is drawn instead.
  if (!AreaMgr::Instance->roomAt(key)) map->StrikePoint(key, 100, 0.2f);
}

// --- What is seen and heard ---

void WeatherMapData::UpdateShow() {
  // Built anew from all weathers, so one that ended leaves no trace. Where several set the same
  // thing, the last in the list wins. -1 means that no hour is locked, which `moveShownHour`
  // relies on.
  SunTint = {0, 0, 0, 0};
  CurWeather = {};
  ThunderValue = 0;
  LockHour = -1;
  for (auto& weather : Weathers) {
    WeatherDef* def = defOf(weather->Name);
    if (!def) continue;
    if (def->LockHour >= 0) LockHour = def->LockHour;
    // A colour of nothing but zeros means that the definition has no tint.
    if (Color tint = def->get_SunColor(); tint.r + tint.g + tint.b + tint.a > 0) SunTint = tint.withAlpha(1);
    if (def->ShowKind != g_emWeatherKind::None) {
      CurWeather = def->ShowKind;
      CurWeatherWeight = def->ShowWeight;
    }
    if (def->Thunder > 0) ThunderValue = def->Thunder;
  }
}

void WeatherMapData::UpdateSound() {
  // Before the test for silence, because the music's times must pass in a silent game as well.
  startMusic();
  if (Stage::Get().get_Silent()) return;
  float hour = world->get_DayHour();
  // Night begins two hours after sunset and ends two before sunrise: with sunset at 19 the sound
  // changes after 21.
  bool night = hour > m_fSunDown + 2 || hour < m_fSunRise - 2;
  Str key = Str(findEnum("g_emSeason")->nameOf(int(GetSeason()))) + (night ? "False" : "True");
  if (SoundKey != key) {
    SoundKey = key;
    BiomeSeasonData* season = GetSeasonDatas(GetSeason());
    GameWatch::Instance()->PlayUnder2(night ? season->NightSound : season->DaySound);
  }
}

// The game runs alike whether anything is heard or not.
void WeatherMapData::startMusic() {
  constexpr float NoMusic = 31;
  GameWatch& game = *GameWatch::Instance();
  if (BGMPlayTime == NoMusic || GameMain::Instance->TeachMode) return;
  // Due by game time alone: with `BGMPlayTime` 10, every 600 seconds. A piece that can't start now
  // stays due until it can.
  if (world->get_TolSecond() - LastBGM >= BGMPlayTime * 60) {
    LastBGM = world->get_TolSecond();
    musicIsDue_ = true;
  }
  if (!musicIsDue_ || Stage::Get().get_Silent() || game.IsPlayingBGM() || game.IsLoadingBGM()) return;
  // If a piece was due at 600 but began at 900, the next is due at 1200 and still waits until
  // 1500.
  if (world->get_TolSecond() - pieceBegan_ < BGMPlayTime * 60) return;  // the piece before had to wait, too
  musicIsDue_ = false;
  pieceBegan_ = world->get_TolSecond();
  List<Str> ofPlace = FightMapMgr::isVisiting() ? FightMapMgr::visitedPlace()->FightMap->BGM : nullptr;
  const List<Str>& pieces = ofPlace.empty() ? map->get_Biomedef()->BGM : ofPlace;
  // In the first days a biome with a single piece therefore stays without music.
  int first = ofPlace.empty() && world->DayCount < 10 ? 1 : 0;  // the first piece is for later
  if (first < pieces.Count()) game.PlayBGM(pieces[Engine::Random::range(first, pieces.Count())], false);
}

// The message of summer stands while the season's value is at least 0.7 and is taken back below
// that. The one about winter appears at 0.3 or less in autumn and goes once winter is there.
void WeatherMapData::tellSeason() {
  if (world->DayCount < 2 || isLoading()) return;  // once a day, not once a loading
  float left = GetSeasonV();
  switch (GetSeason()) {
    case g_emSeason::Summer:
      if (left >= 0.7f)
        PlayerNews::message(MessageId::SummerCame);
      else
        PlayerNews::endMessage(MessageId::SummerCame);
      break;
    case g_emSeason::Autumn:
      if (left <= 0.3f) PlayerNews::message(MessageId::WinterComes);
      break;
    case g_emSeason::Winter: PlayerNews::endMessage(MessageId::WinterComes); break;
    default: break;
  }
}

}  // namespace Tolvaran
