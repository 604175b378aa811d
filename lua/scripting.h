#pragma once
// What the helpers of things, of stories and of the world have in common.
#include "assets/tf_mgr.h"
#include "core/script/given_names.h"
#include "core/text/format.h"
#include "game/define/game_define.h"

namespace Tolvaran {
class ItemThing;
}  // namespace Tolvaran

namespace Tolvaran::Scripting {

constexpr int FirstFlag = 100000;  // those below are the game's own

// A line of the running story's result
template <class... A>
void tell(const char* text, const A&... a) {
  GameDefine::AddTempDescLine(formatText(TFMgr::Get(text), a...));
}
Str filledIn(const Str& txt, Rest objs);  // translated, with the values in place of {0}, {1} ...

// A wrong name in a script is an error of that script, not the end of the game.
template <class T>
T& existing(T* found, const Arg& name) {
  if (!found) throw std::invalid_argument(formatText("there is no \"{0}\"", name));
  return *found;
}

// For names that an operation only counts or compares: a wrong one would never be noticed.
template <class T>
void check(const Str& name, const Dict<Str, Ref<T>>& known) {
  if (!known.ContainsKey(name)) GivenNames::deny(name, known);
}

Str schoolName(int id);
int schoolRank(int id);
bool discover(const Str& place);  // tells whether it is new

// Items that lie nowhere yet. There may be no such treasure.
ItemThing* makeFabao(int kind, const Str& item, const Str& stuff, const Str& name, const Str& desc, float quality,
                     int rate, int godcount);
ItemThing* makeBook(const Str& namePrefix, int element, int type, float valueCoe, int difficulty, int gongLevel,
                    const Str& valueDesc);

}  // namespace Tolvaran::Scripting
