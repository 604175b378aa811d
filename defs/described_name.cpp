/*
 * Joins a word for a material or quality to a thing's name for display. The name first loses a
 * beginning that repeats the word, then its capital if it now stands within a sentence, and
 * JoinName puts both together. Whether the language puts spaces between words decides how
 * repetition is found.
 */
#include "defs/described_name.h"

#include "assets/tf_mgr.h"
#include "game/define/game_define.h"

namespace Tolvaran {

static bool isCapital(char c) { return c >= 'A' && c <= 'Z'; }

// What a thing is made of isn't told twice: a wooden "Wooden floor" is a wooden floor, as is one of brownstone.
static std::string withoutRepetition(const std::string& word, const std::string& name, bool spaces) {
  size_t space = name.find(' ');
  if (spaces && space == std::string::npos) return name;
  std::string first = spaces ? name.substr(0, space) : word;
  auto alike = [](char a, char b) { return std::tolower(uint8_t(a)) == std::tolower(uint8_t(b)); };
  // With spaces, "Brownstone" and "Stone floor" leave "floor", since "Stone" ends the word.
  // Without them the whole word must begin the name. A name that is nothing but the repetition
  // stays, so the result is never empty because of it.
  bool repeats = !first.empty() && first.size() <= word.size() && first.size() < name.size() &&
                 std::equal(first.rbegin(), first.rend(), word.rbegin(), alike) &&
                 std::equal(first.begin(), first.end(), name.begin(), alike);
  return repeats ? name.substr(first.size() + spaces) : name;
}

Str describedName(const Str& word, const Str& name) {
  bool spaces = TFMgr::Instance->get_SpaceConnect();
  std::string end = withoutRepetition(word.str(), name.str(), spaces);
  bool inSentence = spaces && !word.empty() && !end.empty();
  // "Display shelf" has one capital, at its start, and loses it; "Display Shelf" has two and stays
  // as it is.
  if (inSentence && std::count_if(end.begin(), end.end(), isCapital) == 1 && isCapital(end[0]))
    end[0] = char(end[0] - 'A' + 'a');
  return GameDefine::JoinName({word, end});
}

}  // namespace Tolvaran
