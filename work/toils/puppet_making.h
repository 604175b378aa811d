#pragma once

namespace Tolvaran {

class Npc;

// Everybody has one puppet.
struct PuppetMaking {
  static void dropOld(Npc* maker);
  static void awaken(Npc* puppet, Npc* maker);
};

}  // namespace Tolvaran
