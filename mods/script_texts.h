#pragma once

namespace Tolvaran {

// What is wrong with a text of a definition that is a script, as those of stories are: Lua can't read it, or it asks
// `me` or `world` for something that they don't know. Empty if nothing is, and for all other texts.
std::string faultOfScriptText(std::string_view text);

// Whether a text could do anything, whatever it is used for. Names and sentences can't.
bool mayRun(std::string_view text);
// Whether anything in the files of a folder could: of a mod that the player hasn't switched on, only the rest counts.
bool holdsScripts(const std::string& folder);

}  // namespace Tolvaran
