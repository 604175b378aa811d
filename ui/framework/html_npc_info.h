#pragma once
// Somebody's card in the middle of a rich text: "[npc]12[/npc]", with the id of the NPC. Those who are in no game are
// described by what a mod's description says of them: <NpcInfo Name = "..." Age = "..." ...>.
#include "uikit/loader.h"

namespace Tolvaran {

class Npc;

struct HtmlNpcInfo {
  static constexpr std::string_view Address = "npccard://";  // and the id: by this a loader is asked for it
  static inline Str resource;                                // the card's component

  static void install();
  static void show(UI::Loader& loader, Npc* npc);
  static Str described(const Str& attributes);
};

}  // namespace Tolvaran
