#pragma once
#include <functional>

// Scripts of mods may change definitions whenever a game begins. By then a loaded one is whole already: whoever has
// worked something out by definitions as they were read does so once more.

namespace Tolvaran::OnceBegun {

void act(std::function<void()> then);  // nothing, if the game runs already
void actNow();
void forget();  // that game never begins

}  // namespace Tolvaran::OnceBegun
