#pragma once

namespace Tolvaran {

class CommandMenu;

// Parts of the branch "debug" that have a file of their own
CommandMenu jianghuCommands();
void dropArtwork();
void addItemSpawning(CommandMenu& menu);

}  // namespace Tolvaran
