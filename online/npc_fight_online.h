#pragma once

namespace Tolvaran {

// Fetches the disciples that other players have sent to fight.
class NpcFightOnline : public Object {
  GAME_CLASS(NpcFightOnline)
 public:
  void Step(float /*dt*/) { LATER("fights with other players' disciples"); }
};

}  // namespace Tolvaran
