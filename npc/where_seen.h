#pragma once

namespace Tolvaran {

class Thing;

// In a crowd a figure stands beside its place. Only for what is shown: a game runs alike with and without pictures.
Vec3 whereSeen(Thing& thing);

}  // namespace Tolvaran
