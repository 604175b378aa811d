#pragma once
#include "core/object/call.h"

// What stands in a class header for tools/describe. All marks but GAME_CLASS are empty for the compiler.
//
//   class Thing : public Object {
//     GAME_CLASS(Thing)  // or GAME_CLASS(Thing, RECORD): all public members are saved, not only marked ones
//    public:
//     SAVED int StoryCMD = 0;
//
// thing.cpp ends with: #include "things/thing.inc"   (a header without a .cpp needs nothing)
#define GAME_CLASS(CLASS, ...)                                               \
 public:                                                                     \
  using Self_ = CLASS;                                                       \
  static const ::Tolvaran::Class* classInfo();                               \
  const ::Tolvaran::Class* getClass() const override { return classInfo(); } \
  struct Description_;                                                       \
  OWN_MEMORY(CLASS)

#define SAVED           // saved as a field ("Name|F")
#define SAVED_P         // saved as a property ("Name|P"): on a member, or on a getter get_Name()
#define UNSAVED         // never saved, also where all public members are
#define HIDDEN          // public, but closed to scripts
#define GAMES_OWN       // closed to the scripts of mods: what the whole game stands on, and what is the player's own
#define NAMED           // private, but called or read by its name
#define BORROWED        // a plain pointer to something that is not a described object
#define NAME(name)      // the exact name, where C++ forbids it
#define DEFAULT(value)  // the declared default, applied on request
#define XML(name)       // element, or "@Attribute"; "" for none
#define XML_ITEM(name)  // name of the elements of a list, instead of "li"
#define XML_FLAT        // the list's elements stand directly in the record
#define XML_REST        // collects all elements that no other member reads
#define COLUMN(name)    // column of a tab table, under another name
#define NO_COLUMN       // not in tab tables
#define KEY             // the key column of a tab table

namespace Tolvaran {

template <class T>
using Out = T&;  // a further result

// A parameter for which scripts may give nil. Other objects have to be given, unless they have a default.
template <class T>
using OrNull = T*;

// "Not given": such a member of a definition takes its parent's value.
struct UnsetMark {
  constexpr operator int() const { return INT32_MIN; }
  constexpr operator float() const { return -3.4028235e38f; }
  friend constexpr bool operator==(int n, UnsetMark mark) { return n == int(mark); }
  friend constexpr bool operator==(float f, UnsetMark mark) { return f == float(mark); }
};
inline constexpr UnsetMark UNSET;

}  // namespace Tolvaran
