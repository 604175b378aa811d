#pragma once
// Names that the game puts together are told in the language of the day, also in a game that began in another. What
// they are made of is kept as words: somebody's own name ("=Bo"), a race ("@Bear") or a Chinese text of the game.

namespace Tolvaran {

class Npc;

Str nameWordOf(Npc& npc);
Str toldName(const Str& word);

}  // namespace Tolvaran
