#pragma once

namespace Tolvaran {

inline Set<Str> itemsOfGame, buildingsOfGame;  // those that it has without mods

}  // namespace Tolvaran
