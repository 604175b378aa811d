/*
 * Keeps what drives events from one session to the next: the difficulty pack, event data by int
 * key, weight modifiers and the day on which a type of event last happened.
 */
#pragma once

namespace Tolvaran {
class DifficultyPack;
class EventSaveData;
class WeightModifier;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_EVENTDRIVER : public Object {
  GAME_CLASS(SL_EVENTDRIVER, RECORD)
 public:
  Ref<DifficultyPack> DifPack;
  Str Driver;
  int LastDangerous = 0;
  int LastSerious = 0;
  // Starts below zero, since 0 would read as a try made on day 0.
  int LastTryDay = -2;
  int EventDataID = 0;
  List<List<float>> Events = List<List<float>>::make();
  Dict<int, Ref<EventSaveData>> EventData = Dict<int, Ref<EventSaveData>>::make();
  Dict<Str, int> LastHappen = Dict<Str, int>::make();
  List<Ref<WeightModifier>> WeightModifiers = List<Ref<WeightModifier>>::make();

  int GetLastHappen(const Str& type) const { return LastHappen.get(type); }
  // A second call for the same type overwrites the first, so one day per type is kept.
  void SetLastHappen(const Str& type, int day) { LastHappen[type] = day; }
};

}  // namespace Tolvaran::SaveLoad
