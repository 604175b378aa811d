#pragma once
// What the program asks of the system when it starts.

namespace Tolvaran {

// Lets the system give memory in large pages from now on. Much of the game's time goes into finding its many objects,
// and of a start's into asking for one small page after the other.
void useLargePages();

// Some starters close the outputs to get rid of messages. These would go into whatever is opened first in their place,
// the connection to the screen or a save.
void replaceClosedOutputs();

// To delete a folder each level of it is opened, and a folder from elsewhere can have thousands.
void allowManyFiles();

}  // namespace Tolvaran
