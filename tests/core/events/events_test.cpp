/*
 * Drives an event bus through a fixture that holds one bus and one listener. The handlers append
 * what they hear to `told`, so the order and number of calls can be read from one string. Some
 * handlers register, remove, trigger, queue or throw while an event is running.
 */
#include "core/events/global_event.h"

using namespace Tolvaran;
using enum g_emGlobleEventType;

namespace {

struct Listener : Object {
  GlobleEvent* bus = nullptr;
  std::string told;

  void hear(List<Value> objs) { told += objs.Count() ? objs[0].toText().str() : "."; }
  void hearOnce(List<Value>) {
    told += "once";
    bus->RemoveEvent(OpenFog, method(this, &Listener::hearOnce));
    bus->RegisterEvent(OpenFog, method(this, &Listener::hear));
    bus->EventTriger(OpenWindow);  // what it changes waits for this event's end, too
  }
  void fail(List<Value>) { throw std::runtime_error("a handler failed"); }
  void again(List<Value>) {
    told += "again ";
    bus->EventTrigerAync(OpenFog);
  }
};

struct Bus : testing::Test {
  Ref<GlobleEvent> bus = new GlobleEvent;
  Ref<Listener> a = new Listener;
  Bus() { a->bus = bus; }
};

}  // namespace

TEST_F(Bus, ChangesCountAfterTheOutermostEvent) {
  bus->RegisterEvent(OpenFog, method(a.get(), &Listener::hearOnce));
  bus->RegisterEvent(OpenWindow, method(a.get(), &Listener::hear));
  bus->EventTriger(OpenFog, {"x"});
  // `hearOnce` gives "once" and the nested OpenWindow the dot; `hear`, added to OpenFog meanwhile,
  // is not called yet.
  EXPECT_EQ(a->told, "once.");
  bus->EventTriger(OpenFog, {"x"});
  EXPECT_EQ(a->told, "once.x");
}

TEST_F(Bus, AHandlerAddedTwiceIsCalledTwice) {
  for (int i = 0; i < 2; ++i) bus->RegisterEvent(OpenFog, method(a.get(), &Listener::hear));
  bus->EventTriger(OpenFog);
  bus->RemoveEvent(OpenFog, method(a.get(), &Listener::hear));
  bus->EventTriger(OpenFog);
  // Two dots from the first event, one from the second: a removal takes away one registration.
  EXPECT_EQ(a->told, "...");
}

TEST_F(Bus, AnErrorEndsOnlyItsOwnEvent) {
  bus->RegisterEvent(OpenFog, method(a.get(), &Listener::fail));
  bus->RegisterEvent(OpenFog, method(a.get(), &Listener::hear));
  bus->EventTriger(OpenFog);
  bus->RemoveEvent(OpenFog, method(a.get(), &Listener::fail));
  bus->EventTriger(OpenFog);
  // `fail` ended the first event before `hear`, so the dot is the second event's.
  EXPECT_EQ(a->told, ".");
}

TEST_F(Bus, QueuedEventsComeWithTheNextStep) {
  bus->RegisterEvent(OpenFog, method(a.get(), &Listener::again));
  bus->EventTrigerAync(OpenFog);
  EXPECT_EQ(a->told, "");
  bus->Step();
  EXPECT_EQ(a->told, "again ");
  // What a handler queues waits for another step; otherwise `Step` would not end here.
  bus->Step();
  EXPECT_EQ(a->told, "again again ");
}
