#include "save/serialize_object.h"

#include <set>

#include "core/json/json.h"
#include "core/json/long_members.h"
#include "core/json/written_size.h"
#include "core/log/log.h"
#include "core/script/asked_last.h"
#include "core/script/faults.h"
#include "core/script/limits.h"
#include "core/script/looked_at.h"
#include "core/state/puts_back.h"
#include "core/state/raised.h"
#include "core/system/memory_shortage.h"
#include "lua/lua_mgr.h"
#include "map/areas/area_base.h"
#include "save/records/sl_areas.h"
#include "save/records/sl_cmds.h"
#include "save/records/sl_game.h"
#include "save/records/sl_things.h"
#include "save/records/sl_world.h"
#include "save/save_losses.h"
#include "things/thing.h"
#include "work/orders/command.h"

namespace Tolvaran {

namespace {

// A late game takes a fifth. What scripts keep comes on top, and much longer ones can't be loaded.
constexpr size_t Most = 64 << 20;

struct Text {
  LongMembers& members;
  size_t longest = LongestMember::Usual;  // that a member may be
  JsonWriter out;
  std::set<std::pair<std::string, std::string>> lost;  // what, and why

  // What scripts have spoilt so that it can't be written is left out, and the rest is saved.
  void write(std::string_view what, const std::function<void(ObjectWriter&)>& write) {
    if (isFull()) return;
    const JsonWriter::Place here = out.place();
    const int leftOutBefore = ObjectWriter::partsLeftOut;
    try {
      Faults::contain([&] {
        const LongestMember limit(longest);
        ObjectWriter objects(out, &members);
        write(objects);
      });
      if (ObjectWriter::partsLeftOut != leftOutBefore) lost.emplace(what, "a part of it is too long or too deep");
    } catch (const std::bad_alloc&) {
      MemoryShortage::note();  // the text itself can be what has no room
      throw;
    } catch (const std::exception& e) {
      out.backTo(here);
      lost.emplace(what, e.what());
    }
  }

  bool isFull() const { return out.size() > Most || out.opened() > ObjectReader::MostObjects; }
};

// All members but those that the caller writes
void WriteObj(Text& text, Ref<Object> data, std::vector<std::string_view> others) {
  for (const Member& member : data->getClass()->saved) {
    if (std::ranges::count(others, member.name) > 0) continue;
    text.write(member.name, [&](ObjectWriter& objects) { objects.member(data, member); });
  }
}

// All things, areas or orders, without the last bracket. Each is written by itself, and lost by itself.
template <class T>
void writeEach(Text& text, std::string_view name, Ref<Object> record, std::string_view listName, List<Ref<T>> list) {
  text.out.name(name);
  text.out.beginObject();
  WriteObj(text, record, {listName});
  text.out.name(listName);
  text.out.beginArray();
  // One is that much smaller than the parts of the world.
  constexpr size_t OnesInAll = 16, OrdinaryOnes = 1 << 6;
  const Meanwhile shorter(text.longest, text.longest / OnesInAll);
  const Meanwhile usual(text.members.usual, text.members.usual / OrdinaryOnes);
  for (int i = 0; i < list.Count(); ++i) {
    Ref<T> one = list[i];
    text.write(one->getClass()->shortName(), [&](ObjectWriter& objects) { objects.object(one); });
  }
  text.out.endArray();
}

// Asked last: in what it keeps, a script may note the number of one.
void writeUnneeded(JsonWriter& out, const List<Ref<Thing>>& things) {
  if (!LuaMgr::Instance) return;
  Ref<LuaEnv> scripts = LuaMgr::Instance->get_Env();
  if (scripts->lookedAt() == 0) return;
  std::vector<std::pair<Ref<Thing>, int>> lookedAt;
  for (auto& thing : things)
    if (isOnlyLookedAt(*scripts, thing)) lookedAt.emplace_back(thing, thing->ID);
  out.name("Unneeded");
  out.text(AskedLast::json([scripts, lookedAt] {
    JsonWriter numbers;
    numbers.beginArray();
    for (auto& [thing, id] : lookedAt)
      if (isOnlyLookedAt(*scripts, thing)) numbers.integer(id);
    numbers.endArray();
    return std::string(numbers.str());
  }));
}

void writeGame(Text& text, Ref<SaveLoad::SL_GAME> data) {
  text.out.beginObject();
  WriteObj(text, data, {"World"});
  text.out.name("World");
  text.out.beginObject();
  Ref<SaveLoad::SL_World> world = data->World;
  writeEach(text, "cmds", world->cmds, "CMDs", world->cmds->CMDs);
  text.out.endObject();
  writeEach(text, "areas", world->areas, "Areas", world->areas->Areas);
  text.out.endObject();
  WriteObj(text, world, {"cmds", "areas", "thing"});
  Ref<SaveLoad::SL_Things> things = world->thing;
  writeEach(text, "thing", things, "Things", things->Things);
  writeUnneeded(text.out, things->Things);
  for (int open = 0; open < 3; ++open) text.out.endObject();
}

}  // namespace

// What scripts have filled without end is longer than anything that the game needs. That alone is cut, until the rest
// can be loaded. If the game is too large without it, too, there is no save: one of mere pieces would be worse.
static std::string written(Ref<SaveLoad::SL_GAME> data) {
  constexpr size_t Usual = 1 << 20, Shortest = Usual >> 6;
  LongMembers members(Usual, /*much=*/Most / 64);
  while (members.usual >= Shortest) {
    Text text{members};
    writeGame(text, data);
    if (!text.isFull()) {
      for (auto& [what, why] : text.lost) SaveLosses::noteUnsaved(what, why);
      return std::string(text.out.str());
    }
    if (!members.cutLongest()) members.usual /= 8;
  }
  KLog::Err("The save would be too long to be loaded");
  return {};
}

std::string SerializeObject(const std::function<Ref<SaveLoad::SL_GAME>()>& gather) {
  SaveLosses::forgetUnsaved();
  const MemoryShortage shortage;
  AskedLast scripts;
  const std::string game = written(gather());
  const Raised saves(ScriptLimits::isSaving);
  const std::string whole =
      scripts.complete(game, [](auto& why) { SaveLosses::noteUnsaved("what a script keeps", why); });
  shortage.check();
  return whole;
}

}  // namespace Tolvaran
