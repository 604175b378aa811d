/*
 * Remembers what static members, records and lists held before a script changes them, and restores
 * it in putBack. keep stores first values, watch notes a list with the lists inside it, and copy
 * saves a list's content while it is still unchanged. The functions for a caller find the
 * FirstValues of the running sandbox through linkOfCaller and do nothing without one. Saving has
 * to come before the write, since whatever is read at that moment counts as the first value.
 */
#include "core/script/first_values.h"

#include <ranges>

#include "core/files/script_reach.h"
#include "core/object/object_table.h"
#include "core/script/before_call.h"
#include "core/script/binding.h"

namespace Tolvaran {

// Copies one level only: lists inside have entries of their own from watch. A list takes no key,
// and a set stores no element.
static void fill(Container& list, Container& from) {
  const Type& type = *list.type;
  const void* key;
  void* element;
  for (size_t at = 0; from.next(at, key, element);) {
    void* place = list.add(type.kind == Kind::List ? nullptr : key);
    if (type.kind != Kind::Set) store(*type.element, place, load(*type.element, element));
  }
}

Ref<Container> sameContent(Container& list) {
  Ref<Container> same = list.type->create(list.type);
  fill(*same, list);
  return same;
}

void FirstValues::watch(Container& list, bool isConstant) {
  // A known list ends here, so lists that contain one another can't recurse for ever.
  if (!lists_.try_emplace(&list, Contents{&list, nullptr}).second) return;
  if (isConstant) copy(list);  // an operation could change it as well
  const Kind kind = list.type->kind == Kind::Set ? Kind::None : list.type->element->kind;
  if (!isContainer(kind) && !(isConstant && kind == Kind::Object)) return;
  const void* key;
  void* element;
  for (size_t at = 0; list.next(at, key, element);) {
    Object* inner = *static_cast<Object**>(element);
    if (!inner) continue;
    if (isContainer(kind))
      watch(*static_cast<Container*>(inner), isConstant);
    else
      watchRecord(*inner);
  }
}

void FirstValues::watchShared(const Value& given) {
  auto list = isContainer(given.kind()) ? static_cast<Container*>(given.counted()) : nullptr;
  // A count of 1 is the given value alone; from 2 on, somebody else holds the list too.
  if (list && ObjectTable::count(list) > 1) watch(*list, true);
}

void FirstValues::watchRecord(Object& record) {
  for (auto& member : record.getClass()->fields) {
    keep(record, member);
    if (Object* list = isContainer(member.type->kind) ? member.get(&record).counted() : nullptr)
      watch(*static_cast<Container*>(list), false);
  }
}

void FirstValues::refuseFoundBy(const Class& kind, std::string_view member) {
  if (isFoundBy(kind, member))
    throw std::invalid_argument(std::string(member) + " can't be written: the game finds this " +
                                std::string(kind.shortName()) + " by it");
}

void FirstValues::keep(Object& record, const Member& member) {
  // Only the first call for a record and member counts; a later one could save what a script
  // wrote.
  if (kept_.emplace(&record, &member).second) records_.push_back({&record, &member, member.get(&record)});
}

void FirstValues::keep(const StaticDef& member) {
  if (members_.contains(&member)) return;
  Value& first = members_[&member].first = load(*member.type, member.place);
  if (Object* list = isContainer(member.type->kind) ? first.counted() : nullptr)
    watch(*static_cast<Container*>(list), member.constant);
}

// Needs keep first, or members_ makes an entry with an empty first value, which putBack would
// store.
void FirstValues::noteWritten(const StaticDef& member) { members_[&member].written = load(*member.type, member.place); }

// Throws if the list isn't watched. A second call would overwrite the saved content, hence
// mustCopy.
void FirstValues::copy(const Container& list) {
  Contents& contents = lists_.at(&list);
  contents.before = sameContent(*contents.list);
}

static Lua::Link* linkOfCaller() {
  lua_State* script = ScriptActs::now() ? ScriptLimits::caller() : nullptr;
  return script && Lua::linkOf(script).isSandbox ? &Lua::linkOf(script) : nullptr;
}

bool FirstValues::isWrittenForGood(const Object& reached) {
  if (!linkOfCaller()) return false;
  lua_State* script = ScriptLimits::caller();
  lua_rawgetp(script, LUA_REGISTRYINDEX, &Lua::cacheKey);
  lua_rawgetp(script, -1, &reached);
  const Lua::Box* known = Lua::boxAt(script, -1);
  // An object with a box is judged by it, any other by its class.
  const bool isForGood = known ? Lua::isOfLasting(*known) : isLasting(*reached.getClass());
  lua_pop(script, 2);
  return isForGood;
}

void FirstValues::lend(const Value& part) {
  Object* shared = part.counted();
  if (!shared) return;
  if (isContainer(part.kind())) {
    Container& list = *static_cast<Container*>(shared);
    watch(list, false);
    if (list.type->kind == Kind::Set || !isCounted(list.type->element->kind)) return;
    const void* key;
    void* element;
    for (size_t at = 0; list.next(at, key, element);) lend(load(*list.type->element, element));
    return;
  }
  static const Class* const thing = findClassByShortName("Thing");
  const Class& kind = *shared->getClass();
  if (kind.isA(thing) || isLasting(kind)) return;  // people and things go on as they are
  const size_t known = records_.size();
  watchRecord(*shared);
  // With 5 records before and 8 after, three fields were new; meeting the same object again leaves
  // 8, which ends a cycle.
  if (records_.size() > known) lendPartsOf(*shared);  // else it has been lent before
}

void FirstValues::lendPartsOf(const Object& whole) {
  for (auto& member : whole.getClass()->fields) lend(member.get(&whole));
}

void FirstValues::lendPartsToCaller(const Object& definition) {
  if (isWrittenForGood(definition)) linkOfCaller()->firstValues.lendPartsOf(definition);
}

void FirstValues::keepForCaller(Object& record, const Member& member) {
  Lua::Link* link = linkOfCaller();
  if (!link) return;
  link->firstValues.keep(record, member);
  if (Object* list = isContainer(member.type->kind) ? member.get(&record).counted() : nullptr)
    keepForCaller(*static_cast<Container*>(list));
}

void FirstValues::keepForCaller(Container& list) {
  Lua::Link* link = linkOfCaller();
  if (!link) return;
  // copy needs the entry that watch makes.
  link->firstValues.watch(list, false);
  if (link->firstValues.mustCopy(list)) link->firstValues.copy(list);
}

void FirstValues::putBack() {
  for (auto& [member, value] : std::exchange(members_, {})) {
    if (!value.written) continue;
    // Where the game has put another object since, that one is right.
    const bool isOfGame = isCounted(member->type->kind) && load(*member->type, member->place) != *value.written;
    // A number that was 3 goes back to 3 even if the game has since replaced the script's 5 by 7,
    // as only counted kinds are compared.
    if (!isOfGame) store(*member->type, member->place, value.first);
  }
  kept_.clear();
  // If a field is kept at 1 and its property later at 2, the reverse order ends at 1.
  for (auto& [record, member, first] : std::exchange(records_, {}) | std::views::reverse) member->set(record, first);
  for (auto& [known, contents] : std::exchange(lists_, {})) {
    if (!contents.before) continue;
    contents.list->clear();  // and not replaced: others may know the same list
    fill(*contents.list, *contents.before);
  }
}

}  // namespace Tolvaran
