#pragma once
// What the choice of the first people and the window about one person both show.
#include "ui/bindings/UI_SkillProgressBarDouble.h"

namespace Tolvaran {
class Npc;
enum class g_emNpcSkillType;
}  // namespace Tolvaran

namespace Tolvaran::PersonViews {

// The bars, the number and the marks of a skill that the person has; not its name.
void showAbility(UI::InGame::UI_SkillProgressBarDouble& row, Npc& npc, g_emNpcSkillType kind);
std::vector<Str> relationTitles(Npc& npc);  // what they are to others: "Li's daughter"

}  // namespace Tolvaran::PersonViews
