#include "save/serialize_object.h"

#include "core/json/json.h"
#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/state/raised.h"
#include "core/tasks/scheduler.h"
#include "save/records/sl_game.h"
#include "save/records/sl_things.h"
#include "save/records/sl_world.h"
#include "save/save_losses.h"
#include "things/thing.h"

namespace Tolvaran {

namespace {

// Counted in characters, not in time: a game takes as many frames on every machine.
constexpr size_t MostInAFrame = 0x80000;

struct Text {
  JsonWriter out;
  size_t rested = 0;

  // What scripts have spoilt so that it can't be written is left out, and the rest is saved.
  void write(std::string_view what, const std::function<void(ObjectWriter&)>& write) {
    const JsonWriter::Place here = out.place();
    const int leftOutBefore = ObjectWriter::partsLeftOut;
    try {
      Faults::contain([&] {
        ObjectWriter objects(out);
        write(objects);
      });
      if (ObjectWriter::partsLeftOut != leftOutBefore)
        SaveLosses::noteUnsaved(what, "a part of it is too long or too deep");
    } catch (const std::exception& e) {
      out.backTo(here);
      SaveLosses::noteUnsaved(what, e.what());
    }
  }

  bool tired() {
    if (out.size() - rested < MostInAFrame) return false;
    rested = out.size();
    return true;
  }
};

// All members but the one in which most of the text lies; the caller writes it after them.
Task<> WriteObj(Text& text, Ref<Object> data, std::string_view last) {
  for (const Member& member : data->getClass()->saved) {
    if (member.name == last) continue;
    text.write(member.name, [&](ObjectWriter& objects) { objects.member(data, member); });
    if (text.tired()) co_await NextFrame();
  }
}

}  // namespace

Task<std::string> SerializeObject(Ref<SaveLoad::SL_GAME> data) {
  Raised standstill(serializing);
  Text text;
  text.out.beginObject();
  co_await WriteObj(text, data, "World");
  text.out.name("World");
  text.out.beginObject();
  co_await WriteObj(text, data->World, "thing");
  text.out.name("thing");
  text.out.beginObject();
  Ref<SaveLoad::SL_Things> things = data->World->thing;
  co_await WriteObj(text, things, "Things");
  text.out.name("Things");
  text.out.beginArray();
  for (int i = 0; i < things->Things.Count(); ++i) {
    Ref<Thing> thing = things->Things[i];
    text.write(thing->getClass()->shortName(), [&](ObjectWriter& objects) { objects.object(thing); });
    if (text.tired()) co_await NextFrame();
  }
  text.out.endArray();
  for (int open = 0; open < 3; ++open) text.out.endObject();
  if (text.out.opened() > ObjectReader::MostObjects) {
    KLog::Err("The save would have too many objects to be loaded: {0}", text.out.opened());
    co_return std::string();
  }
  co_return std::string(text.out.str());
}

}  // namespace Tolvaran
