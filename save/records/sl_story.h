/*
 * Keeps secrets, stories already told and, by int key, a float for the last trigger.
 */
#pragma once

namespace Tolvaran {
class SecretData;
class ToldStory;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_STORY : public Object {
  GAME_CLASS(SL_STORY, RECORD)
 public:
  List<Ref<SecretData>> Secrets;
  Dict<int, float> LastTrigger;
  List<Ref<ToldStory>> Told;
};

}  // namespace Tolvaran::SaveLoad
