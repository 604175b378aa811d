#pragma once
// Somebody's card in the middle of a rich text: "[npc]12[/npc]", with the id of the NPC.
#include "uikit/loader.h"

namespace Tolvaran {

class Npc;

struct HtmlNpcInfo {
  static constexpr std::string_view Address = "npccard://";  // and the id: by this a loader is asked for it
  static inline Str resource;                                // the card's component

  static void install();
  static void show(UI::Loader& loader, Npc* npc);
};

}  // namespace Tolvaran
