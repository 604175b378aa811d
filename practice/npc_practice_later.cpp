// Operations that are declared and not built yet.
#include "practice/npc_practice.h"

namespace Tolvaran {

bool NpcPractice::AddMagic(const Str&) { return LATER("add magic"); }
bool NpcPractice::LearnDanFormulas(const Str&) { return LATER("learn dan formulas"); }
bool NpcPractice::LearnFabaoFormulas(const Str&) { return LATER("learn fabao formulas"); }
bool NpcPractice::LearnSpell(const Str&) { return LATER("learn spell"); }

}  // namespace Tolvaran
