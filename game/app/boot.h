#pragma once

namespace Tolvaran {

void chooseLanguage(const Str& name);  // before the interface starts; throws for an unknown one
void startInterface(bool forDevelopers);

// The scene that the program begins with.
void defineBootScene();

}  // namespace Tolvaran
