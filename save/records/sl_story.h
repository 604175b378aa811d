#pragma once

namespace Tolvaran {
class SecretData;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_STORY : public Object {
  GAME_CLASS(SL_STORY, RECORD)
 public:
  List<Ref<SecretData>> Secrets;
  Dict<int, float> LastTrigger;
};

}  // namespace Tolvaran::SaveLoad
