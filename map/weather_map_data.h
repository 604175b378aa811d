#pragma once
// The climate: seasons, daylight, temperature, and the weathers that pass over the map.
#include "map/weather_data.h"

namespace Tolvaran {

class BiomeSeasonData;
class Map;
class Npc;
class WeatherDef;
class World;
enum class g_emFunLookSkyType;
enum class g_emSeason;
enum class g_emWeatherKind;

// A smooth line through given points; flat before the first and after the last.
class Curve {
 public:
  Curve() = default;
  Curve(std::initializer_list<Vec2> points);
  float at(float time) const;

 private:
  struct Key {
    float time, value, slope;
  };
  std::vector<Key> keys_;
};

class WeatherMapData : public Object {
  GAME_CLASS(WeatherMapData)
 public:
  SAVED List<Ref<WeatherData>> Weathers = List<Ref<WeatherData>>::make();
  SAVED float LastBGM = -3.4028235e38f;
  SAVED List<Str> LeftModifiers;  // of weathers that nobody knows any more: people lose them in the next step
  SAVED HIDDEN List<Ref<WeatherData>> Resting;  // those weathers: they go on once their mod is back
  Ref<Map> map;
  Ref<World> world;
  float TopTemp = 0;
  float m_fSunRise = 0;
  float m_fSunDown = 0;
  float LockHour = -1;
  // A year that has begun keeps its seasons, whatever becomes of the mod that has made them longer.
  SAVED GAMES_OWN int YearLength = 0;
  GAMES_OWN int SpringStart = 0;
  SAVED GAMES_OWN int SummerStart = 0;
  SAVED GAMES_OWN int AutumnStart = 0;
  SAVED GAMES_OWN int WinterStart = 0;
  g_emWeatherKind CurWeather = {};
  float CurWeatherWeight = 0;
  float ThunderValue = 0;
  Color SunTint{0, 0, 0, 0};  // of the shown weather; 0: none
  float BGMPlayTime = 31;     // tenths of a day between pieces; 31: no music
  float temphour = 0;         // the hour that is shown

  void Init(Map* m);
  void LoadInit(Map* m);
  HIDDEN void beginYear();
  void ChangeDay();
  void Step(float dt);
  void Update(float) {}  // the view shows the sky

  // Seasons
  g_emSeason GetSeason() const;
  float GetSeasonV() const;  // what remains of it, 0 to 1
  int GetSeasonDays() const;
  BiomeSeasonData* GetSeasonDatas(g_emSeason season) const;
  float GetAutumnWitherValue() const;
  float GetSeasonPoint(float cday = -1) const;  // 0 to 8 over the year
  float GetSeasonLingShaIncreaseSpeed(int elemKind, int nDayOfYear) const;

  // Light and warmth
  float GetLight();
  HIDDEN float lightOfHour(float hour) const;  // if the weather stays as it is
  float GetBaseTemperature();
  float GetTolLCurue(float from, float d) const;
  float lightAt(float hour) const { return LCurue.at(hour); }
  g_emFunLookSkyType GetFunLookSkyType();

  // Weathers
  bool BeginWeather(const Str& name, bool over = false, int bind = 0, bool didnow = false, Npc* caster = nullptr,
                    float tongling = 0);
  bool CheckWeatherHappen(const Str& name, bool needCheckAffix = false);
  bool CheckWeatherExist(const Str& name) const;
  bool CheckHadWeather(const Str& weathername) const { return weathername.empty() || CheckWeatherExist(weathername); }
  bool StopWeather(const Str& name);
  bool StopWeatherImmediate(const Str& name);
  void ClearAllWeather(bool checkDispel = false);
  HIDDEN void forgetShare(g_emMapProperty name);  // of the weathers in it; their end takes nothing of it back
  void UpdateShow();                              // what the sky shows now; the view reads it

 private:
  bool _BeginWeather(Str name, bool over, int bind, bool didnow, Npc* caster, float tongling);
  void ApplyWeather(WeatherDef* def, Npc* caster);
  void UnApplyWeather(WeatherDef* def, Npc* caster);
  static Dict<g_emMapProperty, float> effectsOf(WeatherDef* def);
  void changeEffects(WeatherData* data, Dict<g_emMapProperty, float> now);
  void CreateMapPropertySpeed(WeatherData* data, WeatherDef* def);
  void IncreateMapProperty(WeatherData* data, float dt);
  void RemoveIncreateMapProperty(WeatherData* data);
  bool isOver(WeatherData* weather) const;
  bool leavesRest(WeatherData* weather);
  bool held(WeatherData* weather) const;
  void end(WeatherData* weather, Npc* caster = nullptr);
  void changeModifier(const Str& name, bool add);
  void moveShownHour(float hours);
  void strikeByThunder();
  void UpdateSound();
  void startMusic();
  void tellSeason();

  Curve TCurue, LCurue, DCurue, MTCurue;
  float m_fLight = 0, m_fTemperature = 0;
  int m_nFrameUpdateLight = -1, m_nFrameUpdateTemp = -1;
  Str SoundKey;
  std::vector<Str> beginning_;  // just now
  float pieceBegan_ = -3.4028235e38f;
  bool musicIsDue_ = false;  // as soon as the piece before is over
};

}  // namespace Tolvaran
