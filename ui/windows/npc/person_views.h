#pragma once
// What several windows about people show alike: the choice of the first ones, the editor, the window about one person.
#include "ui/bindings/UI_SkillProgressBarDouble.h"
#include "ui/windows/panels/wnd_entry_description_panel.h"

namespace Tolvaran {
namespace UI::InGame {
class UI_SkillGroupPic;
}
class Npc;
class NpcBackstoryData;
enum class g_emNpcSkillType;
}  // namespace Tolvaran

namespace Tolvaran::PersonViews {

using SkillRow = UI::InGame::UI_SkillProgressBarDouble;
using Tags = List<Ref<DrawEntryBtnInfo>>;  // a click explains them
enum Tag { Trait, Relation, BackStory };   // page of UI_FeatureItem

// Those that the page about him lists, in this order
std::span<const g_emNpcSkillType> skillsOf(Npc& npc);
// The bars, the number and the marks of a skill that the person has; not its name.
void showAbility(SkillRow& row, Npc& npc, g_emNpcSkillType kind);
// All that he begins with. Disciples do no common work.
void showSkills(UI::ListView& list, Npc& npc, const std::function<void(SkillRow&, g_emNpcSkillType)>& more = {});
// Lights the group of four skills that he may come furthest in, or is best at now, if there is one.
void markBestGroup(Npc& npc, std::initializer_list<UI::InGame::UI_SkillGroupPic*> marks);
void showTraits(UI::ListView& list, Npc& npc, Tags& tags);
void showBarredWork(UI::ListView& list, Element& whole, Npc& npc);
Str storyOf(Npc& npc, NpcBackstoryData& story);  // with what it does to him
std::vector<Str> relationTitles(Npc& npc);       // what they are to others: "Li's daughter"

}  // namespace Tolvaran::PersonViews
