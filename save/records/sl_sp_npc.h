/*
 * Lists SpNpcInfo entries and keeps OneOffDrop records by string key.
 */
#pragma once

namespace Tolvaran {
class OneOffDrop;
class SpNpcInfo;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_SpNpc : public Object {
  GAME_CLASS(SL_SpNpc, RECORD)
 public:
  // Written with its namespace because the member bears the name of its type.
  List<Ref<Tolvaran::SpNpcInfo>> SpNpcInfo;
  Dict<Str, Ref<OneOffDrop>> Drops;
};

}  // namespace Tolvaran::SaveLoad
