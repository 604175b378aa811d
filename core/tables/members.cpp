/*
 * Reads and writes members by name or dotted path, and keeps scripts from writing what is closed
 * to them. The path functions share `ownerAt`, which walks to the object before the last segment;
 * `setLast` then converts and writes, while `textByPath` only reads. On the way it is noted
 * whether a definition is touched, because its old values must be kept before they change. The
 * refusals of closed members do nothing unless a script is acting. `sharedClass` and `readText`
 * serve the code that copies objects and loads tables.
 */
#include "core/tables/members.h"

#include "core/files/script_reach.h"
#include "core/log/log.h"
#include "core/script/before_call.h"
#include "core/script/first_values.h"
#include "core/tables/storage.h"
#include "core/text/convert.h"
#include "core/text/unicode.h"

namespace Tolvaran {

namespace {

// The object, list or dictionary that a value leads to.
Object* next(const Type& type, const void* place) {
  // Null for plain values and texts, so a path that tries to go on below a number ends in the
  // exception of `ownerAt`.
  return isCounted(type.kind) ? *static_cast<Object* const*>(place) : nullptr;
}

void* elementAt(Container* container, int64_t index) {
  if (container->type->kind == Kind::List) return container->find(&index);
  if (container->type->kind != Kind::Dict) return nullptr;
  // The number is converted to the key type of the dictionary, so a segment "2" can also find an
  // entry whose key is a text. Sets have no places and give null above.
  return container->find(Stored(*container->type->key, Value(index)).place());
}

// One step along the path; stays where it is if there is no such member.
Object* step(Object* o, std::string_view segment) {
  if (auto container = dynamic_cast<Container*>(o)) {
    const auto index = parseInteger(segment);
    void* element = index ? elementAt(container, *index) : nullptr;
    // A segment that is no number is reported as place -1.
    if (!element) throwOutOfRange(index.value_or(-1), container->count());
    return next(*container->type->element, element);
  }
  const Member* member = o->getClass()->find(segment);
  if (member && isContainer(member->type->kind))
    refuseClosed(o, *member);  // who could write into it would change the member
  // A property without a field counts as missing too. With no member "Nope", the path "Nope.Desc"
  // therefore ends at "Desc" of the same object.
  return member && member->field ? next(*member->type, member->place(o)) : o;
}

void setLast(Object* o, std::string_view segment, const Value& value, bool onlyText, bool isForGood) {
  const auto check = [&](const Type& type) {
    if (onlyText && type.kind != Kind::Text) throw std::invalid_argument(std::string(segment) + " is no text");
    if (ScriptActs::now()) refuseValue(type, value, segment);
  };
  const auto index = parseInteger(segment);
  if (auto container = dynamic_cast<Container*>(o); container && index) {
    const Type& type = *container->type->element;
    check(type);
    // Converted before the place is looked up, since the conversion may run script code that
    // changes the list and would leave an earlier pointer dangling.
    Stored made(type, value);
    void* element = elementAt(container, *index);
    if (!element) throwOutOfRange(*index, container->count());
    if (isForGood) FirstValues::keepForCaller(*container);
    // The old value moves into `made` and is released when that goes out of scope.
    return made.exchange(element);
  }
  const Member* member = index ? nullptr : o->getClass()->find(segment);
  if (member) {
    refuseClosed(o, *member);
    check(*member->type);
    if (isForGood) {
      // All checks come before the old value is kept and the new one set, so a refused write
      // leaves the object as it was.
      FirstValues::refuseFoundBy(*o->getClass(), member->name);
      FirstValues::keepForCaller(*o, *member);
    }
    return member->set(o, value);
  }
  const std::string_view typeName = o->getClass()->shortName();
  KLog::Err(index ? "cant find set_Item({0}) in {1}" : "cant find {0} in {1}", segment, typeName);
}

void eachTextBelow(const Object* o, const std::string& prefix, int depth,
                   const std::function<void(const std::string&, const Str&)>& use) {
  constexpr int DEEPEST = 20;  // records may refer to one another in a ring
  for (const Member& member : o->getClass()->fields) {
    const void* place = member.place(o);
    if (member.type->kind == Kind::Text) {
      const Str& text = *static_cast<const Str*>(place);
      if (!text.empty()) use(prefix + member.name, text);
    } else if (member.type->kind == Kind::Object && depth < DEEPEST) {
      // Only single records are entered, not lists: a record "Skill" with a text "Desc" gives
      // "Skill.Desc". The outermost object has depth 0, so at most 21 levels are read.
      if (auto inner = next(*member.type, place)) eachTextBelow(inner, prefix + member.name + ".", depth + 1, use);
    }
  }
}

template <class T>
bool readNumber(std::string_view text, void* place) {
  // On failure the place keeps its value, which callers of `readText` can rely on.
  const auto value = parseValue<T>(text);
  if (value) *static_cast<T*>(place) = *value;
  return value.has_value();
}

}  // namespace

std::string_view setBy(std::string_view operation) {
  constexpr std::string_view Setter = "set_";
  return operation.starts_with(Setter) ? operation.substr(Setter.size()) : std::string_view();
}

bool isClosedToScripts(const Class& owner, std::string_view member) {
  // A setter is judged as its property, so "set_Name" is closed exactly when "Name" is. A bare
  // "set_" stays as it is.
  if (const auto property = setBy(member); !property.empty()) member = property;
  return owner.isGamesOwn(member) || (isClosedByGame && isClosedByGame(owner, member));
}

void refuseValue(const Type& type, const Value& value, std::string_view place) {
  // Only records must be there; a null list passes this check.
  if (type.kind == Kind::Object && value.isNull()) throw std::invalid_argument(std::string(place) + " must not be nil");
  const auto isOf = [&](const EnumInfo& all) {
    // A text has to be one of the names, anything else is checked as a number.
    return value.kind() == Kind::Text ? all.find(value.toText()).has_value() : all.mayBe(value.toWhole());
  };
  if (auto meant = type.getEnum(); meant && !isOf(*meant))
    throw std::invalid_argument(std::string(place) + " must be a " + std::string(type.cppName()));
}

void refuseClosed(const Object* o, const Member& member) {
  if (!ScriptActs::now()) return;
  const Class& owner = *o->getClass();
  const auto isIt = [&](auto& open) { return std::string_view(open.name) == member.name; };
  // A member that the class can find but lists neither among its fields nor its properties is
  // refused as well.
  const bool isOpen = std::ranges::any_of(owner.fields, isIt) || std::ranges::any_of(owner.properties, isIt);
  if (!isOpen || isClosedToScripts(owner, member.name))
    throw std::invalid_argument(std::string(member.name) + " is not for scripts to write");
}

void refuseClosedMembers(const Object* o) {
  if (!ScriptActs::now()) return;
  const Class& owner = *o->getClass();
  static auto& known = *new std::unordered_map<const Class*, bool>;
  // The answer is worked out once for each class and then kept, so `isClosedByGame` has to be set
  // before the first script gets here; a later rule would not be noticed.
  auto [entry, isNew] = known.try_emplace(&owner);
  const auto closed = [&](auto& member) { return isClosedToScripts(owner, member.name); };
  if (isNew) entry->second = std::ranges::any_of(owner.fields, closed) || std::ranges::any_of(owner.properties, closed);
  if (entry->second) throw std::invalid_argument(owner.name + " has members that are not for scripts to write");
}

// Saves and other definitions name a definition so, and its parts where these have a shown name as well.
static bool isKey(const Object* o, bool isWhole, std::string_view member) {
  // A part counts as known by its "Name" only if its class also has a "DisplayName"; otherwise
  // that name is a text like others.
  if (member == "Name") return isWhole || o->getClass()->find("DisplayName");
  return member.ends_with("Class") || member.ends_with("ClassName") ||
         (isWhole && (member == "Parent" || member == "FromMod"));
}

// Leaves the last segment in `path`, and gives what it belongs to.
static Object* ownerAt(Object* o, std::string_view& path, const std::function<void(Object&)>& pass = {}) {
  if (path.starts_with("IVNUMBER.")) path.remove_prefix(9);
  // For "Parts.2.Name" this steps through "Parts" and "2" and leaves "Name". `pass` sees each
  // object that is left behind, but not the one returned.
  for (size_t dot; o && (dot = path.find('.')) != path.npos; path.remove_prefix(dot + 1)) {
    if (pass) pass(*o);
    o = step(o, path.substr(0, dot));
  }
  if (!o) throw std::invalid_argument("nothing stands before " + std::string(path));
  return o;
}

static void setAtPath(Object* whole, std::string_view path, const Value& value, bool onlyText) {
  bool isForGood = false;
  const auto pass = [&](Object& reached) { isForGood = isForGood || FirstValues::isWrittenForGood(reached); };
  Object* o = ownerAt(whole, path, pass);
  // The owner itself is still to be asked. One definition anywhere along the path is enough, so
  // writing to a part of it counts as writing to the definition.
  pass(*o);
  if (onlyText && isKey(o, o == whole, path))
    throw std::invalid_argument(std::string(path) + " is what the game knows it by, and no text to read");
  setLast(o, path, value, onlyText, isForGood);
}
void setByPath(Object* o, std::string_view path, const Value& value) { setAtPath(o, path, value, false); }
void setTextByPath(Object* o, std::string_view path, const Str& text) { setAtPath(o, path, text, true); }

Str textByPath(Object* whole, std::string_view path) {
  Object* o = ownerAt(whole, path);
  const auto index = parseInteger(path);
  if (auto container = dynamic_cast<Container*>(o); container && index) {
    // Unlike a step along the path, a missing place gives a null text here and doesn't throw.
    const void* element = container->type->element->kind == Kind::Text ? elementAt(container, *index) : nullptr;
    return element ? *static_cast<const Str*>(element) : Str();
  }
  const Member* member = index ? nullptr : o->getClass()->find(path);
  return member && member->type->kind == Kind::Text ? member->get(o).toText() : Str();
}

void eachText(const Object* o, const std::function<void(const std::string&, const Str&)>& use) {
  eachTextBelow(o, "", 0, use);
}

const Class& sharedClass(const Object* a, const Object* b) {
  // Climbs from the class of a until b is one too, so the two must have a common base. If b
  // derives from the class of a, that class is the answer at once.
  const Class* type = a->getClass();
  while (!b->getClass()->isA(type)) type = type->base;
  return *type;
}

void copySavedMembers(const Object* from, Object* to) {
  refuseClosedMembers(to);
  const bool isForGood = FirstValues::isWrittenForGood(*to);
  const Class& type = sharedClass(from, to);
  for (const Member& member : type.saved.empty() ? type.fields : type.saved) {
    const Value value = member.get(from);
    // A null in the source leaves the target's own value in place.
    if (value.isNull() || !member.writable()) continue;
    if (isForGood && isFoundBy(*to->getClass(), member.name)) continue;  // a definition stays itself
    if (isForGood) FirstValues::keepForCaller(*to, member);
    member.set(to, value);
  }
}

bool readText(const Type& type, std::string_view text, void* place) {
  if (type.kind == Kind::Text) {
    *static_cast<Str*>(place) = text;
    return true;
  }
  // Texts were taken above with their spaces; for the other types spaces around the value don't
  // matter.
  text = trimmed(text);
  switch (type.kind) {
    // Each kind is written with its exact width, so that the neighbouring members stay untouched.
    case Kind::Int8: return readNumber<int8_t>(text, place);
    case Kind::UInt8: return readNumber<uint8_t>(text, place);
    case Kind::Int16: return readNumber<int16_t>(text, place);
    case Kind::UInt16: return readNumber<uint16_t>(text, place);
    case Kind::Int32: return readNumber<int32_t>(text, place);
    case Kind::UInt32: return readNumber<uint32_t>(text, place);
    case Kind::Int64: return readNumber<int64_t>(text, place);
    case Kind::UInt64: return readNumber<uint64_t>(text, place);
    case Kind::Float: return readNumber<float>(text, place);
    case Kind::Double: return readNumber<double>(text, place);
    case Kind::Bool: return readNumber<bool>(text, place);
    case Kind::Enum: {
      const EnumInfo* info = type.getEnum();
      const auto value = info ? info->find(text) : std::nullopt;
      if (value) *static_cast<int*>(place) = *value;
      return value.has_value();
    }
    default: return false;
  }
}

}  // namespace Tolvaran
