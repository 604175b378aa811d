#pragma once

namespace Tolvaran {

// For questions about what is the player's: his saves, settings and mods. They are asked in the words of the game's own
// dictionaries, whatever mods translate and scripts add. In a language that a mod brings they are in English, and its
// own words stand below a question.
Str ownText(const Str& question, const List<Value>& arguments = {});

}  // namespace Tolvaran
