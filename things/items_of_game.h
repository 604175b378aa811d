#pragma once

namespace Tolvaran {

inline Set<Str> itemsOfGame;  // those that it has without mods

}  // namespace Tolvaran
