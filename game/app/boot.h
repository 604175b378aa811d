#pragma once

namespace Tolvaran {

void chooseLanguage(const Str& name);  // before the interface starts; throws for an unknown one
void startInterface(bool forDevelopers);
void tellOfMissingFont();  // in a box of the desktop's, as no window could

// The scene that the program begins with.
void defineBootScene();

}  // namespace Tolvaran
