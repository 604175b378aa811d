/*
 * Runs commands given as a line of text: Execute splits it at blanks, finds a handler by the first
 * word and passes it all the words, so args[0] is the command itself. Except for JustTest, the
 * handlers call functions set by the program, and skip the call while these are empty.
 */
#include "debug/inspector/custom_cmd.h"

namespace Tolvaran::RemoteDebugger {

// Two blanks side by side have an empty word between them.
static std::vector<std::string> split(std::string_view text, std::string_view separators) {
  // There is at least one piece, even for an empty text, so Execute can read words[0] unchecked.
  std::vector<std::string> pieces;
  for (size_t from = 0, end = 0; end != text.npos; from = end + 1) {
    end = text.find_first_of(separators, from);
    pieces.emplace_back(text.substr(from, end - from));
  }
  return pieces;
}

bool CustomCmd::Execute(std::string_view line) {
  static const std::unordered_map<std::string, void (*)(const Words&)> handlers = {
      {"JustTest", JustTest},       {"HideNpcAndUI", HideNpcAndUI}, {"ShowNpcAndUI", ShowNpcAndUI},
      {"Goto", GoAndRotaionCamera}, {"RotaCamera", RotaCamera},
  };
  Words words = split(line, " \t\r\n\v\f");
  // A line that starts with a blank has an empty first word, and so finds no command.
  auto found = handlers.find(words[0]);
  if (found == handlers.end()) return false;
  found->second(words);
  return true;
}

void CustomCmd::JustTest(const Words& args) { KLog::Info("Just Test Cmd : {0}", args[0]); }

void CustomCmd::HideNpcAndUI(const Words&) {
  if (callHideNpcAndUI) callHideNpcAndUI();
}

void CustomCmd::ShowNpcAndUI(const Words&) {
  if (callShowNpcAndUI) callShowNpcAndUI();
}

void CustomCmd::GoAndRotaionCamera(const Words& args) {
  if (args.size() < 2) throw std::invalid_argument("Goto needs a place, such as 10,20,0");
  Words place = split(args[1], ",");
  // A place without exactly three parts is ignored, while a part that isn't a number is an error.
  if (place.size() != 3 || !callGoAndRotaionCamera) return;
  int at[3];
  for (size_t i = 0; i < 3; ++i) {
    auto number = parseNumber<int>(place[i]);
    if (!number) throw std::invalid_argument("not a whole number: " + place[i]);
    at[i] = *number;
  }
  callGoAndRotaionCamera(at[0], at[1], at[2]);
}

void CustomCmd::RotaCamera(const Words&) {
  constexpr int World = 1;
  // At 45 per second around y, a time of 8 comes to 360.
  if (callRotaCamera) callRotaCamera(0, 45, 0, World, 8);
}

}  // namespace Tolvaran::RemoteDebugger
