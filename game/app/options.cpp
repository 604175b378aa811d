/*
 * Turns the words of the command line into Options, from left to right in one pass. Each option
 * takes its own values by moving the shared position `next`, and whatever can't be understood
 * throws. Which screen a script gets is settled only after the last word.
 */
#include "game/app/options.h"

#include <cstdio>
#include <stdexcept>

namespace Tolvaran {

const char* const Usage =
    "tolvaran [OPTION ...]\n"
    "  --size WIDTHxHEIGHT    of the window; 1280x720 unless given\n"
    "  --full-screen\n"
    "  --user-dir DIR         for saves, settings and logs\n"
    "  --language NAME        cn, OfficialEnglish, or one that a mod brings; it is kept for later starts\n"
    "  --ui-dev               shows changed window layouts at once\n"
    "  --test                 with the developers' commands and console\n"
    "  --inspector [PORT]     with --test: tools of this machine can look into the game; 4996 unless given\n"
    "  --pictures             with --headless: draws into memory, so that the script can save pictures\n"
    "  --headless FILE.lua [ARGUMENT ...]\n"
    "                         runs a script without a window; without --user-dir it leaves no files\n";

Options readOptions(const std::vector<std::string>& words) {
  Options options;
  auto& app = options.app;
  bool pictures = false;
  size_t next = 0;
  auto take = [&](const std::string& option) {
    if (next == words.size()) throw std::invalid_argument(option + " needs a value");
    return words[next++];
  };
  while (next < words.size()) {
    std::string word = words[next++];
    if (word == "--help" || word == "-h") {
      options.help = true;
    } else if (word == "--size") {
      // Catches whatever follows the height: "1280x720" fills two fields and passes, "1280x720p"
      // fills three and "1280x" only one, so both are refused.
      char end;
      if (sscanf(take(word).c_str(), "%dx%d%c", &app.width, &app.height, &end) != 2 || app.width < 1 || app.height < 1)
        throw std::invalid_argument("--size is written like 1280x720");
    } else if (word == "--full-screen") {
      app.fullScreen = true;
    } else if (word == "--user-dir") {
      app.userFolder = take(word);
    } else if (word == "--language") {
      options.language = take(word);
    } else if (word == "--ui-dev") {
      options.uiDev = true;
    } else if (word == "--inspector") {
      constexpr int UsualPort = 4996, MostPorts = 65536;
      // The port may be left out, so the next word is only looked at, and taken if it is a number.
      // In "--inspector --test" the second word stays for the loop.
      auto port = next < words.size() ? parseNumber<int>(words[next]) : std::nullopt;
      if (port) ++next;
      if (port.value_or(UsualPort) < 0 || port.value_or(UsualPort) >= MostPorts)
        throw std::invalid_argument("ports go up to 65535");
      options.inspectorPort = port.value_or(UsualPort);
    } else if (word == "--test") {
      options.test = true;
    } else if (word == "--pictures") {
      pictures = true;
    } else if (word == "--headless") {
      options.script = take(word);
      // All further words belong to the script, even those that look like options, so --pictures
      // has an effect only before --headless.
      options.arguments.assign(words.begin() + next, words.end());
      next = words.size();
    } else {
      throw std::invalid_argument("unknown option " + word);
    }
  }
  if (!options.script.empty()) app.screen = pictures ? Engine::Screen::Memory : Engine::Screen::None;
  return options;
}

}  // namespace Tolvaran
