#pragma once

namespace Tolvaran {

class CommandMenu;

// Parts of the branch "system" that have a file of their own
void addLing(CommandMenu& menu);
void addDumps(CommandMenu& menu);
void addCalendar(CommandMenu& menu);

void addTestMessage(int id, int number);

}  // namespace Tolvaran
