#pragma once
// What an order or a job is given. Its class names and types it in an operation of its own:
//   HIDDEN void given(ItemThing* item, bool whole = false);
//   void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
// The compiler then checks give<CommandEatItem>(npc, item) and newJob<JobEatItem>(...); scripts, replays and
// definitions bring the same values as a list.
#include "core/object/apply_list.h"

namespace Tolvaran {

class Thing;

// Somebody or something that may be named by itself or by its id.
struct GivenThing {
  int id = 0;

  GivenThing() = default;
  GivenThing(int thing) : id(thing) {}
  GivenThing(Thing* thing);
  template <class T>
  GivenThing(const Ref<T>& thing) : GivenThing(thing.get()) {}
};
template <>
struct Unboxed<GivenThing> {
  static GivenThing from(const Value& v);
};

namespace Given {

template <class T, class... A>
concept takes = requires(T& to, const A&... values) {
  to.given(values...);
};
// A class without the operation is given nothing.
template <class T, class... A>
concept fits = takes<T, A...> ||(sizeof...(A) == 0 && !requires { &T::given; });

}  // namespace Given

template <class T>
void takeGiven(T* to, const List<Value>& objs) {
  applyList(
      [to](const auto&... values) requires(Given::takes<T, decltype(values)...>) { to->given(values...); }, objs);
}

}  // namespace Tolvaran
