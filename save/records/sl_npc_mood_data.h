/*
 * Keeps an NPC's moods as a list of NpcMood, with the floats RValue and CValue and a table of
 * floats by string.
 */
#pragma once

namespace Tolvaran {
class NpcMood;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_NpcMoodData : public Object {
  GAME_CLASS(SL_NpcMoodData, RECORD)
 public:
  int MID = 0;
  float RValue = 0;
  float CValue = 0;
  List<Ref<NpcMood>> Moods = List<Ref<NpcMood>>::make();
  Dict<Str, float> MoodValueTol = Dict<Str, float>::make();
};

}  // namespace Tolvaran::SaveLoad
