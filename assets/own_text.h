#pragma once

namespace Tolvaran {

// For questions about what is the player's: his saves, settings and mods. They are asked in the words of the game's own
// dictionaries, whatever mods translate and scripts add. In a language that a mod brings they are in English, and its
// own words stand below a question.
Str ownText(const Str& question, const List<Value>& arguments = {});

// Alone on a button or in a title, drawn in the game's own font: the language's could make signs of it.
Str ownCaption(const Str& text);

// Then a window may say anything. What goes to others needs a question first.
bool isInModsLanguage();

// For words of the language in use that go into the player's files, such as the name of what he begins to make. At
// whoever gets these from him they count as his: a translation that could be a script only looks like one then.
Str withoutScripts(const Str& translated);

}  // namespace Tolvaran
