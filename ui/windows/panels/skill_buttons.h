#pragma once
// What all rows of skill buttons share.

namespace Tolvaran {
class BodyPractice;
class FightSkillDef;
class Npc;
class NpcMagicBnt;
namespace UI {
class ComboBox;
}
}  // namespace Tolvaran

namespace Tolvaran::ThingPanel {

FightSkillDef* shownSkill(const Str& name);            // null for one that gets no button
float pauseLeft(Npc* npc, FightSkillDef* skill);       // the share of its pause that is left; 0 or less: it can be cast
NpcMagicBnt* offeredMagic(Npc* npc, const Str& name);  // null for one that gets no button now
void CastNpcSkill(Npc* npc, FightSkillDef* skill);     // at once, or when the player has chosen a target
void showAttitudes(UI::ComboBox& box, Npc* npc, BodyPractice* body);

}  // namespace Tolvaran::ThingPanel
