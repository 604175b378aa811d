#pragma once

namespace Tolvaran {
class ModifierBase;
class ModifierDef;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_MODIFIERS : public Object {
  GAME_CLASS(SL_MODIFIERS, RECORD)
 public:
  Dict<int, Ref<ModifierBase>> data = Dict<int, Ref<ModifierBase>>::make();
  int id = 0;
  Dict<Str, Ref<ModifierDef>> defs;  // what those in force have done: its mod may be gone later, or say something else
};

}  // namespace Tolvaran::SaveLoad
