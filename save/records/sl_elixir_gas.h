/*
 * Stores a float per element kind, in a dictionary that is made at once, and the current effect as
 * a string.
 */
#pragma once

namespace Tolvaran {
enum class g_emElementKind;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_ElixirGas : public Object {
  GAME_CLASS(SL_ElixirGas, RECORD)
 public:
  Dict<g_emElementKind, float> ElixirGas = Dict<g_emElementKind, float>::make();
  Str CurEffect;
};

}  // namespace Tolvaran::SaveLoad
