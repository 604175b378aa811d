#pragma once

namespace Tolvaran::SaveLoad {

// A crated animal needs nothing beside its marked members.
class SL_PackAnimal : public Object {
  GAME_CLASS(SL_PackAnimal, RECORD)
};

}  // namespace Tolvaran::SaveLoad
