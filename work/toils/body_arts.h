#pragma once
// What the player sees of a body cultivator's leaps and blows.

namespace Tolvaran {

class Npc;

// How high a figure is over its place.
class FigureLift {
 public:
  void set(Npc* npc, float height);
  float get() const { return height_; }

 private:
  float height_ = 0;
};

// Strikes with a super part, at the most so many seconds until it hits. Zero: the part has no movement of its own.
float showBlow(Npc* npc, const Str& part, Vec3 at, Vec3 enemy, float longest);
void showGuard(Npc* npc, const Str& part);

}  // namespace Tolvaran
