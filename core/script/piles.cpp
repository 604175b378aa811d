#include "core/script/piles.h"

#include <map>

#include "core/object/object_table.h"
#include "core/script/lua_env.h"
#include "core/text/format.h"

namespace Tolvaran {

namespace {

struct Pile : ObjectTable::Pile {
  std::string_view name;  // of the kind, and the line after it; without one it is the pile of all lines
};

std::string nameOf(std::string_view kind, std::string_view place) {
  return std::string(kind) + '|' + std::string(place);
}

Pile& pileOf(const std::string& name) {
  static auto& all = *new std::map<std::string, Pile>;
  const auto [entry, isNew] = all.try_emplace(name);
  Pile& pile = entry->second;
  if (!isNew) return pile;
  pile.name = entry->first;
  const std::string ofKind = name.substr(0, name.find('|') + 1);
  if (name != ofKind) pile.whole = &pileOf(ofKind);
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
    if (announced && announced->name.starts_with(nameOf(kind, {}))) objects.put(what, announced);
    return;
  }
  const std::string place = ScriptLimits::placeOfAuthor(script);
  if (place.starts_with("Scripts/")) return;
  constexpr const char* Loaded = "[string ";  // by a script
  // Texts count together: each could be another one. Those in definitions may be the game's, and count only for all.
  const bool isText = isOfText(place), isLoaded = isText && place.starts_with(Loaded);
  Pile& ofAll = pileOf(nameOf(kind, {}));
  Pile& pile = isText && !isLoaded ? ofAll : pileOf(nameOf(kind, isLoaded ? Loaded : place));
  const bool isLineFull = &pile != &ofAll && pile.count >= most;
  if (isLineFull || ofAll.count >= 2 * most)
    throw LuaError(formatText("{0}this line {1} made {2} {3} that are still there, and can make no more until some are "
                              "gone. Does it make them in each step?",
                              place, isLineFull ? "has" : "and others have", isLineFull ? most : 2 * most, kind),
                   "");
  objects.put(what, &pile);
}

void ScriptPiles::leave(const Object* what) { ObjectTable::get().put(what, nullptr); }

Str ScriptPiles::of(const Object* what) {
  auto pile = static_cast<Pile*>(ObjectTable::get().pileOf(what));
  return pile ? Str(pile->name) : Str();
}
std::string ScriptPiles::lineOf(const Object* what) {
  const std::string name = of(what).str();
  // Texts that a script has put together count in one pile, which has no line.
  return name.ends_with(": ") ? name.substr(name.find('|') + 1) : std::string();
}
void ScriptPiles::putBack(const Object* what, const Str& pile) {
  if (!pile.empty()) ObjectTable::get().put(what, &pileOf(pile.str()));
}

}  // namespace Tolvaran
