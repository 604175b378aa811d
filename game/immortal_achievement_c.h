#pragma once

namespace Tolvaran {

// How far a game has come with the achievements of its rules.
class ImmortalAchievementC : public Object {
  GAME_CLASS(ImmortalAchievementC, RECORD)
 public:
  void SetSuccess(const Str& key) { state[key] = 1; }
  void SetFail(const Str& key) { state[key] = -1; }
  int CheckCondition(const Str& key) const { return state.get(key); }  // 0: not known yet
  int GetStateV(const Str& key) const { return statev.get(key); }
  bool CheckStateV(const Str& key, int checkv) const { return GetStateV(key) >= checkv; }
  // Values only rise; false if this one didn't.
  bool SetStateV(const Str& key, int v) {
    if (CheckStateV(key, v)) return false;
    statev[key] = v;
    return true;
  }

  Dict<Str, int> state = Dict<Str, int>::make();
  Dict<Str, int> statev = Dict<Str, int>::make();
};

}  // namespace Tolvaran
