#pragma once

namespace Tolvaran {

// The pictures, sounds and components of the mods that are on, in place of the former ones
void useModResources();
// Everything that mods bring, as their files are now. Their definitions are read by the next game.
void readMods();
// Brings the list of mods up to date. A running game keeps those that it began with: they stand in its saves.
void findMods();
// For those who make mods, and change their files while the program runs
void readModsBeforeEachGame();
// A mod whose Info.json was mended since: the next game will have it, so a save's list of mods must not call it off.
void findMendedMods();

// Tells those who make mods how many errors these have, and where to read them; again when there are more.
void countFaults();

// Reads the definitions of the mods that are switched on as a new game would. What is wrong stands in ModFaults.
void checkDefinitions();

}  // namespace Tolvaran
