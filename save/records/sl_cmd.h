/*
 * Record without fields of its own, which gives only a type.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SL_CMD : public Object {
  GAME_CLASS(SL_CMD, RECORD)
};

}  // namespace Tolvaran::SaveLoad
