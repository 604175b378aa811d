/*
 * Wraps a single reference to an ImmortalAchievementC, which SL_GAME keeps as slDifficult.
 */
#pragma once

namespace Tolvaran {
class ImmortalAchievementC;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_Difficult : public Object {
  GAME_CLASS(SL_Difficult, RECORD)
 public:
  Ref<ImmortalAchievementC> ac;
};

}  // namespace Tolvaran::SaveLoad
