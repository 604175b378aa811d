#pragma once

namespace Tolvaran {

// An answer can lead on to the next story, and by a slip of its author back to the same one. The game stands still
// meanwhile: if every answer does, nobody gets out of it. So a story that comes back again and again offers to be left.
struct StoryRounds {
  static inline bool isAnswering = false;  // what is told now follows from an answer
  // Whether the story that is about to be told has come back too often. Says so to its author.
  static bool areEndless(const Str& title, const Str& text);
  static constexpr int Leaves = -1;  // the answer that is no answer
};

}  // namespace Tolvaran
