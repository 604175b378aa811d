#pragma once

namespace Tolvaran {

// Why two players' disciples fight. The service keeps these numbers in its logs.
class CommentFightType : public Object {
  GAME_CLASS(CommentFightType)
 public:
  static constexpr int None = 0, InviteFight = 1, RandomFight = 2, YinTianFight = 3;
};

}  // namespace Tolvaran
