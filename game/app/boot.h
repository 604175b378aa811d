#pragma once

namespace Tolvaran {

void startInterface(bool forDevelopers);

// The scene that the program begins with.
void defineBootScene();

}  // namespace Tolvaran
