/*
 * Plain save data: one list of object references, without any logic.
 */
#pragma once

namespace Tolvaran {
class VFXInfo;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_VFX : public Object {
  GAME_CLASS(SL_VFX, RECORD)
 public:
  List<Ref<VFXInfo>> Infos;
};

}  // namespace Tolvaran::SaveLoad
