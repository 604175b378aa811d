#pragma once

namespace Tolvaran {

class Npc;
class Thing;

// Stories with tags that are filled from the people in them: "[desc_time], [name] met [obj_friend=1]".
// Names come in <font color=MYCOLOR>, HECOLOR or OBJCOLOR, for the window to replace.
class GMyUBB : public Object {
  GAME_CLASS(GMyUBB)
 public:
  static GMyUBB* get_inst();  // for scripts: the operations need no object

  // Null if a tag has nothing to say: the story can't be told now. Unknown tags stay as they are.
  static Str ParseStory(const Str& txt, OrNull<Npc> me, Thing* other = nullptr, const Str& obj = {});
  static Str ParseStory(const Str& txt, OrNull<Thing> me, Thing* other = nullptr, const Str& obj = {});
  static Str RandomDesc(const Str& txt, const Str& defult);  // one of several between commas
  static Str WithoutColors(const Str& story);
  // A name that goes into a story. Anybody can have typed it, so no tag may begin in it; other brackets stay.
  static Str WithoutTags(const Str& name);
  // Words that take the place of a tag: what follows it must not complete one that begins in them.
  HIDDEN static std::string closed(std::string words);
  // The tags, then the usual placeholders, beginning with a capital. Empty if it can't be told.
  static Str Tell(const Str& txt, Npc* me, Thing* other = nullptr, const Str& obj = {});
  // The same without colours, for tips.
  static Str Plain(const Str& txt, Npc* me, Thing* other = nullptr, const Str& obj = {});
  static void Test(Npc* me, Npc* other = nullptr, const Str& obj = {});  // logs what each tag says of them
};

}  // namespace Tolvaran
