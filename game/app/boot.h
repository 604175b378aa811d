#pragma once

namespace Tolvaran {

// Defines the scene that the program begins with.
void defineBootScene();

}  // namespace Tolvaran
