#pragma once
#include "engine/scene/component.h"

namespace Tolvaran {

// What the members of a line of masters and disciples call each other.
class KinShipTest : public Engine::Component {
  GAME_CLASS(KinShipTest)
 public:
  struct ShipData {
    std::string Value;  // read from its end: the way from the founder, by the numbers of disciples
    int ChildCount = 0;
    int ID = sid++;

    ShipData AndChild() { return {std::to_string(ChildCount++) + Value}; }
  };

  // Notes what the first is to the second: "1 to 0 :徒弟 1,2".
  HIDDEN Str CheckShip(const ShipData& who, const ShipData& target);

 protected:
  void onFirstFrame() override;

 private:
  static inline int sid = 0;
  std::map<std::string, std::string> save;  // an example of each kind of kinship
};

}  // namespace Tolvaran
