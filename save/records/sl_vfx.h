#pragma once

namespace Tolvaran::SaveLoad {

class SL_VFX : public Object {
  GAME_CLASS(SL_VFX, RECORD)
 public:
  List<Ref<VFXInfo>> Infos;
};

}  // namespace Tolvaran::SaveLoad
