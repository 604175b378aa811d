#pragma once
// The keys that stand for buttons of the main screen.

namespace Tolvaran {

class Wnd_GameMain;

void pressHotKeys(Wnd_GameMain& screen);             // in each frame
Str menuEntryOfKey();                                // the round button whose key has just gone down
Str withHotKey(const Str& tip, const Str& binding);  // a tooltip that also names the key, if there is one

}  // namespace Tolvaran
