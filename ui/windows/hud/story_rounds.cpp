#include "ui/windows/hud/story_rounds.h"

#include <map>

#include "core/script/given_names.h"

namespace Tolvaran {

bool StoryRounds::areEndless(const Str& title, const Str& text) {
  constexpr int Most = 10;
  static std::map<std::string, int> told;  // since something else than an answer led to a story
  if (!isAnswering) told.clear();
  std::string page = title.str() + "\n" + text.str();
  std::erase_if(page, [](char c) { return c >= '0' && c <= '9'; });  // "Attempt 3"
  const int times = ++told[page];
  if (times == Most && GivenNames::isByMod())
    GivenNames::tell("the story \"" + title.str() + "\" has led back to itself " + std::to_string(Most) +
                         " times: it can be left from now on",
                     [] { return std::string(); });
  return times >= Most;
}

}  // namespace Tolvaran
