#pragma once
// Makes things happen to the sect: draws events every few days, fires those that are due, or any one at once:
//   GameEventMgr::Instance->TriggerEvent(EventId::UnexpectedGuest);
// GetCurDriver() tells how hard this game is.
#include "game/i_manager_module.h"
#include "story/events/event_defs.h"
#include "story/events/event_ids.h"

namespace Tolvaran {

class DifficultyPack;
class Npc;
class Thing;
namespace SaveLoad {
class SL_EVENTDRIVER;
}  // namespace SaveLoad

// Parameters of a planned event.
class EventSaveData : public Object {
  GAME_CLASS(EventSaveData, RECORD)
 public:
  Str txt;
  int param1 = 0;
  int param2 = 0;
  int param3 = 0;
};

class WeightModifier : public Object {
  GAME_CLASS(WeightModifier, RECORD)
 public:
  List<int> IDs;
  float Value = 0;
  float EndTime = 0;
};

class EventBase;

class GameEventMgr : public IManagerModule {
  GAME_CLASS(GameEventMgr)
 public:
  using StoryAnswer = Fn<Str(int)>;

  static inline Ref<GameEventMgr> Instance;
  static inline Dict<Str, Ref<EventDriverDef>> m_mapDrives;
  static inline Dict<int, Ref<EventData>> m_mapEvents;
  static inline Dict<Str, List<int>> m_mapKind2Ids;
  static inline Dict<Str, Ref<WeatherDef>> m_mapWeathers;
  static inline List<Str> illhanditem;  // weathers of the game's own

  Dict<int, float> WeightAddtion = Dict<int, float>::make();
  Dict<Str, Ref<EventBase>> mapEventClass = Dict<Str, Ref<EventBase>>::make();
  Ref<SL_EVENTDRIVER> Data;
  Ref<EventDriverDef> CurDriver;

  GameEventMgr();
  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override;
  void Start();
  void Destroy() override;
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;

  // --- Definitions (game_event_defs.cpp) ---
  void InitDriver();
  void InitEvents();
  void InitWeather();
  EventDriverDef* GetDriverDef(const Str& name);
  Ref<EventDriverDef> GetNewDriverDef(const Str& name);  // a copy to change
  EventDriverDef* GetCurDriver();
  DifficultyPack* GetDifPack();
  void SetDifPack(DifficultyPack* pack);
  WeatherDef* GeWeatherDef(const Str& name);
  bool HasAffixWeather(const Str& name) const;
  EventData* GetEventData(int id) const;
  Dict<int, Ref<EventData>> ForeachEvents() const { return m_mapEvents; }

  // --- Events ---
  int RandomEvent(const Str& kind);  // -1: none
  bool FirstCheck(EventData* event);
  // At a second of the world's time. Null if it is left to the map of a fight.
  EventData* AddEvent(int id, float t, EventSaveData* sdata = nullptr);
  void addEventInDays(int id, float days, const Str& txt, int param1, int param2 = 0, int param3 = 0);
  bool TriggerEvent(int id, Npc* npc = nullptr, const Str& txt = {}, const StoryAnswer& cb = {}, bool jsutpop = false,
                    int sdataid = 0);
  HIDDEN void withdrawNews(int id);  // of an event that is over
  bool TriggerEvent2(int id, Out<Ref<Object>> window, Out<Ref<EventData>> event, const StoryAnswer& cb = {},
                     bool jsutpop = false);
  // Shows only the event's text. Returns the window, or null if it became a message.
  Ref<Object> PopEvent(int id, Npc* npc = nullptr, const Str& txt = {}, const Str& MsgShowType = {});
  void SetWeightModifier(const List<int>& ids, float value, float keeptime, bool remove = false);
  void CheckSchoolEvent(bool debug);  // school_events.cpp
  List<float> GetRandomWillHappen();
  EventBase* GetEventClass(const Str& name);
  HIDDEN static int enemyLevel();  // by the sect's fame
  HIDDEN static bool sectFounded();

  HIDDEN float dropFactor();  // what the present fate makes of a yield

 private:
  void OnDayChange(Thing*, const List<Value>&);
  EventDriverTypeData* drawKind(EventDriverDef* driver, int day);
  void plan(EventDriverTypeData* kind, int day);
  bool mayHappen(EventData* event);
  void foretell(EventData* event, float seconds);
  bool enter(EventData* event, EventSaveData* data);
  void show(EventData* event, Npc* npc, const Str& txt, const StoryAnswer& cb);
};

}  // namespace Tolvaran
