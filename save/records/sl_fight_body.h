/*
 * Declares a record that has no fields of its own.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_FightBody : public Object {
  GAME_CLASS(SL_FightBody, RECORD)
};

}  // namespace Tolvaran::SaveLoad
