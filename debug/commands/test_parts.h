#pragma once

namespace Tolvaran {

class BuildingThing;
class CommandMenu;
class Npc;

// What the branch "test" does to people and buildings, in files of their own
void changeGong(Npc& npc);
void addMagicTest(CommandMenu& menu);
void addPeopleTests(CommandMenu& menu);  // their relations, stories and words
void addStoryTests(CommandMenu& menu);
void addNoticeTest(CommandMenu& menu);

void makeBuilding(const Str& name);
void showAtWork(BuildingThing& building);
void logBuildingNames();

}  // namespace Tolvaran
