#pragma once

namespace Tolvaran {
class ModifierBase;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_MODIFIERS : public Object {
  GAME_CLASS(SL_MODIFIERS, RECORD)
 public:
  Dict<int, Ref<ModifierBase>> data = Dict<int, Ref<ModifierBase>>::make();
  int id = 0;
};

}  // namespace Tolvaran::SaveLoad
