#pragma once

namespace Tolvaran {

// What is wrong with a text of a definition that is a script, as those of stories are: Lua can't read it, or it asks
// `me` or `world` for something that they don't know. Empty if nothing is, and for all other texts.
std::string faultOfScriptText(std::string_view text);

// Whether a language's folder holds more than words: of a mod that the player hasn't switched on, only words count.
// What is shown may have the marks that are known to be harmless; whatever else stands there must not read as a script.
bool holdsScripts(const std::string& folder);

}  // namespace Tolvaran
