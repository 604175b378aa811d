#pragma once

namespace Tolvaran {

class Npc;

// Draws the parts of a human face by lot, on the random stream of portraits.
struct FaceLots {
  bool male, child;
  int looks;  // the highest AppearanceLevel among the traits; above 0: more faces, also plain ones

  int eyes() const;
  int mouth() const;
  int nose() const;
  int eyebrows() const;
  int ear() const;

  static void seed(int seed);  // one seed, one face
  static int draw(float middle, float spread, int least, int most);
};

// The face of an NPC. The parts are drawn by lot once and noted on the NPC, which keeps them until it grows up,
// takes an elixir that changes its looks, or the player chooses others.
struct Face {
  int ageLevel;  // 0 a child, 3 old
  int leftEye, rightEye, mouth, nose, eyebrows, ear;
  bool kept;  // nothing was drawn anew, except for parts that were never chosen

  static Face of(Npc& npc);  // without noting anything: a look at somebody leaves the game as it is
  static void settle(Npc& npc);

  static int ageLevelOf(float age, float maxAge);
  static int ageLevelOf(Npc& npc);
  static bool isOfChild(Npc& npc);  // also if its owner has grown up since
  static int looksOf(Npc& npc);
  // How the same hairdo is dyed and adorned. Everybody is born with one of the first few.
  static constexpr int HairWays = 8, BornHairWays = 4;
  static int hairWayOf(int seed);
  static int hairWayOf(const Npc& npc);
  static void standApart(Npc& newcomer);  // from who lives in the sect already
};

}  // namespace Tolvaran
