// Operations that are declared and not built yet.
#include "map/weather_map_data.h"

namespace Tolvaran {

// A program may hold one definition of a member that isn't inline, so a body here has to go once
// the real one is linked in.
Curve::Curve(std::initializer_list<Vec2>) {}
// What LATER() yields is returned as it is, so it has to convert to float here and to the other
// result types below.
float Curve::at(float) const { return LATER("at"); }
// Without a result to give, LATER() stands as a statement and its value, if it has one, is
// dropped.
void WeatherMapData::Init(Map*) { LATER("init"); }
void WeatherMapData::LoadInit(Map*) { LATER("load init"); }
void WeatherMapData::ChangeDay() { LATER("change day"); }
void WeatherMapData::Step(float) { LATER("step"); }
void WeatherMapData::Update(float) { LATER("update"); }
// A scoped enum takes no plain number implicitly, so LATER() has to yield something that converts
// to it by itself.
g_emSeason WeatherMapData::GetSeason() const { return LATER("get season"); }
float WeatherMapData::GetSeasonV() const { return LATER("get season v"); }
int WeatherMapData::GetSeasonDays() const { return LATER("get season days"); }
// The same expression must also convert to a pointer.
BiomeSeasonData* WeatherMapData::GetSeasonDatas(g_emSeason) const { return LATER("get season datas"); }
float WeatherMapData::GetAutumnWitherValue() const { return LATER("get autumn wither value"); }
float WeatherMapData::GetSeasonPoint(float) const { return LATER("get season point"); }
float WeatherMapData::GetSeasonLingShaIncreaseSpeed(int, int) const {
  return LATER("get season ling sha increase speed");
}
float WeatherMapData::GetLight() { return LATER("get light"); }
float WeatherMapData::GetBaseTemperature() { return LATER("get base temperature"); }
float WeatherMapData::GetTolLCurue(float, float) const { return LATER("get tol l curue"); }
g_emFunLookSkyType WeatherMapData::GetFunLookSkyType() { return LATER("get fun look sky type"); }
// The text is the same as for _BeginWeather(), so the text alone doesn't tell which of the two was
// called.
bool WeatherMapData::BeginWeather(const Str&, bool, int, bool, Npc*, float) { return LATER("begin weather"); }
bool WeatherMapData::CheckWeatherHappen(const Str&, bool) { return LATER("check weather happen"); }
bool WeatherMapData::CheckWeatherExist(const Str&) const { return LATER("check weather exist"); }
bool WeatherMapData::StopWeather(const Str&) { return LATER("stop weather"); }
bool WeatherMapData::StopWeatherImmediate(const Str&) { return LATER("stop weather immediate"); }
void WeatherMapData::ClearAllWeather(bool) { LATER("clear all weather"); }
void WeatherMapData::UpdateShow() { LATER("update show"); }
int WeatherMapData::seasonEnd() const { return LATER("season end"); }
bool WeatherMapData::_BeginWeather(Str, bool, int, bool, Npc*, float) { return LATER("begin weather"); }
void WeatherMapData::ApplyWeather(WeatherDef*, Npc*) { LATER("apply weather"); }
void WeatherMapData::UnApplyWeather(WeatherDef*, Npc*) { LATER("un apply weather"); }
void WeatherMapData::CreateMapPropertySpeed(WeatherData*, WeatherDef*) { LATER("create map property speed"); }
void WeatherMapData::IncreateMapProperty(WeatherData*, float) { LATER("increate map property"); }
void WeatherMapData::RemoveIncreateMapProperty(WeatherData*) { LATER("remove increate map property"); }
bool WeatherMapData::ended(WeatherData*) { return LATER("ended"); }
void WeatherMapData::changeModifier(const Str&, bool) { LATER("change modifier"); }
void WeatherMapData::strikeByThunder() { LATER("strike by thunder"); }
void WeatherMapData::UpdateSound() { LATER("update sound"); }
void WeatherMapData::startMusic() { LATER("start music"); }
// Each text is the operation's name in small words; a new entry should follow that pattern, with
// its parameters left unnamed as they aren't used.
void WeatherMapData::tellSeason() { LATER("tell season"); }

}  // namespace Tolvaran
