#pragma once

namespace Tolvaran {

// A trial of the map that is being edited, with a party of strangers. The map comes back as it was.
class RPGDebug : public Object {
  GAME_CLASS(RPGDebug)
 public:
  static inline Ref<RPGDebug> inst;  // from the first question until the editor is back

  Str world = "DebugWorld";  // whose rules and scripts hold
  Str map = "debugtestmap";  // as which map it is played
  int npccount = 2;
  bool allgod = false;  // nobody is hurt

  RPGDebug();
  ~RPGDebug() override;
  void EnterDebug();

 private:
  static inline Str s_world, s_map;  // for the next one
};

}  // namespace Tolvaran
