#pragma once

namespace Tolvaran {

// What is wrong with a text of a definition that is a script, as those of stories are: Lua can't read it, or it asks
// `me` or `world` for something that they don't know. Empty if nothing is, and for all other texts.
std::string faultOfScriptText(std::string_view text);

}  // namespace Tolvaran
