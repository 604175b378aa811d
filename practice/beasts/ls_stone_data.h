#pragma once

namespace Tolvaran {

// A stone in which beasts rest that live together.
class LsStoneData : public Object {
  GAME_CLASS(LsStoneData)
 public:
  static constexpr float _NeedT = 1800;

  SAVED int NpcId = 0;  // the first; 0 once it has left
  SAVED int BdId = 0;   // the building that holds it
  SAVED float t = 0;    // seconds on the way back to life
  SAVED List<int> SymbiosisNpcIds;

  int get_MainStoneNpc() const { return NpcId; }
  Str get_SymbiosisFlag();
  static float get_NeedT();
  void RemoveNpc(int id);
  bool NeedRemove() const { return NpcId == 0 && SymbiosisNpcIds.empty(); }
  void ForEachNpc(const Action<int>& act) const;

 private:
  std::optional<Str> flag_;
};

}  // namespace Tolvaran
