#pragma once

namespace Tolvaran {

// What happened in a fight: the first argument of FightDriverEvent.
enum class g_emFightDriverEvent {
  None,
  WeatherRemove,
  WeatherAdd,
  CastSkill,
  ModifierAdd,
  ModifierRemove,
  BodyPartBroken,
  Death,
  WeatherShowAdd,
  ChangeStage,
  Message
};

}  // namespace Tolvaran
