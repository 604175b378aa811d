#pragma once
// Orders by their class: give<CommandEquipItem>(npc, item). The compiler checks what is given; see work/given.h.
// Without a name, the order is the one that is defined under the class's name: "EquipItem".
#include "things/thing.h"
#include "work/orders/command.h"

namespace Tolvaran {

template <class Order>
const Str& orderName() {
  constexpr std::string_view Prefix = "Command";
  static const Str name = Order::classInfo()->shortName().substr(Prefix.size());
  return name;
}

// Null if the thing is gone, or somebody works on the one order of the kind that it may have.
template <class Order, class... A>
Order* giveAs(const Str& name, Thing* to, const A&... values) {
  static_assert(Given::fits<Order, A...>, "the order is not given with such values");
  return as<Order>(to->AddCommand(name, {Value(values)...}));
}
template <class Order, class... A>
Order* give(Thing* to, const A&... values) {
  return giveAs<Order>(orderName<Order>(), to, values...);
}

// The order that lies there already, else a new one.
template <class Order, class... A>
Order* giveOnceAs(const Str& name, Thing* to, const A&... values) {
  static_assert(Given::fits<Order, A...>, "the order is not given with such values");
  return as<Order>(to->AddCommandIfNotExist(name, {Value(values)...}));
}
template <class Order, class... A>
Order* giveOnce(Thing* to, const A&... values) {
  return giveOnceAs<Order>(orderName<Order>(), to, values...);
}

}  // namespace Tolvaran
