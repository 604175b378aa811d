#include "core/script/piles.h"

#include <map>

#include "core/object/object_table.h"
#include "core/script/lua_env.h"
#include "core/text/format.h"

namespace Tolvaran {

namespace {

struct Pile : ObjectTable::Pile {
  std::string_view kind;
};

Pile& pileOf(const std::string& place, std::string_view kind) {
  static auto& all = *new std::map<std::pair<std::string, std::string_view>, Pile>;
  Pile& pile = all[{place, kind}];
  pile.kind = kind;
  return pile;
}

}  // namespace

void ScriptPiles::add(const Object* what, const char* kind, size_t most) {
  ObjectTable& objects = ObjectTable::get();
  if (objects.pileOf(what)) return;
  lua_State* script = ScriptLimits::caller();
  if (!script) {
    auto announced = static_cast<Pile*>(announced_ ? objects.pileOf(announced_) : nullptr);
    if (announced && announced->kind == kind) objects.put(what, announced);
    return;
  }
  const std::string place = ScriptLimits::placeOfAuthor(script);
  if (place.starts_with("Scripts/") || place.starts_with('[')) return;  // the texts in definitions may be the game's
  Pile& pile = pileOf(place, kind);
  if (pile.count >= most)
    throw LuaError(formatText("{0}this line has made {1} {2} that are still there, and can make no more until some are "
                              "gone. Does it make them in each step?",
                              place, most, kind),
                   "");
  objects.put(what, &pile);
}

void ScriptPiles::leave(const Object* what) { ObjectTable::get().put(what, nullptr); }

}  // namespace Tolvaran
