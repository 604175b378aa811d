#pragma once

namespace Tolvaran::SaveLoad {

// What a worn item gives as a whole, by the definition that it had when it was put on.
class SL_WornGifts : public Object {
  GAME_CLASS(SL_WornGifts, RECORD)
 public:
  Str ToolModifier;
  Str Modifier;
  Str NpcMod;
};

}  // namespace Tolvaran::SaveLoad
