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

// "[me:Ring()]:1: " or "[string "me:Ring()"]:1: ", but not "[Our] bells/Scripts/bell.lua:12: "
bool isOfText(std::string_view place) {
  return place.starts_with('[') && place.substr(0, place.rfind(':', place.size() - 3)).ends_with(']');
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
  constexpr const char* Loaded = "[string ";  // by a script; the texts in definitions may be the game's
  const bool isText = isOfText(place), isLoaded = isText && place.starts_with(Loaded);
  if (place.starts_with("Scripts/") || (isText && !isLoaded)) return;
  Pile& pile = pileOf(isLoaded ? Loaded : place, kind);  // such texts count together: each could be another one
  if (pile.count >= most)
    throw LuaError(formatText("{0}this line has made {1} {2} that are still there, and can make no more until some are "
                              "gone. Does it make them in each step?",
                              place, most, kind),
                   "");
  objects.put(what, &pile);
}

void ScriptPiles::leave(const Object* what) { ObjectTable::get().put(what, nullptr); }

}  // namespace Tolvaran
