#pragma once

#include <span>

namespace Tolvaran {

// The phrases of stories, from Settings/Display/StoryPhrases.txt.
class NpcStoryDefine : public Object {
  GAME_CLASS(NpcStoryDefine)
 public:
  // One of those below
  static Str GetTimeDesc();
  static Str GetNpcStoryOther(const Str& key);
  static Str GetDescAction(const Str& key);
  static Str GetObjAction(const Str& key);  // the name of what somebody does, by the key of the toil

  // All of them, for who chooses by himself
  using Phrases = std::span<const Str>;
  HIDDEN static Phrases timeDescs();                  // for the present hour
  HIDDEN static Phrases storyOthers(const Str& key);  // "obj": topics; "feeling"
  HIDDEN static Phrases descActions(const Str& key);  // sentences that follow the name of the person
};

}  // namespace Tolvaran
