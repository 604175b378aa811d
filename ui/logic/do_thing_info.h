#pragma once

namespace Tolvaran {

class Thing;

// One pick of a target.
class DoThingInfo : public Object {
  GAME_CLASS(DoThingInfo)
 public:
  Ref<Tolvaran::Thing> Thing;
  int DoCount = 0;  // further times that it is done
};

}  // namespace Tolvaran
