#pragma once

namespace Tolvaran {

class Npc;
class SL_NpcPack;

// The pack of a disciple whom another player has sent. It may come from anybody, so it can hold nothing but what a pack
// holds, no scripts, and no texts that mean more than they say. Throws if there is anything else.
Ref<SL_NpcPack> readStrangersPack(const Str& text);

// A pack as it is sent to others: names that definitions have, numbers, and the texts that the player sees. A mod could
// hide what it knows of him anywhere else.
std::string packForStrangers(const Str& text);

void forgetAllElse(Npc& npc);  // than what he is and looks like

}  // namespace Tolvaran
