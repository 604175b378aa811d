#pragma once
// Carries out an order once its target is confirmed. It is copied into the dialogs that it opens, because the mode is
// left before the player answers them.
// Files: order_action.cpp, _magic.cpp (also the gifts of incense), _dialogs.cpp (teaching, seclusion, charms).
#include "things/thing.h"
#include "ui/logic/orders/order.h"
#include "work/orders/give.h"

namespace Tolvaran::Orders {

struct OrderAction {
  Type type;
  Ref<Thing> actor;
  List<Ref<Thing>> group;
  int key;
  Ref<Thing> t;
  Str szParam, magicname;
  int param1, repeats;
  mutable List<Ref<Command>> made = List<Ref<Command>>::make();  // shared by the copies

  void run() const;

 private:
  Npc* me() const;
  template <class Order, class... A>
  Order* order(const A&... values) const {
    auto command = give<Order>(actor, values...);
    if (command) made.Add(command);
    return command;
  }
  Command* cast(const Str& order, const List<Value>& values) const;  // the chosen magic
  void ask(const Str& text, const char* title, const std::function<void(const OrderAction&)>& confirmed) const;
  void repeat(const char* title, int most, const std::function<void(const OrderAction&)>& each,
              const Action<>& cancelled = {}) const;
  void stir(const char* story, bool runaway, Thing* other) const;  // the target's spirit

  void walk() const;
  void attack() const;
  void breakThrough() const;
  void produce() const;
  void equip() const;
  void entomb() const;

  void magic() const;
  void robBody() const;
  void makePuppet() const;
  void takeSoulCrystal() const;
  void temper(const Tempering& tempering) const;
  void bless() const;
  void hardenBody() const;

  void TeachHim() const;
  void CloseDoor() const;
  void paintCharm() const;
  void GetFuItem(const Str& name, float p, bool notemp) const;
};

}  // namespace Tolvaran::Orders
