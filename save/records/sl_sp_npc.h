#pragma once

namespace Tolvaran::SaveLoad {

class SL_SpNpc : public Object {
  GAME_CLASS(SL_SpNpc, RECORD)
 public:
  List<Ref<Tolvaran::SpNpcInfo>> SpNpcInfo;
  Dict<Str, Ref<OneOffDrop>> Drops;
};

}  // namespace Tolvaran::SaveLoad
