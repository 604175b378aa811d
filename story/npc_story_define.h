#pragma once

#include <span>

namespace Tolvaran {

// The phrases of stories, from Settings/Display/StoryPhrases.txt. Who tells the story chooses among them.
struct NpcStoryDefine {
  using Phrases = std::span<const Str>;

  static Phrases GetTimeDesc();                     // for the present hour
  static Phrases GetNpcStoryOther(const Str& key);  // "obj": topics; "feeling"
  // What somebody does, by the key of the toil: its name, and sentences that follow the name of the person.
  static Str GetObjAction(const Str& key);
  static Phrases GetDescAction(const Str& key);
};

}  // namespace Tolvaran
