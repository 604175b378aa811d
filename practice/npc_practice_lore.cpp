// Magics, recipes and talismans that somebody knows.
#include "practice/npc_practice.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "things/player_news.h"

namespace Tolvaran {

// Makes the list on first use and keeps names unique; the result tells whether the name was new.
static bool learn(List<Str>& known, const Str& name) {
  if (!known) known = List<Str>::make();
  if (known.Contains(name)) return false;
  known.Add(name);
  return true;
}

bool NpcPractice::AddMagic(const Str& name) {
  // A magic known already must not be announced again, so the news waits for a new entry.
  if (!learn(Magics, name)) return false;
  if (realPlayers()) PlayerNews::light(IllHandType::MiaoFa, IllHandLabel::Magic, name);
  return true;
}

// No news for these three: they only report whether the name was new.
bool NpcPractice::LearnDanFormulas(const Str& name) { return learn(DanFormulas, name); }
bool NpcPractice::LearnFabaoFormulas(const Str& name) { return learn(FabaoFormulas, name); }
bool NpcPractice::LearnSpell(const Str& name) { return learn(Spells, name); }

}  // namespace Tolvaran
