#pragma once

namespace Tolvaran {

class StoryLuaHelper;

// An answer can lead on to the next story, and by a slip of its author back to the same one. The game stands still
// meanwhile: if every answer does, nobody gets out of it. So a story that comes back again and again offers to be left.
struct StoryRounds {
  static constexpr int Leaves = -1;     // the answer that is no answer
  static inline int answered = Leaves;  // what is told now follows from this answer to the last story
  // Whether the story that is about to be told has come back too often, and by each of its answers: in a shop, who has
  // bought enough can still say so. Tells its author.
  static bool areEndless(const Str& title, const Str& text, const List<Str>& answers);
  // What the story says to this answer: nothing, if it is over.
  static Str answer(StoryLuaHelper* story, const Fn<Str(int)>& callback, int position);
};

}  // namespace Tolvaran
