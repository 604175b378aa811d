#pragma once
// What the windows of an adventure tell of somebody's health and energy.

namespace Tolvaran {

class Npc;

// Ling, or the qi of a body cultivator.
struct Energy {
  float now = 0, most = 0;
  bool ofBody = false;

  static Energy of(Npc* npc);
  static Energy ofEnemy(Npc* npc);  // also of those whose power lies in their soul
  float share() const { return most > 0 ? std::clamp(now / most, 0.f, 1.f) : 0; }
};

Str vitalsTip(Npc* npc, const Str& healthCaption, bool withEnergy);
bool keyReleased(const Str& binding);

}  // namespace Tolvaran
