#pragma once

namespace Tolvaran {

class CommandMenu;
class Npc;

// Parts of the branch "current target", in this order
void addSpiritTests(CommandMenu& menu);  // spirits, embryos of treasures, beasts
void addNeedTests(CommandMenu& menu);    // needs and base properties
void addBodyTests(CommandMenu& menu);    // wounds, ling, levels, life and death
void addFightTests(CommandMenu& menu);   // skills, flight, stories; items
void addCultivationTests(CommandMenu& menu);
void addToolTests(CommandMenu& menu);
// Of the tools these three stand among what concerns cultivation.
void addRenaming(CommandMenu& menu);
void addRewardMaking(CommandMenu& menu);
void addSkill(Npc& npc, const Str& name);

CommandMenu bodyPracticeCommands();
CommandMenu godPracticeCommands();

}  // namespace Tolvaran
