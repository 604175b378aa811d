#pragma once

namespace Tolvaran::SaveLoad {

// What an art or a method gives for good to whoever knows it.
class SL_Gifts : public Object {
  GAME_CLASS(SL_Gifts, RECORD)
 public:
  List<Str> Magics;
  Str Modifier;
};

class SL_Taught : public Object {
  GAME_CLASS(SL_Taught, RECORD)
 public:
  Dict<Str, Ref<SL_Gifts>> Arts = Dict<Str, Ref<SL_Gifts>>::make();
  Dict<Str, Ref<SL_Gifts>> Gongs = Dict<Str, Ref<SL_Gifts>>::make();
};

}  // namespace Tolvaran::SaveLoad
