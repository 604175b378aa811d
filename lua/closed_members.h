#pragma once
#include "core/object/class.h"

namespace Tolvaran {

// Whether a member or an operation decides about more than the running game: about saves, settings, accounts, mods, the
// program itself. Scripts can ruin the game that they run in, and nothing else.
bool isOutsideOfGame(const Class& owner, std::string_view member);

// Whether objects of this class are made once for all games: definitions, buttons for what is selected and the like.
bool outlivesGame(const Class& kind);

// A definition's name, and what a thing's definition is one of, stand in saves.
bool findsDefinition(const Class& kind, std::string_view member);

// Whether the game keeps all its people, things, areas or the like there, or an operation gives such a list. Scripts
// may read it.
bool holdsAllThereIs(const Class& owner, std::string_view name);

}  // namespace Tolvaran
