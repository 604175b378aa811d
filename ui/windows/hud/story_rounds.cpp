/*
 * Finds stories that lead back to themselves. answer() notes the chosen position in `answered`
 * around the callback, and areEndless(), when a story is told from within it, credits that
 * position to the page told before. A story that follows from no answer clears the record.
 */
#include "ui/windows/hud/story_rounds.h"

#include <map>
#include <set>

#include "core/script/given_names.h"
#include "core/state/puts_back.h"
#include "lua/story_global.h"

namespace Tolvaran {

bool StoryRounds::areEndless(const Str& title, const Str& text, const List<Str>& answers) {
  constexpr int Most = 10;
  struct Page {
    int times = 0;
    std::set<int> given;  // answers that have led on
  };
  static std::map<std::string, Page> told;  // since something else than an answer led to a story
  static std::string last;
  if (answered == Leaves)
    told.clear();
  else
    told[last].given.insert(answered);
  last = title.str() + "\n" + text.str();
  // Without its digits, a text that merely counts up stays the same page.
  std::erase_if(last, [](char c) { return c >= '0' && c <= '9'; });  // "Attempt 3"
  const Page& page = told[last];
  const auto choices = std::ranges::count_if(answers, [](const Str& answer) { return !answer.empty(); });
  // The tenth telling is the first that can return true, and only if as many different answers
  // have led on as there are non-empty ones: 2 out of 3 aren't enough.
  if (++told[last].times < Most || std::ssize(page.given) < choices) return false;
  if (GivenNames::isByMod())
    GivenNames::tell("the story \"" + title.str() + "\" has led back to itself " + std::to_string(Most) +
                         " times: it can be left from now on",
                     [] { return std::string(); });
  return true;
}

Str StoryRounds::answer(StoryLuaHelper* story, const Fn<Str(int)>& callback, int position) {
  const StoryGlobal global(story);
  const Meanwhile answering(answered, position);
  return callback ? callback(position) : Str();
}

}  // namespace Tolvaran
