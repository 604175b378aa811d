#pragma once

namespace Tolvaran {

class Object;

// Whether an object is a part of what only the player uses: questions that the game asks him, and windows with his
// saves, settings, mods, account, comments and whatever he makes for all his games. Scripts of mods could press his
// buttons, or change what he believes to press.
bool isOfPlayersWindow(const Object* object);
bool isPlayersWindow(std::string_view className);
bool isOpenedByPlayerAlone(std::string_view className);  // in a running game

}  // namespace Tolvaran
