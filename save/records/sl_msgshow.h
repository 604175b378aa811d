/*
 * Remembers what is hidden, events by string and NPCs by int, and a table of story strings.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_MSGSHOW : public Object {
  GAME_CLASS(SL_MSGSHOW, RECORD)
 public:
  List<Str> eventhide;
  List<int> npchide;
  Dict<Str, Str> story;
};

}  // namespace Tolvaran::SaveLoad
