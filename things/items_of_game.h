#pragma once

namespace Tolvaran {

inline Set<Str> itemsOfGame, buildingsOfGame;  // those that it has without mods
inline Dict<Str, float> fishOfGame;            // and what its fish weigh

}  // namespace Tolvaran
