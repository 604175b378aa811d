#pragma once

namespace Tolvaran::ThingStep {

// Fires once on or after a day, at a random second of it.
class DayCheck : public Object {
  GAME_CLASS(DayCheck)
 public:
  SAVED int Day = 0;
  SAVED float DaySec = 0;

  bool Check(int addDay);  // when it fires, the next day is that many days from now
  void CreateNextCheckDayAndDaySec(int addDay);
  void SetDay(int day);
};

}  // namespace Tolvaran::ThingStep
