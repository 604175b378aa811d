/*
 * Keeps missiles by int key in a dictionary that is made at once, with the number ID beside it.
 */
#pragma once

namespace Tolvaran {
class MissileBase;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_MISSILE : public Object {
  GAME_CLASS(SL_MISSILE, RECORD)
 public:
  Dict<int, Ref<MissileBase>> Missiles = Dict<int, Ref<MissileBase>>::make();
  int ID = 0;
};

}  // namespace Tolvaran::SaveLoad
