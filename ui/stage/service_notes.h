#pragma once

namespace Tolvaran {

// What the online services have to say to the player: "waiting" with a text that may change and ends when it is empty;
// "starting" with what the menu is still doing;
// "service failed" with a text, whether trying again may help, and who hears whether the player wants that;
// "not signed in" with a text and who hears whether to try again.
void tellOfServices(const Str& what, const Value& value);

}  // namespace Tolvaran
