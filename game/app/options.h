#pragma once
#include "engine/app/app.h"

namespace Tolvaran {

// What the program was started with.
struct Options {
  Engine::AppOptions app;
  std::string script;                  // run instead of the game, without a window
  std::vector<std::string> arguments;  // of the script
  std::string language;                // chosen before the start, as in the menu
  bool uiDev = false;                  // reads changed window layouts anew while the game runs
  std::optional<int> inspectorPort;    // for tools that look into the game
  bool test = false;                   // with the developers' commands
  bool help = false;
};

extern const char* const Usage;
Options readOptions(const std::vector<std::string>& words);  // throws std::invalid_argument

}  // namespace Tolvaran
